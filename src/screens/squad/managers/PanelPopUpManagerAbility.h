// What a team manager gives to his fighters, as strong as he is now.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;
class TeamManager;

class PanelPopUpManagerAbility : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelManagerAbilityName;
    Ref<ScrollView> scrollAbilities;
    Ref<Grid> gridManagerAbilities;
    Ref<SceneObject> objEmpty; // for those who give none

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager);
};
