// One level of a talent in PanelPopupTalentProgression: what each of its values is there, and how long it lasts.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"

class Grid;
class Label;
class Sprite;
struct TalentBase;

class PanelPopTalentStats : public Component
{
public:
    Ref<SceneObject> HighLight; // the next one that the player can have
    Ref<Label> labelLevel;
    Ref<Grid> talentStatLabels;
    Ref<Sprite> fillbarsprite; // of levels that he has or chooses

    void Describe(Fields& f) override;
    /// From 1 on.
    void ShowLevel(const TalentBase& talent, int level);
    /// Without a colour it is still far away.
    void Setcolor(const Color* color, bool isNext);
};
