// What an event pays and who leads in it, for the player as he stands there now.
#pragma once

#include <memory>

class EventData;
struct QV_GameScores;

namespace EventBoards {

/// Null where the event has no board.
const QV_GameScores* ScoresOf(const EventData& event);
void ShowRewards(const std::shared_ptr<EventData>& event);
void ShowLeaderboard(const EventData& event);

}
