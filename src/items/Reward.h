// What tables promise and modes give: lines of which some come always and one by chance, and lists that grow, shrink
// and are rolled before they are given.
#pragma once

#include "items/RewardItem.h"
#include "items/kinds/eGachaItemPoolType.h"

#include <optional>
#include <vector>

enum class eRewardItemOptionType : int
{
    REWARD_ITEM,
    REWARD_POOL // something of a pool of loot cases
};

struct RewardItemOption
{
    eRewardItemOptionType m_rewardOptionType = eRewardItemOptionType::REWARD_ITEM;
    float m_probability = 1.0f; // exactly 1: it is always given
    RewardItem m_rewardItem;
    eGachaItemPoolType m_rewardPoolType{};
    int minCount = 1; // of what comes from a pool
    int maxCount = 1;

    /// Absent where the pool has nothing.
    std::optional<RewardItem> GetRewardItem(int playerLevel) const;
    void Describe(Fields& f);
};

struct RewardList
{
    std::vector<RewardItemOption> m_rewardItemOptionList;

    /// What always comes, and one of the others.
    std::vector<RewardItem> GetRewardItemList(int playerLevel) const;
    std::vector<RewardItem> GetAlwaysGiven(int playerLevel) const;
    void Describe(Fields& f);
};

class Reward
{
public:
    Reward() = default;
    explicit Reward(std::vector<RewardItem> items) : m_ItemList(std::move(items)) {}

    std::vector<RewardItem> m_ItemList;

    int Count() const { return static_cast<int>(m_ItemList.size()); }

    /// More of what is there, and what isn't. A subtype below 0 in this list stands for any.
    void AddRewardToReward(const Reward& other);
    /// Less of what the other one always gives.
    void RemoveReward(const Reward& other);

    /// Cash comes in slightly different amounts.
    void ApplyVarianceToCurrencyRewards();
    /// Decides which of the uncertain ones comes; those that come stand first then.
    void ApplyProbabilityToReward();
    /// Both: from now on it is settled what comes.
    void Roll();
    /// More currency and experience.
    void ApplyChoiceNodeMultiplier(float factor);

    void Describe(Fields& f);

private:
    RewardItem* Matching(const RewardItem& item);
    void PutLikelyFirst();
};
