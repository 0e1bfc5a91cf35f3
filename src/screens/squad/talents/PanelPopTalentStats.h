// One level of a talent in PanelPopupTalentProgression, with its values and how long it lasts.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class Grid;
class Label;
class Sprite;
struct TalentBase;

class PanelPopTalentStats : public Component
{
public:
    Ref<SceneObject> HighLight; // shown on the next level that the player can get
    Ref<Label> labelLevel;
    Ref<Grid> talentStatLabels;
    Ref<Sprite> fillbarsprite; // shown on levels that the player has or has chosen

    std::function<void()> OnSelect;

    void Describe(Fields& f) override;
    /// Shows a level of the talent. `level` counts from 1.
    void ShowLevel(const TalentBase& talent, int level);
    /// Sets the colour of the level's bar. `color` is null if the player doesn't have the level and hasn't chosen to
    /// buy it: then the bar is hidden. `isNext`: highlights the level.
    void Setcolor(const Color* color, bool isNext);
    void OnButton_Select() { OnSelect(); }
};
