// The analytics vendor's events about matches, wrestlers and loot cases, with a name for each value.
#pragma once

#include "engine/data/Json.h"

namespace ZOZEvent {

/// Starts reporting the game's events.
void Start();

/// Each event also contains whether the player is in an alliance.
void SendEvent(const char* name, Json::Members values);
/// Reports the player's progress, at the first visit to the home screen.
void PlayerSummarySnapShot();
void SendCustomUserProperties();

// The report "Match_End", for fights and for what they belong to

void TellOfFight(double seconds, bool hasWon);
/// Starts reporting the ends that only the modes know.
void FollowEnds();

}
