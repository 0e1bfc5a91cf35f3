// The object named "UICamera", under which all widgets live. The origin lies in the centre, y goes up, the height is
// always 1080 units, and the width follows the window. Survives scene loads.
#pragma once

#include "engine/scene/SceneObject.h"

class Camera;

class UiRoot : public Component
{
public:
    static constexpr float Height = 1080.0f;

    /// Made when first asked for.
    static UiRoot& Get();
    /// In units.
    static float Width();
    static float PixelsPerUnit();
    Camera& GetCamera() const;
    /// Pixels from the bottom left, to the plane on which the widgets lie, and back.
    static Vec3 ScreenToWorld(Vec2 pixels);
    static Vec2 WorldToScreen(Vec3 point);
    static const char* const ObjectName;

    void Describe(Fields& f) override;
    void OnCreated() override;
};
