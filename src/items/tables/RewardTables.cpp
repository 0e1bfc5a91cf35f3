/*
 * Looks up rewards in tables by difficulty, kind, class or rarity, or draws them by weight.
 * Indices beyond a table are clamped or give an empty list or null. Lists are built anew for the
 * caller, whereas GetRewardForRarity returns a pointer into the table, which holds only until that
 * table's vector changes.
 */
#include "items/tables/RewardTables.h"

#include "core/helpers/WeightedDraw.h"
#include "engine/base/Fields.h"

std::vector<RewardItem> XPLevelRewardData::GetRewards(eDifficulty difficulty, int type, int playerLevel) const
{
    if (m_difficulty.empty()) return {};
    // A negative type turns into a huge size_t and fails the range check below, just like an index
    // past the end.
    const auto place = static_cast<size_t>(type);
    // A difficulty past the end takes the last entry: with 3 entries, difficulty 5 gives index 2.
    // The check for an empty table must come first, since 0 - 1 would wrap around to a huge index.
    const std::vector<RewardList>& lists =
        m_difficulty[std::min(static_cast<size_t>(difficulty), m_difficulty.size() - 1)].m_rewardTypes;
    return place < lists.size() ? lists[place].GetRewardItemList(playerLevel) : std::vector<RewardItem>();
}

std::vector<RewardItem> XPLevelRewardData::GetStoryModeRivalRewardList(int count, int playerLevel) const
{
    std::vector<RewardItem> items;
    if (m_storyModeRivalRewardList.empty()) return items;
    // Each draw uses the full list, so the same option can come up again. An option that returns
    // no item for this level adds nothing, so the result can be shorter than count.
    for (int i = 0; i < count; ++i) {
        auto drawn = DrawByWeight(m_storyModeRivalRewardList, [](const auto& option) { return option.m_probability; });
        if (std::optional<RewardItem> item = drawn->GetRewardItem(playerLevel)) items.push_back(std::move(*item));
    }
    return items;
}

std::vector<RewardItem> TutorialSkipRewardGroup::GetRewardItemList() const
{
    std::vector<RewardItem> items;
    for (const auto& [item] : m_rewardItems)
        items.emplace_back(item.m_ItemCategory, item.m_subType1, item.m_subType2, item.m_quantity);
    return items;
}

const Reward* OverDriveRwdData::GetRewardForRarity(eRarity rarity, eCharacterColors color) const
{
    // The order must follow eCharacterColors from BRAWLER to SHOWMAN, because the color minus 1 is
    // the index into this array.
    const std::vector<Reward>* classes[] = {&m_CharRarityRwdsBrawler,   &m_CharRarityRwdsWildcard,
                                            &m_CharRarityRwdsTechnical, &m_CharRarityRwdsPowerhouse,
                                            &m_CharRarityRwdsHighflyer, &m_CharRarityRwdsShowman};
    if (color < eCharacterColors::BRAWLER || color > eCharacterColors::SHOWMAN) return nullptr;
    const std::vector<Reward>& rewards = *classes[static_cast<int>(color) - 1];
    // for the rarity NONE, the index lies beyond the table's end, so null is returned
    auto index = static_cast<size_t>(rarity);
    return index < rewards.size() ? &rewards[index] : nullptr;
}

// At rest: RewardPool waits for a mode that draws its rewards from pools. Reward boxes and loot cases list their
// rewards themselves.
const RewardItem* RewardPool::GetRewardItem(int playerLevel) const
{
    auto isFor = [&](const RewardItem& item) { return item.XpLevelRequired <= playerLevel; };
    auto weight = [&](const RewardItem& item) { return isFor(item) ? item.m_Weight : -1.0f; };
    // This also holds for an empty list, so the draw below runs only if at least one item is open
    // to the player's level. Items above that level carry the weight -1.
    if (std::ranges::none_of(m_RewardItem, isFor)) return nullptr;
    return &*DrawByWeight(m_RewardItem, weight);
}

void RewardDifficulty::Describe(Fields& f) { MEMBERS(f, m_rewardTypes); }
void XPLevelRewardData::Describe(Fields& f)
{
    MEMBERS(f, m_difficulty, m_startXPLevel, m_endXPLevel, m_storyModeRivalRewardList);
}
void PvPRewardData::Describe(Fields& f) { MEMBERS(f, m_RewardList); }
void XpLevelUpRewardGroup::Describe(Fields& f) { MEMBERS(f, m_minLevel, m_maxLevel, m_RewardList); }
void TutorialSkipRewardItem::Describe(Fields& f) { MEMBERS(f, m_rewardItem); }
void TutorialSkipRewardGroup::Describe(Fields& f) { MEMBERS(f, m_rewardItems); }
void TutorialSkipRewardData::Describe(Fields& f) { MEMBERS(f, m_RewardGroup1, m_RewardGroup2, m_RewardGroup3); }
void OverDriveRwdData::Describe(Fields& f)
{
    MEMBERS(f, m_CharRarityRwdsBrawler, m_CharRarityRwdsWildcard, m_CharRarityRwdsTechnical, m_CharRarityRwdsPowerhouse,
            m_CharRarityRwdsHighflyer, m_CharRarityRwdsShowman, m_TeamSystemRwds, m_TeamSystemRwds_Participate,
            m_TeamSystemRwds_Lose);
}
void RewardBox::Describe(Fields& f) { MEMBERS(f, m_rewardTier, m_reward); }
void RewardPool::Describe(Fields& f) { MEMBERS(f, m_ePoolItemCategoryType, m_probablity, m_RewardItem); }
void HomeAdsRewardPool::Describe(Fields& f) { MEMBERS(f, m_RewardItemList, probability); }
