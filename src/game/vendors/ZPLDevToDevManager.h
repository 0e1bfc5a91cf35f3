// The analytics vendor of a build that brings one: it hears of levels, lessons and money, and tries out other numbers
// or hidden offers with some of the players.
#pragma once

#include <string>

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
