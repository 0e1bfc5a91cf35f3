// The analytics vendor of a build that brings one: it hears of levels, lessons and money, and tries out other numbers
// or hidden offers with some of the players.
#pragma once

#include <string>

/// The lessons by the numbers that vendors count them by.
enum class eD2DTutorialSteps : int
{
    TUTORIAL_END = -2,
    TUTORIAL_START = -1,
    FTUE_MATCH_1_REWARD = 16,
    LOOTCASE2_SUPERSTAR = 26,
    SELECT_NODE1 = 27,
    FTUE_MATCH_2_REWARD = 31,
    SELECT_NODE2 = 32,
    FTUE_MATCH_3_REWARD = 36,
    SUPERSTAR_UPGRADED = 42
};

namespace ZPLDevToDevManager {

/// While the game starts, after which it follows the game by itself.
void Start();
bool IsZOZEnabled();

/// Numbers of the balancing by their paths: {"PlayerWallet^GoldToCash": [usual, tried out]}. They count from the next
/// visit to the menu, never within a match; an empty text brings back the game's own.
void SetExperimentPayload(const std::string& payload);
/// Products that the store doesn't list otherwise, "offer_a,offer_b".
void ShowCohortOffers(const std::string& productIds);

}
