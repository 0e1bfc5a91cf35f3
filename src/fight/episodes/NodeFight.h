// One fight of a node: its opponents, rules and rewards, and the lines before it.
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

/// A line that is spoken before the fight.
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
    MLSwitchObject m_mlSwitchObject;          // when trained agents choose the computer's buttons
    Reward m_beltBonusReward;                 // additional reward for players who hold the mode's champion's belt
    std::vector<OpponentData> m_opponentList; // the opponents as the map describes them
    eFightType m_fightType = eFightType::FIGHT_1v1;
    eMatchType m_matchType = eMatchType::STANDARD;
    bool hiddenThumbnail = false; // the map hides the opponent
    int m_matchTime = 0;          // time limit in seconds; 0: none
    // if the game chooses the player's wrestler for this fight, as a surprise: that wrestler
    eCharacterNames m_surpriseID = eCharacterNames::None;
    eRarity m_surpriseRarity = eRarity::NONE;
    float m_aiDiffPercentageMin = 100.0f;
    float m_aiDiffPercentageMax = 100.0f;
    std::vector<NarrationNode> m_narrationNodeList;

    std::shared_ptr<FightBase> m_fight; // the prepared fight; null until SetFightType is called

    /// Prepares the fight, with the opponents as the mode changes them. A null mode changes nothing.
    void SetFightType(int nodeIndex, int fightIndex, const ModeProgression* mode = nullptr);
    /// The opponents of the prepared fight, or before that those of the map.
    std::vector<OpponentData>& Opponents();
    const std::vector<OpponentData>& Opponents() const { return const_cast<NodeFight*>(this)->Opponents(); }
    /// Sets how well the computer plays the opponents, in percent.
    void SetDifficulty(int percent);
    /// The current fight, or the one that has just ended; null if it doesn't belong to a map.
    static const NodeFight* Current();
    /// The gender of the characters that can take part in the fight.
    eFightGender GetFightGender() const;
    /// Whether the first opponent is a man, whom only a man can meet; otherwise only a woman can.
    bool BeginsWithMan() const;

    std::string Pack() const;
    void Load(const std::string& text);
    /// Returns the short text for saves of the story: the opponents' difficulties and the rewards.
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);
};
