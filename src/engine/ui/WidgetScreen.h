// A surface in the world that shows widgets: the words on a large screen, a machine's display. The widgets lie outside
// the scene, in front of a camera that draws them into a texture while the screen is on.
//
//     screen.SetOn(true);
//     Templates::Make<VaultMonitor>("Component/VaultMonitor", screen.Widgets());
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

class Camera;
class SceneObject;

class WidgetScreen : public Component
{
public:
    Vec2 metres{12.0f, 5.0f};                // width and height of the surface
    Vec2 units{1024.0f, 426.0f};             // size of the area for widgets; their picture has as many pixels
    int widgetLayer = Layers::TransparentFX; // must differ from those of other screens that are on at the same time
    // whether the picture is drawn only once, when the screen is switched on: this costs least
    bool isStill = false;

    void SetOn(bool isOn);
    bool IsOn() const;
    /// The parent of the screen's widgets. When they are shown, they move to the layer `widgetLayer`.
    SceneObject& Widgets() const { return *m_widgets; }
    Camera& Viewer() const;
    SceneObject& Surface() const { return *m_surface; }

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void MakeSurface();
    void MakeWidgets();

    Ref<SceneObject> m_surface;
    Ref<SceneObject> m_widgets;
    int m_picturesLeft = 0; // pictures that a still screen has yet to draw: letters need some frames to load
    Connection m_drawn;
};
