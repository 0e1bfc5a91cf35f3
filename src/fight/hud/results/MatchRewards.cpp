#include "fight/hud/results/MatchRewards.h"

#include "game/kinds/eGameMode.h"
#include "items/ItemNames.h"
#include "items/tables/Gacha.h"

#include <algorithm>

namespace {

using List = MatchRewards::List;

List Sure(const List& rewards)
{
    List sure = Utility::GenerateValidRewardList(rewards, 1.0f);
    std::erase_if(sure, [](const RewardItem& reward) { return reward.m_quantity <= 0; });
    return sure;
}

/// At rest: the points of sponsored events.
List ShardsOfMode(eGameMode mode, eDifficulty difficulty)
{
    const int shards = Gacha::GetFightRewardShards(mode, difficulty);
    if (shards <= 0) return {};
    return {{eItemCategory::GACHA_SHARDS, static_cast<int>(Gacha::GetGachaType(mode)), -1, shards}};
}

/// Equal things make one larger heap.
void Merge(std::vector<ItemInfo>& items, const ItemInfo& added)
{
    const auto known = std::ranges::find(items, added);
    if (known == items.end())
        items.push_back(added);
    else if (added.Item == eItemCategory::CURRENCY || added.Item == eItemCategory::XP)
        known->Value += added.Value;
    else
        known->Quantity += added.Quantity;
}

}

MatchRewards MatchRewards::Of(const List& rewards, const List& beltRewards, eGameMode mode, eDifficulty difficulty)
{
    MatchRewards all;
    for (const List& given : {ShardsOfMode(mode, difficulty), Sure(rewards)})
        for (const RewardItem& reward : given) Merge(all.items, ItemInfo(reward));
    std::ranges::stable_sort(all.items, {}, [](const ItemInfo& item) { return ItemBase::GetItemOrder(item.Item); });
    const List ofBelt = Sure(beltRewards);
    for (const RewardItem& reward : ofBelt) all.items.emplace_back(reward);
    all.ofBelt = ofBelt.size();
    return all;
}
