// A surface in the world that shows widgets: the words of a large screen, a machine's display. They lie where nobody
// sees them, before a camera that takes their picture for as long as the screen is on.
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
    Vec2 metres{12.0f, 5.0f};                // how large it is
    Vec2 units{1024.0f, 426.0f};             // for widgets, and as many pixels
    int widgetLayer = Layers::TransparentFX; // no other screen that is on at the same time may have it
    bool isStill = false;                    // what is on it stays as it was when it was switched on, which costs least

    void SetOn(bool isOn);
    bool IsOn() const;
    /// The parent of the screen's widgets, which lie on its layer once they are shown.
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
    int m_picturesLeft = 0; // to be drawn of what is still: letters need a moment until they are there
    Connection m_drawn;
};
