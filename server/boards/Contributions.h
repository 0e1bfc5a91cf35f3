// What members have won for their alliances: in leagues that rank alliances by it, and in total.
#pragma once

#include "server/Call.h"

namespace Servers::Contributions {

/// Adds what a member has won since the last report to the alliance's score in the league, and to the totals of member
/// and alliance. `scores` has the member's new score in the league; `before` is the member's score there at the last
/// report.
void Bring(Documents& documents, const Json& player, const std::string& league, Json& scores, double before);
/// Adds what the player has won to the score of the player's alliance in that league.
void Count(Documents& documents, const Json& player, const std::string& league, double won);
/// Returns what the player had won for the alliance in the league when they last left it.
double Earlier(const Json& player, const std::string& league, const Json& clan);
/// Returns when the player had joined the alliance that they last left; 0 if they have left none.
int64_t JoinedLastOne(const Json& player);
/// Notes what the player has won for the alliance that they leave. If they return, they continue from there in leagues
/// that are still running.
void Leave(Documents& documents, const Json& player, const Json& clan);
/// Begins to count what the player wins for the alliance that they have joined: from 0, or from where they left it
/// before.
void Join(Documents& documents, const Json& player, const Json& clan);
/// Corrects members who seem to have joined in the future, since the clock was ahead when they joined. Leagues that
/// seemed to be over by that clock are still running, so the members' contributions to them start now. Returns when to
/// call this again.
int64_t CatchUp(Documents& documents);

}
