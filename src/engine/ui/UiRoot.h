// The object named "UICamera", under which all widgets live. The origin lies in the centre, y goes up, the height is
// always 1080 units, and the width follows the window. Survives scene loads.
#pragma once

#include "engine/scene/SceneObject.h"

class Camera;

class UiRoot : public Component
{
public:
    static constexpr float Height = 1080.0f;

    /// Returns the root, which is created when first asked for.
    static UiRoot& Get();
    /// The screen's width in units.
    static float Width();
    static float PixelsPerUnit();
    Camera& GetCamera() const;
    /// Convert between pixels from the screen's bottom left and the plane on which the widgets lie.
    static Vec3 ScreenToWorld(Vec2 pixels);
    static Vec2 WorldToScreen(Vec3 point);
    static const char* const ObjectName;

    void Describe(Fields& f) override;
    void OnCreated() override;
};
