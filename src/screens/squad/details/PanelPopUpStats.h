// What one of a wrestler's numbers is made of: his own part, and what the player's talents add.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CharacterDetails;
class Label;

class PanelPopUpStats : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Label> Description; // line by line
    Ref<Label> StatsTitle, StatsValue;

    void Describe(Fields& f) override;
    /// "Health", "Attack", "Block" or "Crit".
    void ShowPopup(const CharacterDetails& details, const std::string& stateType);
};
