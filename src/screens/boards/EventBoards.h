// What an event pays and who leads in it, for the player as he stands there now: the server is asked first, where the
// game has one.
#pragma once

#include <functional>
#include <memory>
#include <string>

class EventData;
struct QV_GameScores;

namespace EventBoards {

/// On which places are paid.
const std::string& BoardOf(const EventData& event);
/// As far as it is known. Null where the event has no board.
const QV_GameScores* ScoresOf(const EventData& event);
void ShowRewards(const std::shared_ptr<EventData>& event);
void ShowLeaderboard(const std::shared_ptr<EventData>& event);

}
