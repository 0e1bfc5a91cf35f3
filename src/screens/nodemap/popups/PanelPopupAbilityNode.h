// Lists the abilities that a node gives to its opponents. The texts contain values, such as percentages, as they are
// for one of these opponents.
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
