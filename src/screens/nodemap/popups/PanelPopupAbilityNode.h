// What a node gives its opponents, told for one of them as he will have it in the fight.
#pragma once

#include "roster/CharacterDetails.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;

class PanelPopupAbilityNode : public PopUpBase
{
public:
    Ref<Grid> objAbility; // a row for each

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details, const CharacterDetails::Abilities& abilities);
};
