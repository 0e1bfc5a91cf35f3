// The current fight: its kind, its rules, the opponents, and the values that it counts for its mode.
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
    std::vector<OpponentData> m_oppList; // opponents played by the computer, in the order of their team
    int m_matchTime = 0;                 // time limit in seconds; 0: none
    int m_hitCount = 0;
    bool m_bStopHitCounter = false; // the hits of the player's running move have been counted already
    int m_spAttackCount = 0;

    /// Lists the values that the fight counts, which are rewound with it.
    void Describe(Fields& f) override;
    /// Copies the fight's description from the map's node. `mode` then changes the opponents, for example their
    /// strength; if it is null, they stay as they are.
    void Initialize(const NodeFight& fight, int nodeIndex, int fightIndex, const ModeProgression* mode);
    /// Creates the opponents' characters again. Unknown characters are left out; if all are unknown, a substitute is
    /// used.
    void InitAllOpponents();
    std::vector<std::shared_ptr<CharacterDetails>> GetAllOpponents() const;

    /// The kind of a fight between teams of this size with this many men. Members can change places if the kind allows
    /// it.
    static eFightType KindFor(size_t members, size_t men);
    static bool GetFightSingle(eFightType type);
    static bool GetFightTag(eFightType type); // Whether this is a tag fight with up to two fighters on each side.
    static bool GetFightTag3v3(eFightType type);
    static bool GetFightTagAny(eFightType type) { return GetFightTag(type) || GetFightTag3v3(type); }
    static bool GetFightTitle(eFightType type);
    static bool GetFightLadder(eMatchType type) { return type == eMatchType::LADDER || type == eMatchType::EVENT_C; }
    /// The kind of the match; null stands for an ordinary one.
    static eMatchType MatchTypeOf(const FightBase* fight) { return fight ? fight->m_matchType : eMatchType::STANDARD; }
    /// Whether the match is won by a feat: by climbing the ladder, or by signatures. Others end with a pin or a hold.
    static bool EndsByFeat(eMatchType type) { return IsForSignatures(type) || GetFightLadder(type); }
    /// Whether a pin ends the match. Submission matches end with a hold.
    static bool HasPins(eMatchType type) { return type != eMatchType::SUBMISSION && !EndsByFeat(type); }
    /// Whether the match has a time limit. Ladder and submission matches have none.
    static bool HasClock(eMatchType type) { return type != eMatchType::SUBMISSION && !GetFightLadder(type); }
    /// Whether a held fighter may still get out at the last moment. Null stands for an ordinary match.
    static bool HasLastChances(const FightBase* fight) { return !EndsByFeat(MatchTypeOf(fight)); }
    /// The number of fighters on the player's side against that many opponents.
    static int GetFightPlayers(eFightType type, int opponents);
    /// How many opponents a fight has at the most.
    static int GetPlayerCount(eFightType type) { return GetFightTag3v3(type) ? 3 : GetFightTag(type) ? 2 : 1; }
};
