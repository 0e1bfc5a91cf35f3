#include "social/season/AllianceProgressDisplay.h"

#include "modes/events/EventData.h"

#include <algorithm>

const OfPlayer<std::optional<AllianceProgressDisplay>> AllianceProgressDisplay::earned;

void AllianceProgressDisplay::InitProgress(const EventData* season)
{
    if (!season) return;
    const int prizes = static_cast<int>(season->progressRewards.size());
    SeasonMilestone = std::clamp(season->progressRewardIndex + 1, 0, prizes);
    SeasonScore = std::max(season->Score(), 0.0);
}

int AllianceProgressDisplay::Total() const
{
    return PointsBase + PointsBonus + PointsSuperstar + PointsManagerBonus + PointsComplete;
}
