// A member's place in an event that the alliance plays together, packed into one number on the league's board "fight",
// so that other members see it on the map. "5.000021001": at the sixth fight, in the first group, which is open to the
// member.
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

    void Tell(const EventData& event) const;
    /// The places of all members on the map, by user name. Ask() doesn't call `answer` if the board can't be fetched.
    using Positions = std::map<std::string, FightProgression>;
    static void Ask(const EventData& event, const std::function<void(const Positions&)>& answer);
};
