#include "player/rewards/MatchOutcome.h"

#include "items/ItemNames.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"

#include <algorithm>

namespace {

void AddSure(std::vector<ItemInfo>& items, const MatchOutcome::Rewards& rewards)
{
    const bool isAtTop = PlayerData::Current().m_XpLevels.IsAtTop();
    for (const RewardItem& reward : Utility::GenerateValidRewardList(rewards, 1.0f))
        if (reward.m_quantity > 0 && !(isAtTop && reward.m_ItemCategory == eItemCategory::XP))
            ItemInfo(reward).AddTo(items);
}

}

void MatchOutcome::Add(const Rewards& rewards) { AddSure(m_items, rewards); }
void MatchOutcome::AddForBelt(const Rewards& rewards) { AddSure(m_forBelt, rewards); }

void MatchOutcome::AddShards(eGameMode mode, eDifficulty difficulty)
{
    const int shards = Gacha::GetFightRewardShards(mode, difficulty);
    Add({{eItemCategory::GACHA_SHARDS, static_cast<int>(Gacha::GetGachaType(mode)), 0, shards}});
}

void MatchOutcome::Give(const std::string& source) const
{
    for (const ItemInfo& item : Items()) RewardAnalyser::ProcessRewardItem(item, 1.0f, source);
}

std::vector<ItemInfo> MatchOutcome::Items() const
{
    std::vector<ItemInfo> all = m_items;
    std::ranges::stable_sort(all, {}, [](const ItemInfo& item) { return ItemBase::GetItemOrder(item.Item); });
    all.insert(all.end(), m_forBelt.begin(), m_forBelt.end());
    return all;
}
