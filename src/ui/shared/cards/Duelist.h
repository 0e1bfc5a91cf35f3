// A large living wrestler before a match, who leans towards the opponent, with a plate in the colour of the corner.
// The layout "Duelist" stands in the red corner, on the left, and "DuelistRight" in the blue one.
#pragma once

#include "ui/shared/cards/PanelMenuSquadObject.h"

class Duelist : public PanelMenuSquadObject
{
public:
    using PanelMenuSquadObject::RefreshSquad;
    void RefreshSquad(const CharacterDetails* details) override;
    /// Makes the cards of one side as large as their number and the window allow.
    static void FitSide(Grid& side, size_t count);
};
