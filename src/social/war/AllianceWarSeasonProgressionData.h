// What the player himself has brought to each war of a season. The season's event keeps it.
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

    /// All of them, in whole points. False for nothing new, and for what is no war.
    bool AddContribution(const EventData& war, double score);
    double ContributionTo(const EventData& war) const;
    double Total() const;
    int NoOfEventsPlayed() const { return static_cast<int>(eventsContribution.size()); }

    std::string Pack() const;
    void Load(const std::string& text);
    /// From now on the season is saved with it.
    void Keep() const;

private:
    EventData& _eventData;
    OrderedMap<std::string, double> eventsContribution; // by the wars' leagues
};
