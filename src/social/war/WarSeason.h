// The season of wars that runs: what all of them have brought to the player's alliance. It is worth prizes to each
// member, which AllianceMilestones pays.
#pragma once

#include "backend/QV_GameScores.h"

#include <functional>

namespace WarSeason {

/// How the alliance stands, as the servers tell it; what that is worth is shared with its members. No answer comes
/// where they tell nothing, or while no season runs.
using Answer = std::function<void(const QV_GameScore& own)>;
void AskStanding(const Answer& answer);

}
