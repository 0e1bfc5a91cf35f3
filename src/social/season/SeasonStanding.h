// How the player's alliance stands in a season of events or of wars, which is worth prizes to each member:
// AllianceMilestones and AlliancePlaces pay them.
#pragma once

#include "backend/QV_GameScores.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

class EventData;

namespace SeasonStanding {

/// As the servers tell it; what that is worth is shared with its members. Of a season that is over, it is that of the
/// alliance to which he belonged then. No answer comes where they tell nothing, or without a season.
using Answer = std::function<void(const QV_GameScore& own)>;
void Ask(const std::shared_ptr<EventData>& season, const Answer& answer);
/// Its board of alliances, "alliance", with the player's own as `you` wherever it stands; or that of his alliance's
/// members, "fight" or "ranked". Null where the servers don't tell it.
using BoardAnswer = std::function<void(const QV_GameScores* board)>;
void AskBoard(const EventData& season, const std::string& of, const BoardAnswer& answer);
/// Whether he has won points for his alliance there: nobody is paid for what others have won. Where each member's
/// points aren't known, all of them have. Absent where the servers don't tell it.
void AskWhetherHelped(const EventData& season, const std::function<void(std::optional<bool> hasHelped)>& answer);

}
