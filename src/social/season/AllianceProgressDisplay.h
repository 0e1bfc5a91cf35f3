// What a won fight of an alliance's event has brought in the season of alliances. It is kept until a screen has shown
// this to the player.
#pragma once

#include "core/helpers/OfPlayer.h"

#include <optional>

class EventData;

struct AllianceProgressDisplay
{
    int SeasonMilestone = 0;  // index of the next reward before the fight; the number of rewards once all were won
    double SeasonScore = 0.0; // the alliance's points before the fight
    int PointsBase = 0, PointsBonus = 0, PointsSuperstar = 0, PointsManagerBonus = 0, PointsComplete = 0;
    float PointsMultiplier = 1.0f; // factor of the alliance's boosts, by which the points are multiplied
    int DifficultyIndex = 0;

    /// The points of the last won fight, until a screen has shown them; absent if there is nothing to show.
    static const OfPlayer<std::optional<AllianceProgressDisplay>> earned;

    /// Notes the season's state before its points go up. `season` is null if none runs.
    void InitProgress(const EventData* season);
    int Total() const;
};
