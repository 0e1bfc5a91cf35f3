// A place on an episode's map: its fights and rewards, the nodes that it leads to, and the conditions for entering.
// Belongs to its difficulty.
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
    std::vector<int> m_nodesInfluenced; // indices of the nodes whose opponents get this node's abilities, too
    std::vector<int> m_influencers;     // indices of the nodes whose abilities this node's opponents get

    void Describe(Fields& f);
};

class EpisodeNode
{
public:
    using Squad = EntryEligibilty::Squad;

    int m_id = 0; // the node's index in its difficulty
    eNodeType m_nodeType = eNodeType::REWARD_ONLY;
    // the node's fights; two if the player chooses one of them
    std::vector<NodeFight> m_nodeFightList = std::vector<NodeFight>(1);
    Reward m_nodeReward;
    std::vector<int> m_parentID;
    std::vector<int> m_childrenID;
    Vec2 m_positions; // place on the map
    EpisodeNodeInfluenceData m_InfluenceData;
    EntryEligibilty m_entryEligibility;
    ExitEligibility m_exitEligibility;
    DynamicAbility m_dynamicAbility;
    EnhancementData m_enhancement; // the node's enhancement, if only one can count
    std::vector<EnhancementData> m_DefaultEnhancements;
    // the node's enhancements, if several count at once; otherwise `m_enhancement` does
    std::vector<EnhancementData> m_SelectedEnhancements;
    std::vector<EnhancementData> m_EnhancementChoices;
    int m_overridenTraversalCost = -1; // energy that it costs to go to this node; -1: as much as to the others
    std::string m_rtgCardTexture;
    bool HasWonFight = false;

    // These values aren't saved.
    eBranchNodeType m_eBranchNodeType = eBranchNodeType::NONE;
    std::optional<EnhancementData> m_UserChosenEnhancement;

    static bool GetNodeFight(eNodeType type);
    bool HasFight() const { return GetNodeFight(m_nodeType); }
    /// Whether the node should have a fight but has none, so that it can't be passed.
    bool LacksFight() const { return HasFight() && m_nodeFightList.empty(); }
    /// Whether the player has come far enough to enter the node, from any of the nodes before it. `isTaken` tells by a
    /// node's id whether the player has passed that node.
    template <class IsTaken> bool IsReached(IsTaken isTaken) const
    {
        return m_parentID.empty() || std::ranges::any_of(m_parentID, isTaken);
    }
    bool BranchValid() const { return !m_childrenID.empty() || !m_parentID.empty(); }
    // At rest: only tests call this yet
    bool InfluenceValid() const { return !m_InfluenceData.m_nodesInfluenced.empty(); }

    /// The enhancements of the node's fights: several if they add up, otherwise the node's own one.
    std::vector<EnhancementData> Enhancements() const;
    /// The enhancements that apply without a choice by the player.
    std::vector<EnhancementData> CertainEnhancements() const;
    /// Called when the player reaches the node: decides which enhancements apply there. The one that the player has
    /// chosen replaces the node's own or, if several add up, joins them.
    void SelectEnhancements();

    /// Draws the random rewards, and the random parts of the rules.
    void Init();
    /// Prepares the node's fights. Their opponents get the abilities of the node and of its episode.
    void SetFights(const ModeProgression* mode = nullptr, const DynamicAbility& ofEpisode = {});

    /// Gives the opponents the abilities of another node. SetFights must have been called before.
    void AddAbilities(const DynamicAbility& ofOther);

    /// Returns an opponent of one of the node's fights; null if there is no such opponent.
    OpponentData* GetOpponent(int fightIndex, int slot);
    /// The opponents of all fights of the node.
    std::vector<OpponentData*> GetAllOpponentsList();

    // --- Conditions for entering. Without rules, every character who can fight there may enter.

    /// Why the character may not enter; empty if it may.
    std::string RefusalOf(const CharacterDetails& character) const { return m_entryEligibility.RefusalOf(character); }
    bool GetEligible(const Squad& team) const;
    /// The entry rules for that team: only men count if the team's fight there is against men, and likewise for women.
    EntryEligibilty RulesFor(const Squad& team) const;
    /// Whether the team's men and women can fight at least one of the node's fights; also true for a node without
    /// fights.
    bool HasFighters(const Squad& team) const { return !HasFight() || FightFor(team).second; }
    /// Whether the whole team has the gender that the fight needs. A mixed fight needs both men and women.
    bool GetEligibleGender(const Squad& team, int fight = 0) const;
    std::string GetEligibilityInfo(bool isGate) const;

    std::string Pack() const;
    void Load(const std::string& text);
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);

private:
    /// The index of the first fight for which the team has a fighter, and true; otherwise the last index and false.
    std::pair<size_t, bool> FightFor(const Squad& team) const;
    /// The number of fights in the node's packed text.
    size_t PackedFights() const;
};
