// The fight that is being fought: its kind, its rules, and what it counts for its mode.
#pragma once

#include "fight/ai/OpponentData.h"
#include "fight/flow/eFightType.h"
#include "fight/flow/eMatchType.h"

#include <vector>

class FightBase
{
public:
    eMatchType m_matchType = eMatchType::STANDARD;
    eFightType m_fightType = eFightType::FIGHT_1v1;
    std::vector<OpponentData> m_oppList; // whom the computer plays, in the order of their team
    int m_matchTime = 0;                 // seconds; 0: as long as it takes
    int m_hitCount = 0;
    bool m_bStopHitCounter = false; // the running move has counted
    int m_spAttackCount = 0;

    static bool GetFightTitle(eFightType type);
    static bool GetFightTagAny(eFightType type);
    static bool GetFightLadder(eMatchType type) { return type == eMatchType::LADDER; }
};
