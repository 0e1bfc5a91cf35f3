// A place of an episode's map: what waits there, where it leads, and who may come to it. Belongs to its difficulty.
#pragma once

#include "engine/base/Math.h"
#include "fight/episodes/EntryEligibilty.h"
#include "fight/episodes/NodeFight.h"
#include "fight/episodes/eNodeType.h"
#include "roster/stats/EnhancementData.h"

#include <algorithm>
#include <optional>

struct EpisodeNodeInfluenceData
{
    std::vector<int> m_nodesInfluenced; // that change with this one
    std::vector<int> m_influencers;     // and those that change this one

    void Describe(Fields& f);
};

class EpisodeNode
{
public:
    using Squad = EntryEligibilty::Squad;

    int m_id = 0; // its index
    eNodeType m_nodeType = eNodeType::REWARD_ONLY;
    std::vector<NodeFight> m_nodeFightList = std::vector<NodeFight>(1); // two where one of them is chosen
    Reward m_nodeReward;
    std::vector<int> m_parentID;
    std::vector<int> m_childrenID;
    Vec2 m_positions; // on the map
    EpisodeNodeInfluenceData m_InfluenceData;
    EntryEligibilty m_entryEligibility;
    ExitEligibility m_exitEligibility;
    DynamicAbility m_dynamicAbility;
    EnhancementData m_enhancement; // counts where several don't add up
    std::vector<EnhancementData> m_DefaultEnhancements;
    std::vector<EnhancementData> m_SelectedEnhancements; // count where they do
    std::vector<EnhancementData> m_EnhancementChoices;
    int m_overridenTraversalCost = -1; // where it is above 0
    std::string m_rtgCardTexture;
    bool HasWonFight = false;

    // Not kept.
    eBranchNodeType m_eBranchNodeType = eBranchNodeType::NONE;
    std::optional<EnhancementData> m_UserChosenEnhancement;

    static bool GetNodeFight(eNodeType type);
    bool HasFight() const { return GetNodeFight(m_nodeType); }
    /// It should have one: nobody gets past it.
    bool LacksFight() const { return HasFight() && m_nodeFightList.empty(); }
    /// Whether a way leads there by now: from any of the nodes before it.
    template <class IsTaken> bool IsReached(IsTaken isTaken) const
    {
        return m_parentID.empty() || std::ranges::any_of(m_parentID, isTaken);
    }
    bool BranchValid() const { return !m_childrenID.empty() || !m_parentID.empty(); }
    bool InfluenceValid() const { return !m_InfluenceData.m_nodesInfluenced.empty(); }

    /// The enhancements that count in the node's fights: several, where they add up, or its own.
    std::vector<EnhancementData> Enhancements() const;
    /// The enhancements that the player has no choice in.
    std::vector<EnhancementData> CertainEnhancements() const;
    /// Once the player stands there: its own ones, and what he has chosen of those that it offers.
    void SelectEnhancements();

    /// Rolls what there is to be won, and what is left to chance of the rules.
    void Init();
    /// Makes its fights ready. Their opponents have what the node and its episode give them.
    void SetFights(const ModeProgression* mode = nullptr, const DynamicAbility& ofEpisode = {});

    /// What another node gives the opponents of this one, once its fights are ready.
    void AddAbilities(const DynamicAbility& ofOther);

    /// Null where nobody waits for the player.
    OpponentData* GetOpponent(int fightIndex, int slot);
    /// The opponents of all fights of the node.
    std::vector<OpponentData*> GetAllOpponentsList();

    // --- Who may come. Without rules, whoever can fight there.

    /// Why he may not; empty where he may.
    std::string RefusalOf(const CharacterDetails& character) const { return m_entryEligibility.RefusalOf(character); }
    bool GetEligible(const Squad& team) const;
    /// As they judge that team: only men count where it fights men.
    EntryEligibilty RulesFor(const Squad& team) const;
    /// Whether the team has a man or a woman for one of its fights, or both where both are needed.
    bool HasFighters(const Squad& team) const { return !HasFight() || FightFor(team).second; }
    /// Whether all of the team may fight there.
    bool GetEligibleGender(const Squad& team, int fight = 0) const;
    std::string GetEligibilityInfo(bool isGate) const;

    std::string Pack() const;
    void Load(const std::string& text);
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);

private:
    /// The first of its fights that somebody of the team can fight, or else the last one and false.
    std::pair<size_t, bool> FightFor(const Squad& team) const;
    /// How many its packed text has.
    size_t PackedFights() const;
};
