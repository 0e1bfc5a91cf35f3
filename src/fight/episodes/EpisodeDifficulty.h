// An episode's map at one of its difficulties: its nodes in order, and what there is for whoever gets through.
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
    static constexpr int noOpponents = -10000; // the rating of a map without any

    int m_id = 0;
    std::vector<EpisodeNode> Nodes; // they lead to each other by their indices
    Reward m_difficultyReward;
    Reward m_completionReward;
    int m_targetRating = -1;           // of the team that is good enough for it
    int m_RecommendedUserCount = 10;   // in an alliance
    float m_diffMultiplier = 1.0f;     // of scores
    int m_traversalCost_Override = -1; // of the episode's, where it isn't -1
    eMatchGenderWarningType m_warningType = eMatchGenderWarningType::NONE;
    bool EntryEligibiltyRequired = false;
    EntryEligibilty m_EntryEligibilty;
    DynamicAbility m_dynamicAbility;
    std::string m_DiffBG;
    Reward m_conquerorReward;
    Reward m_percentageCompletionReward;
    ScorePointData m_ScorePointData;
    eDifficulty m_targetDifficulty = eDifficulty::MAX; // of the opponents; MAX: the one that is played
    int m_entyCost_Override = -1;                      // of the event's, where it isn't -1

    bool IsValid() const { return !Nodes.empty(); }
    eDifficulty GetTargetDifficulty(eDifficulty played) const
    {
        return m_targetDifficulty == eDifficulty::MAX ? played : m_targetDifficulty;
    }
    /// Whether its rule asks for anything that a team's members are.
    bool CheckForEligibilityReq() const;

    // --- Its nodes and fights

    EpisodeNode* GetNode(int node);
    /// Null where there is none.
    NodeFight* GetFight(int node, int fight);
    const EpisodeNode* GetLastFight() const;
    bool IsLastNode(int node, bool isBranching) const;
    int GetTotalFights() const { return GetCurrentFightNodeIndex(static_cast<int>(Nodes.size()) - 1); }
    /// How many fights the way has up to that node, with its own.
    int GetCurrentFightNodeIndex(int node) const;
    /// Whether a way leads back to where it came from: nobody would reach the end.
    bool HasCircle() const;
    /// Whether the way to the node leads over the other one.
    bool GetValidChild(int node, int from) const;
    /// The nodes behind this one that can't be reached any more once its child has been taken.
    std::vector<int> GetInvalidChildren(int node, int taken) const;

    /// Rolls what there is to be won.
    void Init();
    /// Makes all its fights ready.
    void SetFights(const ModeProgression* mode = nullptr);
    std::vector<std::shared_ptr<CharacterDetails>> GetAllOpponents() const;
    /// What the map and the node give to the player's team, in place of what others gave it.
    void GiveAbilities(const EpisodeNode& node, Team& team) const;
    void ResetUserSelectedEnhancements();
    /// A title is won once. Later it is a fight as any other.
    void ResetTitleFights();

    // --- How good one should be

    int GetTargetRating(eDifficulty difficulty) const;
    /// What the player reads of it, where its opponents are so many times as strong as they are written.
    int RecommendedRating(float strength) const;
    /// For generated stories: as good as the player is.
    static int GetTargetRatingStory(eDifficulty difficulty);

    /// For whoever comes to its end, or takes all of it.
    bool HasRewards() const { return m_difficultyReward.Count() + m_completionReward.Count() > 0; }
    /// The boxes on the way so far: of those nodes that the player has come over.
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
