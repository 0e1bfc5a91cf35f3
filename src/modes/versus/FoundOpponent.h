// Whom the player has paid for in the versus hub, until he fights or leaves him: fights elsewhere take the menus down.
#pragma once

#include "modes/versus/Opponent.h"
#include "modes/versus/VersusMode.h"
#include "roster/CharacterDetails.h"

struct FoundOpponent
{
    Opponent opponent;
    CharacterDetails::Squad team; // for which he was found
    VersusMode mode;

    /// Of the game that runs.
    static FoundOpponent& Current();
};
