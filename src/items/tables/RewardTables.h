// The tables with the rewards of modes, levels and boxes.
#pragma once

#include "items/Reward.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eRarity.h"

#include <array>

/// The rewards of one difficulty: separate lists for a fight, a node and a map, and for fights of players who hold the
/// belt of the mode. XPLevelRewardData tells their order.
struct RewardDifficulty
{
    std::vector<RewardList> m_rewardTypes;

    void Describe(Fields& f);
};

/// The rewards for players between two levels, both included.
struct XPLevelRewardData
{
    std::vector<RewardDifficulty> m_difficulty;
    int m_startXPLevel = 0;
    int m_endXPLevel = 160;
    std::vector<RewardItemOption> m_storyModeRivalRewardList;

    // Indices of the lists of rewards: for a fight, a node, a map of the story, and a belt. Events have no rewards for
    // a map, so the index of their belt is lower.
    static constexpr int ofFight = 0, ofNode = 1, ofStorysMap = 2, ofStorysBelt = 3, ofEventsBelt = 2;

    /// Returns the rewards of the list with the index `type`. Difficulties beyond the table give as much as the hardest
    /// one in it.
    std::vector<RewardItem> GetRewards(eDifficulty difficulty, int type, int playerLevel) const;
    std::vector<RewardItem> GetFightRewards(eDifficulty difficulty, int playerLevel) const
    {
        return GetRewards(difficulty, ofFight, playerLevel);
    }
    std::vector<RewardItem> GetStoryModeRivalRewardList(int count, int playerLevel) const;
    void Describe(Fields& f);
};

/// The rewards of a fight against other players.
struct PvPRewardData
{
    RewardList m_RewardList;
    void Describe(Fields& f);
};

/// The rewards for reaching a level.
struct XpLevelUpRewardGroup
{
    int m_minLevel = 0;
    int m_maxLevel = 0;
    RewardList m_RewardList;

    void Describe(Fields& f);
};

struct TutorialSkipRewardItem
{
    RewardItem m_rewardItem;
    void Describe(Fields& f);
};
struct TutorialSkipRewardGroup
{
    std::vector<TutorialSkipRewardItem> m_rewardItems;

    std::vector<RewardItem> GetRewardItemList() const;
    void Describe(Fields& f);
};
/// The rewards of the three tutorial fights, for players who skip them.
struct TutorialSkipRewardData
{
    TutorialSkipRewardGroup m_RewardGroup1, m_RewardGroup2, m_RewardGroup3;
    void Describe(Fields& f);
};

/// The rewards for further copies of a fighter, by the fighter's class and stars.
struct OverDriveRwdData
{
    std::vector<Reward> m_CharRarityRwdsBrawler, m_CharRarityRwdsWildcard, m_CharRarityRwdsTechnical,
        m_CharRarityRwdsPowerhouse, m_CharRarityRwdsHighflyer, m_CharRarityRwdsShowman;
    /// For players who chose one of the competing shows: the rewards if this show has won, for choosing it, and if it
    /// has lost. Each list has one entry for each show.
    std::vector<Reward> m_TeamSystemRwds, m_TeamSystemRwds_Participate, m_TeamSystemRwds_Lose;

    /// Returns the reward for another copy of a fighter with these stars and of this class; null if there is none.
    const Reward* GetRewardForRarity(eRarity rarity, eCharacterColors color) const;
    void Describe(Fields& f);
};

/// A reward that a reward box of a certain tier contains, always or by chance.
struct RewardBox
{
    int m_rewardTier = 0;
    RewardItem m_reward;

    void Describe(Fields& f);
};

struct RewardPool
{
    eItemCategory m_ePoolItemCategoryType = eItemCategory::NONE;
    float m_probablity = 0.0f;
    std::vector<RewardItem> m_RewardItem;

    /// Chooses a reward for a player of that level at random, by the rewards' weights; null if there is none.
    const RewardItem* GetRewardItem(int playerLevel) const;
    void Describe(Fields& f);
};

/// The rewards for watching a video on the home screen. Each pool gives a reward with its probability.
struct HomeAdsRewardPool
{
    // the pool's rewards, of which one is chosen at random; m_probability is its weight
    std::vector<RewardItem> m_RewardItemList;
    int probability = 0; // probability that the pool gives a reward, in percent

    void Describe(Fields& f);
};
