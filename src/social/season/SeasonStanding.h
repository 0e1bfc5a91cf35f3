// The standing of the player's alliance in a season of events or wars. AllianceMilestones and AlliancePlaces pay its
// rewards to the members.
#pragma once

#include "backend/QV_GameScores.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

class EventData;

namespace SeasonStanding {

using Answer = std::function<void(const QV_GameScore& own)>;
/// Asks the servers for the alliance's place and points in the season, and stores them in `season`. After the season,
/// this is the alliance to which the player belonged at its end. `answer` isn't called if there is no season, or if the
/// servers don't answer.
void RequestStanding(const std::shared_ptr<EventData>& season, const Answer& answer);
using BoardAnswer = std::function<void(const QV_GameScores* board)>;
/// Asks for a leaderboard of the season. If `of` is "alliance", it lists all alliances, with the player's own as `you`;
/// "fight" and "ranked" list the alliance's members. The answer is null if the servers don't have the board.
void RequestBoard(const EventData& season, const std::string& of, const BoardAnswer& answer);
/// Asks whether the player has won points for the alliance, since only those members are rewarded. The answer is true
/// if members' points aren't counted, and absent if the servers don't answer.
void AskWhetherHelped(const EventData& season, const std::function<void(std::optional<bool> hasHelped)>& answer);

}
