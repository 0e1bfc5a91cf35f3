// Leads a new player through the game.
#pragma once

#include "player/save/eTutorial.h"

#include <string>

// At rest: the tutorials themselves.
class TutorialManager
{
public:
    static inline eTutorial Tutorial = eTutorial::NONE; // the one that runs

    static bool TutorialActive() { return Tutorial != eTutorial::NONE; }
    /// In his very first fight, the player has fewer cards.
    static std::string GetDeckKey(const std::string& own, bool isPlayer)
    {
        return isPlayer && Tutorial == eTutorial::GAMEPLAY_1 ? "Deck_FTUE_1" : own;
    }
};
