// What the analytics vendor hears of matches, wrestlers and loot cases, with a name for each value.
#pragma once

#include "engine/data/Json.h"

namespace ZOZEvent {

/// From now on it follows the game by itself.
void Start();

/// Each event tells, too, whether the player is in an alliance.
void SendEvent(const char* name, Json::Members values);
/// What he has come to, when he comes home for the first time.
void PlayerSummarySnapShot();
void SendCustomUserProperties();

// "Match_End", for fights and for what they are fought for

void TellOfFight(double seconds, bool hasWon);
/// Those that the modes know more of.
void FollowEnds();

}
