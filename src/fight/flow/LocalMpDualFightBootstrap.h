// Starts a fight of two given characters without the screens that otherwise lead there.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

class LocalMpDualFightBootstrap
{
public:
    /// The menu has been reached, and what a fight is made from is there.
    static bool IsGameReadyForFight();
    /// The player's character against another one. A seed of 0 leaves the random numbers as they are.
    static void StartSinglesExhibition(eCharacterNames localName, eRarity localRarity, eCharacterNames oppName,
                                       eRarity oppRarity, int seed = 0);
};
