/*
 * Turns table rewards into concrete items, and changes a mode's reward before it is paid. A
 * RewardList resolves each chosen option through GetRewardItem, which either copies a fixed item
 * or draws one from a pool. A Reward holds its own list: other rewards are merged into it or
 * subtracted from it by way of Matching, and Roll then draws by chance and varies the cash. A
 * probability of exactly 1 marks an item as given, and the draw records its result by setting that
 * value.
 */
#include "items/Reward.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/WeightedDraw.h"
#include "engine/base/Fields.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"

#include <cmath>

// --- Rewards as tables define them

std::optional<RewardItem> RewardItemOption::GetRewardItem(int playerLevel) const
{
    if (m_rewardOptionType == eRewardItemOptionType::REWARD_ITEM) return m_rewardItem;
    const GachaPool* pool = ItemTables::Current().GetPool(m_rewardPoolType);
    if (!pool || pool->m_GachaItem.empty()) return std::nullopt;
    // Items that aren't for the player's level get a weight of -1, which keeps them out of the
    // draw.
    auto weight = [&](const GachaItem& item) { return item.IsFor(playerLevel) ? item.m_Weight : -1; };
    const GachaItem& drawn = *DrawByWeight(pool->m_GachaItem, weight);
    // The upper bound is exclusive, hence the + 1: counts of 1 and 3 call Range(1, 4), which
    // yields 1, 2 or 3.
    return RewardItem(drawn.m_ItemCategory, drawn.m_subType1, drawn.m_subType2, Random::Range(minCount, maxCount + 1));
}

static void Add(std::vector<RewardItem>& items, std::optional<RewardItem> item)
{
    // An option whose pool is missing or empty adds nothing.
    if (item) items.push_back(std::move(*item));
}

std::vector<RewardItem> RewardList::GetAlwaysGiven(int playerLevel) const
{
    std::vector<RewardItem> items;
    for (const RewardItemOption& option : m_rewardItemOptionList)
        if (option.m_probability == 1.0f) Add(items, option.GetRewardItem(playerLevel));
    return items;
}

std::vector<RewardItem> RewardList::GetRewardItemList(int playerLevel) const
{
    std::vector<RewardItem> items = GetAlwaysGiven(playerLevel);
    auto isChance = [](const RewardItemOption& option) {
        return option.m_probability != 1.0f && option.m_probability > 0.0f;
    };
    // Without an option left to chance there is nothing to draw from, so the draw must not be
    // reached.
    if (std::ranges::none_of(m_rewardItemOptionList, isChance)) return items;
    // Options that are always given are in the list already, so they are barred from the draw like
    // those with no chance.
    auto weight = [&](const RewardItemOption& option) { return isChance(option) ? option.m_probability : -1.0f; };
    Add(items, DrawByWeight(m_rewardItemOptionList, weight)->GetRewardItem(playerLevel));
    return items;
}

// --- Rewards as modes give them

static bool IsCurrencyOrXp(const RewardItem& item)
{
    return item.m_ItemCategory == eItemCategory::CURRENCY || item.m_ItemCategory == eItemCategory::XP;
}

// Finds the first entry that fits. The wildcard works one way: an own subtype of -1 fits another's
// 3, but an own 3 doesn't fit another's -1. The pointer leads into m_ItemList, so it is invalid
// once the list grows or shrinks.
RewardItem* Reward::Matching(const RewardItem& item)
{
    auto fits = [](int own, int other) { return own < 0 || own == other; };
    auto found = std::ranges::find_if(m_ItemList, [&](const RewardItem& own) {
        return own.m_ItemCategory == item.m_ItemCategory && fits(own.m_subType1, item.m_subType1) &&
               fits(own.m_subType2, item.m_subType2);
    });
    return found == m_ItemList.end() ? nullptr : &*found;
}

