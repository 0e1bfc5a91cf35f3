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

/// Asks the servers for the alliance's standing, and shares the rewards that it has reached. For a season that is over,
/// it is the alliance that the player belonged to then. `answer` isn't called without a season or if the servers don't
/// tell.
using Answer = std::function<void(const QV_GameScore& own)>;
void Ask(const std::shared_ptr<EventData>& season, const Answer& answer);
/// Asks for a board of the season: "alliance" has all alliances, with the player's own as `you`; "fight" and "ranked"
/// have the alliance's members. Null if the servers don't tell it.
using BoardAnswer = std::function<void(const QV_GameScores* board)>;
void AskBoard(const EventData& season, const std::string& of, const BoardAnswer& answer);
/// Asks whether the player has won points for the alliance, since only such members are rewarded. If members' points
/// aren't counted, the answer is true. Absent if the servers don't tell.
void AskWhetherHelped(const EventData& season, const std::function<void(std::optional<bool> hasHelped)>& answer);

}
