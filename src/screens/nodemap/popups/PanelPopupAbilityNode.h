// Lists the abilities that a node gives to its opponents, with the numbers that one of them will have in the fight.
#pragma once

#include "roster/CharacterDetails.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;

class PanelPopupAbilityNode : public PopUpBase
{
public:
    Ref<Grid> objAbility; // one row for each ability

    void Describe(Fields& f) override;
    void ShowPopup(const CharacterDetails& details, const CharacterDetails::Abilities& abilities);
};
