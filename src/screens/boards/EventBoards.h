// Shows an event's rewards or leaderboard, with the player's present rank. If the game has a server, it is asked first.
#pragma once

#include <functional>
#include <memory>
#include <string>

class EventData;
struct QV_GameScores;

namespace EventBoards {

/// Returns the name of the leaderboard that decides about an event's rewards for ranks.
const std::string& BoardOf(const EventData& event);
/// The leaderboard as far as it is known. Null if there is none.
const QV_GameScores* ScoresOf(const EventData& event);
void ShowRewards(const std::shared_ptr<EventData>& event);
void ShowLeaderboard(const std::shared_ptr<EventData>& event);

}
