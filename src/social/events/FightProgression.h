// A member's place in an event that the alliance plays together, packed into one number on the league's board "fight",
// so that other members see it on the map. In "5.000051001", the digits behind the point are: 0, the group's index (0),
// the fight's (005), its status (1: open), whether the member fights there now (0), whether the member has won there
// (0), and 1.
#pragma once

#include "modes/story/eStatus.h"

#include <functional>
#include <map>
#include <optional>
#include <string>

class EventData;

struct FightProgression
{
    int group = 0; // the group's index, from 0 to 9
    int fight = 0; // number of the node at which the member is, up to 999
    eStatus status = eStatus::UNLOCKED;
    bool isInFight = false, hasWon = false;

    double FormatScore(double score) const;
    /// Reads the place from a number. Absent if the number contains none.
    static std::optional<FightProgression> GetProgression(double score);

    void SendPlace(const EventData& event) const;
    using Positions = std::map<std::string, FightProgression>;
    /// Asks for the places of all members on the event's map, by user name. `answer` isn't called if the board can't be
    /// fetched.
    static void RequestPlaces(const EventData& event, const std::function<void(const Positions&)>& answer);
};
