// The phases of a war, as its league tells them: alliances enlist, get a rival, put up their defenders, attack, and
// read who has won. An alliance without a rival has a bye until the battle is over.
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
    /// By which a league names their ends, in their order.
    static constexpr std::array phases = {"enlist_end_ts", "match_end_ts", "defense_end_ts", "war_end_ts",
                                          "reward_end_ts"};

    explicit AllianceWarProgressionData(const QV_League& league);

    /// From what it was before: a bye goes on until the battle ends, and nothing else goes back.
    eAllianceWarStates StatusAt(int64_t now, eAllianceWarStates before) const;
    // In seconds since 1970.
    int64_t StartOf(eAllianceWarStates status) const;
    int64_t EndOf(eAllianceWarStates status) const;

private:
    /// When it begins, and when each phase ends: enlisting, matchmaking, defence, battle and result.
    std::array<int64_t, 6> m_times{};
};
