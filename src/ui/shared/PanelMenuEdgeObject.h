// On very wide displays, a bar at each border frames what a menu screen shows. A screen that wants them makes them, and
// slides them in and out with itself; elsewhere there are none:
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
    float edgePadding = 30.0f; // from the border to the middle of a bar

    void Describe(Fields& f) override;
    /// Out of sight at first. Absent where the display isn't that wide.
    static Ref<PanelMenuEdgeObject> Make(SceneObject& screen);
    /// Does nothing where there are none.
    static void Slide(const Ref<PanelMenuEdgeObject>& edge, bool isOn, float time);

    /// For a screen so many units wide.
    void InitEdge(float width);
    void EnableEdge(float time);
    void DisableEdge(float time);

private:
    void Move(float time, float further);

    float m_shown = 0.0f; // how far from the middle
};
