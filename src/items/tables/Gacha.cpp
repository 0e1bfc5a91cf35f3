/*
 * Answers which items a loot case's options can give, on which tabs it appears, which case is its
 * upgrade, and which shards a fight earns. An option leads either to its own list or, through the
 * current `ItemTables`, to a shared pool; `ItemsFor` then narrows that list by player level. For
 * fights, `GetGachaType` picks the kind of shards and `GetFightRewardShards` reads their number
 * from `GameVariables`.
 */
#include "items/tables/Gacha.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "game/kinds/eGameMode.h"
#include "items/kinds/eDifficulty.h"
#include "items/tables/ItemTables.h"

const std::vector<GachaItem>& GachaItemOption::Items() const
{
    // An empty list that lives until the program ends, so that a reference can be returned even if
    // the tables lack the pool.
    static const std::vector<GachaItem> none;
    if (m_eGachaItemOptionType == eGachaItemOptionType::OPTION_ITEM) return m_GachaItem;
    const GachaPool* pool = ItemTables::Current().GetPool(m_eGachaItemPoolType);
    return pool ? pool->m_GachaItem : none;
}
std::vector<const GachaItem*> GachaItemOption::ItemsFor(int playerLevel) const
{
    const bool isPool = m_eGachaItemOptionType == eGachaItemOptionType::OPTION_POOL;
    std::vector<const GachaItem*> items;
    // Only pools are filtered by level; an option's own items are all kept. The pointers lead into
    // the option's or the pool's list, so they must not outlive it or be used after it changes.
    for (const GachaItem& item : Items())
        if (!isPool || item.IsFor(playerLevel)) items.push_back(&item);
    // If the level rules out the whole pool, its first item stands in, so the result is empty only
    // if the list itself is.
    if (items.empty() && !Items().empty()) items.push_back(&Items().front());
    return items;
}

bool Gacha::ValidTab(eGachaTabType tab) const
{
    // Asking for ALL accepts every case. A case whose own tab is ALL also appears on MAIN and
    // SHARDS, but not on COLLECTION.
    return tab == m_eGachaTab || tab == eGachaTabType::ALL ||
           (m_eGachaTab == eGachaTabType::ALL && tab != eGachaTabType::COLLECTION);
}

const Gacha& Gacha::Upgraded() const
{
    // The link between the two cases is only their names: STORY_SHARDS looks for
    // STORY_SHARDS_UPGRADED. If there is no such enumerator, or the tables have no case for it,
    // this case is returned, so callers need no null check.
    auto type = EnumFrom<GachaType>(EnumText(m_eGachaCollectionType) + "_UPGRADED");
    const Gacha* upgraded = type ? ItemTables::Current().GetGacha(*type) : nullptr;
    return upgraded ? *upgraded : *this;
}

GachaType Gacha::GetGachaType(eGameMode mode)
{
    using enum eGameMode;
    if (mode == STORY_MODE || mode == ROAD_TO_GLORY) return GachaType::STORY_SHARDS;
    if (mode == PVE_EVENT || mode == CAMPAIGN_EVENT) return GachaType::EVENT_SHARDS;
    if (mode == PVP_DEFENSE || mode == PVP_EVENT || mode == PVP_RIVAL) return GachaType::VERSUS_SHARDS;
    // Other modes fall back to story shards, so a result here doesn't mean that the mode gives
    // shards; `GetFightRewardShards` may still return 0.
    return IsOfAlliance(mode) ? GachaType::ALLIANCE_SHARDS : GachaType::STORY_SHARDS;
}

