// The phases of a war, by the times of its league: alliances enlist, get a rival, place defenders, attack, and learn
// the result. An alliance without a rival has a bye until the battle is over.
//
//     const AllianceWarProgressionData war(*event.league);
//     if (war.StatusAt(now, eAllianceWarStates::NONE) == eAllianceWarStates::ENLISTING) ...
#pragma once

#include "social/war/eAllianceWarStates.h"

#include <array>
#include <cstdint>

class QV_League;

class AllianceWarProgressionData
{
public:
    /// The league's names for the ends of the phases, in order.
    static constexpr std::array phases = {"enlist_end_ts", "match_end_ts", "defense_end_ts", "war_end_ts",
                                          "reward_end_ts"};

    explicit AllianceWarProgressionData(const QV_League& league);

    /// Returns the phase, given the previous one: a bye lasts until the battle ends, and phases never go back.
    eAllianceWarStates StatusAt(int64_t now, eAllianceWarStates before) const;
    // When the phase begins and ends, in seconds since 1970.
    int64_t StartOfPhase(eAllianceWarStates status) const;
    int64_t EndOfPhase(eAllianceWarStates status) const;

private:
    /// The war's start, and the ends of its phases: enlisting, matchmaking, defence, battle and result.
    std::array<int64_t, 6> m_times{};
};
