// The analytics vendor's events about matches, wrestlers and loot cases, with a name for each value.
#pragma once

#include "engine/data/Json.h"

namespace ZOZEvent {

/// Starts telling the analytics vendor what happens in the game.
void Start();

/// Sends an analytics event, and adds whether the player is in an alliance.
void SendEvent(const char* name, Json::Members values);
/// Reports the player's progress, at the first visit to the home screen.
void PlayerSummarySnapShot();
void SendCustomUserProperties();

// Sends the report "Match_End" for a fight.

void SendFight(double seconds, bool hasWon);
/// Starts sending the report "Match_End" for ends of events, seasons and episodes, which only the modes know.
void ListenToEnds();
}
