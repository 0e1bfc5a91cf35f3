// The player's own points in each war of a season. The season's event keeps them.
//
//     AllianceWarSeasonProgressionData own(*season);
//     if (own.AddContribution(*war, points)) own.Keep();
#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

class EventData;

class AllianceWarSeasonProgressionData
{
public:
    explicit AllianceWarSeasonProgressionData(EventData& season);

    /// Sets the player's total points in the war, without fractions. Returns false if nothing has changed or the event
    /// is no war.
    bool AddContribution(const EventData& war, double score);
    double ContributionTo(const EventData& war) const;
    double Total() const;
    int NoOfEventsPlayed() const { return static_cast<int>(eventsContribution.size()); }

    std::string Pack() const;
    void Load(const std::string& text);
    /// Writes the points to the season's event, so that they are saved with it.
    void Keep() const;

private:
    EventData& _eventData;
    OrderedMap<std::string, double> eventsContribution; // points by the league of each war
};
