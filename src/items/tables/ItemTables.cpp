#include "items/tables/ItemTables.h"

#include "core/data/LiteFile.h"
#include "core/helpers/WeightedDraw.h"
#include "engine/scene/Wait.h"

ItemTables& ItemTables::Current()
{
    static ItemTables& tables = *new ItemTables;
    if (!tables.m_isLoaded) tables.InitializeNow();
    return tables;
}

// --- Reading

/// Reads a table of items, and adds the ItemRules of each to m_rules. If an item is listed twice, its first record
/// counts.
template <class Table> void ItemTables::LoadStacked(Table& table)
{
    table.Load();
    for (const auto& record : table) {
        ItemRules rules = record.Rules();
        m_rules.try_emplace(rules.id, rules);
    }
}

void ItemTables::LoadRules()
{
    m_rules.clear();
    LoadStacked(m_LevelUpmaterialCollection);
    LoadStacked(m_RankUpCollection);
    LoadStacked(m_OverDriveMatCollection);
    LoadStacked(m_SmashingSkillMatCollection);
    LoadStacked(m_StyleSkillMaterialCollection);
    LoadStacked(m_StealSkillMaterialCollection);
    LoadStacked(m_MgrContractMaterialCollection);
    LoadStacked(m_MgrRankUpCardCollection);
    LoadStacked(m_CharOutfits);
    m_outfitLimit.Load();
    for (auto& [id, rules] : m_rules)
        if (id.category == eItemCategory::CHAR_OUTFIT) rules.most = m_outfitLimit->m_InventoryMaxCount;
    LoadStacked(m_HealthKitCollection);
    LoadStacked(m_AllianceHealthKitCollection);
    LoadStacked(m_EnergyRefillsCollection);
    LoadStacked(m_AutoWinTicketCollection);
    LoadStacked(m_VH_TokenCollection);
    LoadStacked(m_AlliancePointMultiplierCollection);
    LoadStacked(m_BoostCollection);
    LoadStacked(m_VsBoostCollection);
}

void ItemTables::InitializeNow()
{
    // Set before loading, so that a record which needs another table while it is read finds it empty, and doesn't start
    // to load again.
    m_isLoaded = true;
    LoadRules();
    auto load = [](auto&... tables) { (tables.Load(), ...); };
    // At rest: vip_system.txt, a table of VIP levels by the money spent. It isn't read any more, since VIP points have
    // replaced it.
    load(m_TitleCollection, m_ProfileIconCollection, m_BadgeDataCollection, m_SponsorRwds, m_BundleCollection,
         m_BasketCollection, m_SeasonPassCollection, m_subscriptionKravixPassCollection,
         m_subscriptionVipPassCollection, m_VipPerksDataCollection, m_VipPointsStages, m_vipCalendar);
    load(m_GachaPoolCollection, m_GachaCollection, m_GachaSharedKeysCollection, m_GachaFilterCollection);
    load(m_StoryRewards, m_PvEEventRewards, m_AllianceEventRewards, m_PvP1v1Rewards, m_PvPTagRewards,
         m_PvPRivalsRewards, m_XpLevelUp_RewardData, m_TutorialSkipRewardData, m_OverDriveRwdData, m_rewardBoxData,
         m_rewardBoxDataInstant, m_RewardPoolCollection, m_HomeScreenAdsRewards);
}

Routine ItemTables::Initialize()
{
    InitializeNow();
    if (LiteFile::IsOff("DISABLE_GACHA_LITE")) co_return;
    LiteFile lite("Gacha/GachaCollectionLite.txt");
    if (!lite.HasArrived()) co_await Until([&lite] { return lite.HasArrived(); });
    m_GachaCollection.Merge(lite.Text(), &Gacha::m_eGachaCollectionType);
}

// --- Looking up

const ItemRules* ItemTables::Rules(const ItemId& id) const
{
    auto rules = m_rules.find(id);
    return rules == m_rules.end() ? nullptr : &rules->second;
}

const Gacha* ItemTables::GetGacha(GachaType type) const
{
    return m_GachaCollection.Find(&Gacha::m_eGachaCollectionType, type);
}
const GachaPool* ItemTables::GetPool(eGachaItemPoolType type) const
{
    return m_GachaPoolCollection.Find(&GachaPool::m_eGachaPoolType, type);
}
const GachaSharedKeys* ItemTables::GetSharedKeys(eGachaSharedKeysType kind) const
{
    return m_GachaSharedKeysCollection.Find(&GachaSharedKeys::m_eGachaSharedKeysType, kind);
}

// --- Rewards

const XPLevelRewardData* ItemTables::ForLevel(const DataTable<XPLevelRewardData>& table, int playerLevel)
{
    for (const XPLevelRewardData& one : table)
        if (one.m_startXPLevel <= playerLevel && playerLevel <= one.m_endXPLevel) return &one;
    return table.IsInitialized() ? &table.All().front() : nullptr;
}

/// Returns the rewards for reaching the level. Levels beyond the table give the rewards of its last row.
std::vector<RewardItem> ItemTables::GetXpLevelUpRewards(int level) const
{
    const std::vector<XpLevelUpRewardGroup>& groups = m_XpLevelUp_RewardData.All();
    if (groups.empty()) return {};
    auto found = std::ranges::find_if(
        groups, [&](const XpLevelUpRewardGroup& it) { return it.m_minLevel <= level && level <= it.m_maxLevel; });
    return (found == groups.end() ? groups.back() : *found).m_RewardList.GetAlwaysGiven(level);
}

/// Returns the contents of a box. No reward is given twice; if the table has too few, the box contains fewer.
std::vector<RewardItem> ItemTables::GetRewardOfTier(const DataTable<RewardBox>& boxes, int tier, int quantity)
{
    std::vector<RewardItem> given, byChance;
    for (const RewardBox& box : boxes) {
        if (box.m_rewardTier != tier) continue;
        float chance = box.m_reward.m_probability;
        if (chance == 1.0f) given.push_back(box.m_reward);
        if (chance > 0.0f && chance < 1.0f) byChance.push_back(box.m_reward);
    }
    while (static_cast<int>(given.size()) < quantity && !byChance.empty()) {
        auto drawn = DrawByWeight(byChance, [](const RewardItem& item) { return item.m_probability; });
        RewardItem item(drawn->m_ItemCategory, drawn->m_subType1, drawn->m_subType2, drawn->m_quantity);
        std::erase_if(byChance, [&](const RewardItem& other) { return other.IsSame(item); });
        given.push_back(std::move(item));
    }
    return given;
}

std::vector<RewardItem> ItemTables::FetchAdsRewards() const
{
    std::vector<RewardItem> rewards;
    for (const HomeAdsRewardPool& pool : m_HomeScreenAdsRewards) {
        bool pays = pool.probability >= Random::Range(1, 101);
        auto drawn = DrawByWeight(pool.m_RewardItemList, [](const RewardItem& item) { return item.m_probability; });
        if (!pays || drawn == pool.m_RewardItemList.end()) continue;
        rewards.push_back(*drawn);
        rewards.back().m_probability = 1.0f; // the reward was drawn already, so the player certainly gets it
    }
    return rewards;
}