void Reward::AddRewardToReward(const Reward& other)
{
    // Appended items can be matched by later ones, so duplicates within the other reward merge
    // too. Level, weight, group and override id aren't carried over.
    for (const RewardItem& item : other.m_ItemList)
        if (RewardItem* own = Matching(item))
            own->m_quantity += item.m_quantity;
        else
            m_ItemList.emplace_back(item.m_ItemCategory, item.m_subType1, item.m_subType2, item.m_quantity,
                                    item.m_probability);
}

void Reward::RemoveReward(const Reward& other)
{
    for (const RewardItem& item : other.m_ItemList) {
        RewardItem* own = item.IsAlwaysGiven() ? Matching(item) : nullptr;
        if (!own) continue;
        own->m_quantity -= item.m_quantity;
        // Subtracting 5 from 3 leaves -2, so the entry goes; the excess isn't taken from other
        // entries.
        if (own->m_quantity < 1) m_ItemList.erase(m_ItemList.begin() + (own - m_ItemList.data()));
    }
}

void Reward::ApplyVarianceToCurrencyRewards()
{
    const WALLET_DATA& wallet = GameVariables::Instance().PlayerWallet;
    for (RewardItem& item : m_ItemList) {
        if (item.m_ItemCategory != eItemCategory::CURRENCY || item.m_subType1 != static_cast<int>(eCurrency::Cash))
            continue;
        float percent = Random::Range(wallet.CashRewardVariancePercentMin, wallet.CashRewardVariancePercentMax);
        // Rounds the change up: 3 percent of 50 is 1.5, so 2 is added.
        item.m_quantity += ToInt(std::ceil(percent * static_cast<float>(item.m_quantity) / 100.0f));
    }
}

void Reward::PutLikelyFirst() { std::ranges::stable_sort(m_ItemList, std::greater<>(), &RewardItem::m_probability); }

void Reward::ApplyProbabilityToReward()
{
    // One number serves the whole list and is compared with a running sum. With chances of 0.2 and
    // 0.3, a draw of 0.4 passes the first and gives the second, as the sum is then 0.5; a draw of
    // 0.7 gives neither.
    float drawn = Random::Range(0.0f, 1.0f), sum = 0.0f;
    for (RewardItem& item : m_ItemList) {
        if (item.IsAlwaysGiven()) continue;
        bool isGold =
            item.m_ItemCategory == eItemCategory::CURRENCY && item.m_subType1 == static_cast<int>(eCurrency::Gold);
        // Gold and experience don't add to the sum, so they leave the chances of the other items
        // unchanged.
        if (isGold || item.m_ItemCategory == eItemCategory::XP) {
            item.m_probability = 1.0f;
            continue;
        }
        sum += item.m_probability;
        if (drawn > sum) continue;
        item.m_probability = 1.0f;
        break;
    }
    // Sorting must wait until after the draw, which depends on the list's order. Items that
    // weren't drawn stay in the list with their lower probability.
    PutLikelyFirst();
}

// Call it once per reward: a second call would draw again among the remaining items and vary the
// cash again.
void Reward::Roll()
{
    ApplyProbabilityToReward();
    ApplyVarianceToCurrencyRewards();
}

void Reward::ApplyChoiceNodeMultiplier(float factor)
{
    // Halves round to the even number by default: 5 times 1.5 is 7.5 and becomes 8, but 5 times
    // 0.5 is 2.5 and becomes 2.
    for (RewardItem& item : m_ItemList)
        if (IsCurrencyOrXp(item)) item.m_quantity = ToInt(std::nearbyint(static_cast<float>(item.m_quantity) * factor));
}

void RewardItemOption::Describe(Fields& f)
{
    MEMBERS(f, m_rewardOptionType, m_probability, m_rewardItem, m_rewardPoolType, minCount, maxCount);
}
void RewardList::Describe(Fields& f) { MEMBERS(f, m_rewardItemOptionList); }
void Reward::Describe(Fields& f) { MEMBERS(f, m_ItemList); }
