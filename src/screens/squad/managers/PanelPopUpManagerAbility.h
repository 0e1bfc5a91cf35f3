// Lists the abilities that a team manager gives to the fighters, with their present strength.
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
    Ref<SceneObject> objEmpty; // shown if the manager gives no abilities

    void Describe(Fields& f) override;
    void ShowPopup(const TeamManager& manager);
};
