// The fight that is being fought: its kind, its rules, who is met, and what it counts for its mode.
#pragma once

#include "engine/base/Described.h"
#include "fight/episodes/OpponentData.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"

#include <vector>

class ModeProgression;
struct NodeFight;

class FightBase : public Described
{
public:
    eMatchType m_matchType = eMatchType::STANDARD;
    eFightType m_fightType = eFightType::FIGHT_1v1;
    std::vector<OpponentData> m_oppList; // whom the computer plays, in the order of their team
    int m_matchTime = 0;                 // seconds; 0: as long as it takes
    int m_hitCount = 0;
    bool m_bStopHitCounter = false; // the running move has counted
    int m_spAttackCount = 0;

    /// What the fight counts, which is rewound with it.
    void Describe(Fields& f) override;
    /// As the map has it, with the opponents as the mode has them. Null for a mode that changes none.
    void Initialize(const NodeFight& fight, int nodeIndex, int fightIndex, const ModeProgression* mode);
    /// Makes their characters anew. Whom the roster doesn't know stays away; somebody else comes where nobody else would.
    void InitAllOpponents();
    std::vector<std::shared_ptr<CharacterDetails>> GetAllOpponents() const;

    /// Between teams of that size, so many of them men, who change places where they can.
    static eFightType KindFor(size_t members, size_t men);
    static bool GetFightSingle(eFightType type);
    static bool GetFightTag(eFightType type); // up to two of each side
    static bool GetFightTag3v3(eFightType type);
    static bool GetFightTagAny(eFightType type) { return GetFightTag(type) || GetFightTag3v3(type); }
    static bool GetFightTitle(eFightType type);
    static bool GetFightLadder(eMatchType type) { return type == eMatchType::LADDER || type == eMatchType::EVENT_C; }
    /// Whether time ends it. Ladders want to be climbed, and holds to be held.
    static bool HasClock(eMatchType type) { return type != eMatchType::SUBMISSION && !GetFightLadder(type); }
    /// Whether somebody held may still get out at the last moment. Null: an ordinary match.
    static bool HasLastChances(const FightBase* fight);
    /// How many fight for the player against that many.
    static int GetFightPlayers(eFightType type, int opponents);
    /// How many opponents a fight has at the most.
    static int GetPlayerCount(eFightType type) { return GetFightTag3v3(type) ? 3 : GetFightTag(type) ? 2 : 1; }
};
