// Two bars that frame a menu's screen on very wide displays. A screen that wants them creates them, and slides them in
// and out together with itself:
//
//     edge = PanelMenuEdgeObject::Make(Object());
//     ...
//     PanelMenuEdgeObject::Slide(edge, true, delayOn);
#pragma once

#include "engine/scene/SceneObject.h"

class PanelMenuEdgeObject : public Component
{
public:
    Ref<SceneObject> objLeft, objRight;
    float edgePadding = 30.0f; // units from the border to the middle of a bar

    void Describe(Fields& f) override;
    /// Creates the bars, which are invisible at first. Absent if the display isn't very wide.
    static Ref<PanelMenuEdgeObject> Make(SceneObject& screen);
    /// Slides the bars in or out. Does nothing if there are none.
    static void Slide(const Ref<PanelMenuEdgeObject>& edge, bool isOn, float time);

    /// Prepares the bars for a screen of this width, in units.
    void InitEdge(float width);
    void EnableEdge(float time);
    void DisableEdge(float time);

private:
    void Move(float time, float further);

    float m_shown = 0.0f; // units from the middle of the screen to each bar while the bars are visible
};