int Gacha::GetFightRewardShards(eGameMode mode, eDifficulty difficulty)
{
    using Shards = ProgressionShardsFightRewards;
    struct Step
    {
        int Shards::* story;
        int Shards::* event;
        int Shards::* alliance;
    };
    // One row for each difficulty, in the order of the enumeration's numbers. The rows hold
    // pointers to members, not amounts, so the table can be constant while the amounts are read at
    // each call.
    static constexpr Step steps[] = {
        {&Shards::StoryModeShardsEasy, &Shards::EventModeShardsEasy, &Shards::AllianceModeShardsEasy},
        {&Shards::StoryModeShardsMedium, &Shards::EventModeShardsMedium, &Shards::AllianceModeShardsMedium},
        {&Shards::StoryModeShardsHard, &Shards::EventModeShardsHard, &Shards::AllianceModeShardsHard},
        {&Shards::StoryModeShardsInsane, &Shards::EventModeShardsInsane, &Shards::AllianceModeShardsInsane},
        {&Shards::StoryModeShardsEpic, &Shards::EventModeShardsEpic, &Shards::AllianceModeShardsEpic},
        {&Shards::StoryModeShardsLegendary, &Shards::EventModeShardsLegendary, &Shards::AllianceModeShardsLegendary},
        {&Shards::StoryModeShardsUndisputed, &Shards::EventModeShardsUndisputed, &Shards::AllianceModeShardsUndisputed},
    };
    const auto index = static_cast<size_t>(difficulty);
    // Numbers outside the table, including negative ones, which become huge when unsigned, use the
    // first row, that of easy fights.
    const Step& step = steps[index < std::size(steps) ? index : 0];
    const Shards& shards = GameVariables::Instance().SecProgressionShardsFightRewards;
    // The dot in step.story binds more tightly than .*, so this reads the member that the row
    // points to: row 2 gives StoryModeShardsHard.
    if (mode == eGameMode::STORY_MODE) return shards.*step.story;
    if (mode == eGameMode::PVE_EVENT || mode == eGameMode::CAMPAIGN_EVENT) return shards.*step.event;
    // Versus fights end up here and get 0 unless `IsOfAlliance` accepts their mode, although
    // `GetGachaType` names a case for them.
    return IsOfAlliance(mode) ? shards.*step.alliance : 0;
}

void GachaItemOption::Describe(Fields& f)
{
    MEMBERS(f, m_eGachaItemOptionType, m_ItemCategory, m_eGachaItemPoolType, m_probablity, m_priority, m_value,
            m_probabilityShown, m_GachaItem);
}
// Pools, shared keys and filters aren't store items, so they list only their own members.
void GachaPool::Describe(Fields& f) { MEMBERS(f, m_eGachaPoolType, m_ePoolItemCategoryType, m_GachaItem); }
void GachaSharedKeys::Describe(Fields& f)
{
    MEMBERS(f, m_eGachaSharedKeysType, CompatibleGachas, m_PathShardBase, m_PathShardOverlay1, m_PathShardOverlay2,
            m_ColorBase, m_ColorOverlay, m_ConvertAllToPremium, m_ConvertPremiumValue);
}
void GachaFilter::Describe(Fields& f) { MEMBERS(f, FilterText, m_GachaTypeList); }
/// `m_eGachaContentType` is read but not used: every case prefers outfits that the player doesn't have yet.
void Gacha::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_GachaOption, m_eGachaCollectionType, m_eGachaCategory, m_eGachaTab, m_MaxShardLimit, m_IsShardGacha,
            m_UsesOnlySharedKeys, m_UsesSharedKeyType, m_TimeInSecond, m_UnlockAtSpecificTime,
            m_EpochTimeToUnlockLootCaseAt, m_UpgradesLeft, HideInMenu, AvoidDuplicates, PityTimer, HideRates, HideItems,
            m_OpenEpocTime, m_ShowTicker, m_ConvertToPremium, m_ConvertPremiumValue, m_ConvertAllToPremium,
            AvailableForReRoll, m_DisplayOrder, m_ChoiceCase, m_Picker, m_OptionCount, m_ConvertToSharedKeys,
            m_ConvertToSharedKeyType, m_ConvertSharedKeyValue);
    // These members are mostly the paths and colours of the case and its shards; the call above
    // covers how it is opened, shown and converted.
    MEMBERS(f, m_Path2DBase, m_Path2DOverlay1, m_Path2DOverlay2, m_Path3D, m_ColorBase, m_ColorOverlay, m_Color3D,
            m_Color3DOverlay, m_PathShardBase, m_PathShardOverlay1, m_PathShardOverlay2, m_eGachaContentType);
}
