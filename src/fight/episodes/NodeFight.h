// One fight of a node: who is met there by which rules, what it brings, and who talks before it.
#pragma once

#include "fight/episodes/EpisodeKinds.h"
#include "fight/episodes/MLSwitchObject.h"
#include "fight/episodes/OpponentData.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"
#include "items/Reward.h"
#include "roster/kinds/eFightGender.h"

#include <memory>

class FightBase;
class ModeProgression;

/// A line that is said before the fight.
struct NarrationNode
{
    eSpeakerType m_speakerType = eSpeakerType::RIVAL;
    eMessageType m_messageType = eMessageType::MESSAGE_1;

    void Pack(PackedText& f);
    void Describe(Fields& f);
};

struct NodeFight
{
    Reward m_reward;
    MLSwitchObject m_mlSwitchObject;          // when learned agents take over
    Reward m_beltBonusReward;                 // for whoever holds the belt of its mode
    std::vector<OpponentData> m_opponentList; // as the map has them
    eFightType m_fightType = eFightType::FIGHT_1v1;
    eMatchType m_matchType = eMatchType::STANDARD;
    bool hiddenThumbnail = false;                         // the map doesn't show who waits there
    int m_matchTime = 0;                                  // seconds; 0: as long as it takes
    eCharacterNames m_surpriseID = eCharacterNames::None; // who fights for the player in a surprise fight
    eRarity m_surpriseRarity = eRarity::NONE;
    float m_aiDiffPercentageMin = 100.0f;
    float m_aiDiffPercentageMax = 100.0f;
    std::vector<NarrationNode> m_narrationNodeList;

    std::shared_ptr<FightBase> m_fight; // null until SetFightType

    /// Makes the fight ready, with its opponents as the mode has them. Null for a mode that changes none.
    void SetFightType(int nodeIndex, int fightIndex, const ModeProgression* mode = nullptr);
    /// The opponents as they fight, or as the map has them before.
    std::vector<OpponentData>& Opponents();
    const std::vector<OpponentData>& Opponents() const { return const_cast<NodeFight*>(this)->Opponents(); }
    /// How well the computer plays there, in percent.
    void SetDifficulty(int percent);
    /// The fight that is fought, or just over; null where no way led to it.
    static const NodeFight* Current();
    /// Which gender it takes to fight there.
    eFightGender GetFightGender() const;
    /// Of whoever comes first there: only a man, or only a woman, can meet him.
    bool BeginsWithMan() const;

    std::string Pack() const;
    void Load(const std::string& text);
    /// The short text: how hard the opponents are, and what there is to be won.
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
