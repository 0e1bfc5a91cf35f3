// An overlay for developers. For the fight: the boxes that strike and those that can be struck, the distance between
// the fighters, and each fighter's move and frame. For the last frame: what its time was spent on, and in a match
// between two devices how they compute it together. F1 and F2 switch the two parts in development builds; F4 starts a
// log of all actions, and saves it as a table.
#pragma once

#include "engine/render/effects/Line.h"

class ControlsScript;
class Label;

class DeveloperView : public Drawable
{
public:
    /// Returns the overlay. It is made at the first call and survives scene loads.
    static DeveloperView& Get();

    bool showsFight = false;
    void ShowTimes(bool isOn);
    bool ShowsTimes() const;
    /// Returns the overlay's text as it is displayed.
    std::string Text() const;

    void Describe(Fields& f) override;
    void OnFrame() override;
    void OnLateFrame() override;
    void AddTo(SceneView& view) override;

private:
    static void KeepLog(bool isOn);
    /// Pauses the fight and opens the panel that changes its values, or closes the panel and lets the fight go on.
    static void TurnFight();
    void DrawPath(SceneView& view, std::vector<Vec3> points, Color color);
    void DrawRing(SceneView& view, Vec3 center, float radius, Color color);
    void DrawFighter(SceneView& view, const ControlsScript& fighter);

    Ref<Label> m_label;
    Line m_pen;
};
