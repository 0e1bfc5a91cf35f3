// What developers want to see over the picture. Of the fight: the boxes that strike and those that are struck, how far
// the fighters are apart, and each one's move and frame. Of the last frame: where its time went; with it, how a match
// between two devices is computed. F1 and F2 switch them in development builds; F4 keeps a log of what everybody does,
// and leaves it as a table.
#pragma once

#include "engine/render/effects/Line.h"

class ControlsScript;
class Label;

class DeveloperView : public Drawable
{
public:
    /// Made when first asked for; it survives scene loads.
    static DeveloperView& Get();

    bool showsFight = false;
    void ShowTimes(bool isOn);
    bool ShowsTimes() const;
    /// As it stands on the screen.
    std::string Text() const;

    void Describe(Fields& f) override;
    void OnFrame() override;
    void OnLateFrame() override;
    void AddTo(SceneView& view) override;

private:
    static void KeepLog(bool isOn);
    /// Pauses it, with dials for its numbers.
    static void TurnFight();
    void DrawPath(SceneView& view, std::vector<Vec3> points, Color color);
    void DrawRing(SceneView& view, Vec3 center, float radius, Color color);
    void DrawFighter(SceneView& view, const ControlsScript& fighter);

    Ref<Label> m_label;
    Line m_pen;
};
