// The analytics vendor, in builds that contain it: it gets levels, lessons and payments, and tests other values or
// hidden offers with some of the players.
#pragma once

#include <string>

namespace ZPLDevToDevManager {

/// Starts the reports to the vendor. Called during the game's start.
void Start();
bool IsZOZEnabled();

/// Sets balancing values to try them out. The text names them by their paths: {"PlayerWallet^GoldToCash": [usual,
/// tested]}. The second value of each pair is used. It applies from the next visit to the menu on, never during a
/// match. An empty text restores the game's own values.
void SetExperimentPayload(const std::string& payload);
/// Shows products that the store otherwise hides. The ids are separated by commas: "offer_a,offer_b".
void ShowCohortOffers(const std::string& productIds);

}
