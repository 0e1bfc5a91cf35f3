// An episode's map at one difficulty: its nodes in order, and the rewards for completing it.
#pragma once

#include "fight/episodes/EpisodeNode.h"
#include "items/kinds/eDifficulty.h"

#include <span>

class Team;

struct ScorePointData
{
    int MatchPoints = 0;
    int CompletionPoints = 0;

    void Describe(Fields& f);
};

class EpisodeDifficulty
{
public:
    static constexpr int noOpponents = -10000; // the rating of a map without opponents

    int m_id = 0;
    std::vector<EpisodeNode> Nodes; // the map's nodes, which refer to each other by their indices in this list
    Reward m_difficultyReward;
    Reward m_completionReward;
    int m_targetRating = -1; // the rating of a team that is good enough
    // for maps that members of an alliance play together: how many of them the map is made for
    int m_RecommendedUserCount = 10;
    float m_diffMultiplier = 1.0f; // for maps that members of an alliance play together: factor for the points
    // energy that it costs to go to another node of this map; -1: as much as the episode says
    int m_traversalCost_Override = -1;
    eMatchGenderWarningType m_warningType = eMatchGenderWarningType::NONE;
    bool EntryEligibiltyRequired = false;
    EntryEligibilty m_EntryEligibilty;
    DynamicAbility m_dynamicAbility;
    std::string m_DiffBG;
    Reward m_conquerorReward;
    Reward m_percentageCompletionReward;
    ScorePointData m_ScorePointData;
    // the opponents' difficulty; MAX: the difficulty at which the map is played
    eDifficulty m_targetDifficulty = eDifficulty::MAX;
    int m_entyCost_Override = -1; // price for entering this map; -1: as much as the event says

    bool IsValid() const { return !Nodes.empty(); }
    eDifficulty GetTargetDifficulty(eDifficulty played) const
    {
        return m_targetDifficulty == eDifficulty::MAX ? played : m_targetDifficulty;
    }
    /// Whether the entry rule is about properties of characters.
    bool CheckForEligibilityReq() const;

    // --- Its nodes and fights

    EpisodeNode* GetNode(int node);
    /// Returns a fight of a node; null if there is no such fight.
    NodeFight* GetFight(int node, int fight);
    const EpisodeNode* GetLastFight() const;
    bool IsLastNode(int node, bool isBranching) const;
    int GetTotalFights() const { return GetCurrentFightNodeIndex(static_cast<int>(Nodes.size()) - 1); }
    /// The number of fights on the way to that node, including its own.
    int GetCurrentFightNodeIndex(int node) const;
    /// Whether a path leads back to an earlier node, so that the end can't be reached.
    bool HasCircle() const;
    /// Whether the path to `node` leads through `from`.
    bool GetValidChild(int node, int from) const;
    /// The nodes after this one that can't be reached any more once the child `taken` has been chosen.
    std::vector<int> GetInvalidChildren(int node, int taken) const;

    /// Numbers the map's nodes, and draws the random rewards.
    void Init();
    /// Prepares all fights of the map.
    void SetFights(const ModeProgression* mode = nullptr);
    std::vector<std::shared_ptr<CharacterDetails>> GetAllOpponents() const;
    /// Gives the player's team the abilities of the map and the node, which replace those of earlier ones.
    void GiveAbilities(const EpisodeNode& node, Team& team) const;
    void ResetUserSelectedEnhancements();
    /// Turns the map's title fights into ordinary ones, since a title can be won only once.
    void ResetTitleFights();

    // --- How good one should be

    int GetTargetRating(eDifficulty difficulty) const;
    /// Returns the rating that the player is shown. `strength` is the factor by which the opponents are stronger than
    /// the map says.
    int RecommendedRating(float strength) const;
    /// Returns the target rating of a generated story, which follows from the player's rating.
    static int GetTargetRatingStory(eDifficulty difficulty);

    /// Whether there are rewards for reaching the end, or for completing everything.
    bool HasRewards() const { return m_difficultyReward.Count() + m_completionReward.Count() > 0; }
    /// The reward boxes of the nodes that the player has passed.
    std::vector<RewardItem> GetRewardBoxItems(std::span<const int> passed) const;
    std::vector<RewardItem> GetInstantRewardBoxItems(std::span<const int> passed) const;

    static std::string GetDifficultyText(eDifficulty difficulty);

    std::string Pack() const;
    void Load(const std::string& text);
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
    void Pack(PackedText& f);
    void Describe(Fields& f);

private:
    std::vector<int> Ancestors(int node) const;
};
