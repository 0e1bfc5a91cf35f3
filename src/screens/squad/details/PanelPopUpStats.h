// Shows the parts of one of a wrestler's numbers: his own, and what the player's talents add.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Label;

class PanelPopUpStats : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Label> Description; // the parts, one on each line
    Ref<Label> StatsTitle, StatsValue;

    void Describe(Fields& f) override;
    /// Shows the parts of this number: "Health", "Attack", "Block" or "Crit".
    void ShowPopup(const CharacterDetails& details, const std::string& stateType);
};
