// Rewards in two forms: in tables, some items are always given and one is drawn; in modes, a reward is a list that can
// be changed and drawn from before it is paid.
#pragma once

#include "items/RewardItem.h"
#include "items/kinds/eGachaItemPoolType.h"

#include <optional>
#include <vector>

enum class eRewardItemOptionType : int
{
    REWARD_ITEM,
    REWARD_POOL // an item that is drawn from a pool of random items, as loot cases do
};

struct RewardItemOption
{
    eRewardItemOptionType m_rewardOptionType = eRewardItemOptionType::REWARD_ITEM;
    float m_probability = 1.0f; // probability that the reward is given; exactly 1: always
    RewardItem m_rewardItem;
    eGachaItemPoolType m_rewardPoolType{};
    int minCount = 1; // one item is drawn from the pool, and the player gets from `minCount` to `maxCount` of it
    int maxCount = 1;

    /// Returns the reward's item, or draws one from the reward's pool for a player of that level. Absent if the pool is
    /// empty.
    std::optional<RewardItem> GetRewardItem(int playerLevel) const;
    void Describe(Fields& f);
};

struct RewardList
{
    std::vector<RewardItemOption> m_rewardItemOptionList;

    /// Returns all items that are always given, and one of the others, drawn at random.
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

    /// Adds another reward: raises the quantities of items that are in this list already, and appends the others. A
    /// subtype below 0 in this list matches any subtype.
    void AddRewardToReward(const Reward& other);
    /// Subtracts what the other reward always gives.
    void RemoveReward(const Reward& other);

    /// Changes the amounts of cash slightly at random.
    void ApplyVarianceToCurrencyRewards();
    /// Goes through the items whose probability is below 1, and gives at most one of them, by chance. Gold and
    /// experience aren't left to chance if they stand before the drawn item in the list: they are given, too. Moves the
    /// given items to the front.
    void ApplyProbabilityToReward();
    /// Makes the reward final: varies the amounts of cash, and draws which items are given.
    void Roll();
    /// Multiplies the amounts of currencies and experience.
    void ApplyChoiceNodeMultiplier(float factor);

    void Describe(Fields& f);

private:
    RewardItem* Matching(const RewardItem& item);
    void PutLikelyFirst();
};
