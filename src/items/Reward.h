// Rewards as tables define them and modes give them: lines of which some are always given and one is drawn, and lists
// that can be extended, reduced and drawn before they are given.
#pragma once

#include "items/RewardItem.h"
#include "items/kinds/eGachaItemPoolType.h"

#include <optional>
#include <vector>

enum class eRewardItemOptionType : int
{
    REWARD_ITEM,
    REWARD_POOL // a random item from a pool of loot cases
};

struct RewardItemOption
{
    eRewardItemOptionType m_rewardOptionType = eRewardItemOptionType::REWARD_ITEM;
    float m_probability = 1.0f; // exactly 1: it is always given
    RewardItem m_rewardItem;
    eGachaItemPoolType m_rewardPoolType{};
    int minCount = 1; // how many items are drawn from a pool
    int maxCount = 1;

    /// Absent if the pool is empty.
    std::optional<RewardItem> GetRewardItem(int playerLevel) const;
    void Describe(Fields& f);
};

struct RewardList
{
    std::vector<RewardItemOption> m_rewardItemOptionList;

    /// All items that are always given, and one of the others.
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

    /// Adds the other rewards: the quantities of items that are in the list already, and new entries for the rest. A
    /// subtype below 0 in this list matches any subtype.
    void AddRewardToReward(const Reward& other);
    /// Subtracts what the other reward always gives.
    void RemoveReward(const Reward& other);

    /// Changes the amounts of cash slightly at random.
    void ApplyVarianceToCurrencyRewards();
    /// Draws which of the uncertain items are given, and moves those to the front.
    void ApplyProbabilityToReward();
    /// Does both of the above: varies the cash and draws the uncertain items, so that the reward is final.
    void Roll();
    /// Multiplies the amounts of currencies and experience.
    void ApplyChoiceNodeMultiplier(float factor);

    void Describe(Fields& f);

private:
    RewardItem* Matching(const RewardItem& item);
    void PutLikelyFirst();
};
