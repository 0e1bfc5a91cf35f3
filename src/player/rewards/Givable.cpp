/*
 * Decides whether an item can be given by looking it up in the table that belongs to its category.
 * IsGivable handles single items and passes bundles to IsWhole, which calls IsGivable again for
 * the parts.
 */
#include "player/rewards/Givable.h"

#include "items/tables/ItemTables.h"
#include "player/inventory/StackKind.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

/// Whether all parts of the bundle exist. A server's tables may be newer than this game; incomplete bundles aren't
/// given.
static bool IsWhole(const BundlePack* bundle)
{
    // Bundles inside a bundle are accepted without a look at their parts. This keeps the two
    // functions from calling each other endlessly if a bundle contains itself. A bundle without
    // parts counts as whole.
    return bundle && std::ranges::all_of(bundle->m_BundleItems, [](const GachaItem& part) {
               return part.m_ItemCategory == eItemCategory::ITEM_BUNDLE ||
                      IsGivable({part.m_ItemCategory, part.m_subType1, part.m_subType2});
           });
}

bool IsGivable(const ItemId& item)
{
    using enum eItemCategory;
    const ItemTables& tables = ItemTables::Current();
    // Finds a record by the item's first subtype, which is converted to the type of the field that
    // is compared, so one function serves tables with different enums.
    const auto has = [&item]<class Record, class Value>(const DataTable<Record>& table, Value Record::* number) {
        return table.Find(number, static_cast<Value>(item.subtype1)) != nullptr;
    };
    switch (item.category) {
    case CHARACTERS:
        // A character needs both subtypes, as each rarity is a record of its own.
        return Warehouse::Current().m_CharMasterCollection.GetCharacter(static_cast<eCharacterNames>(item.subtype1),
                                                                        static_cast<eRarity>(item.subtype2));
    case GACHA:
    case GACHA_SHARDS:
        return tables.GetGacha(static_cast<GachaType>(item.subtype1));
    case GACHA_SHARED_KEYS:
        return tables.GetSharedKeys(static_cast<eGachaSharedKeysType>(item.subtype1));
    case ITEM_BUNDLE:
        return IsWhole(tables.m_BundleCollection.Find(&BundlePack::m_eBundleCollectionType,
                                                      static_cast<eBundleCollectionType>(item.subtype1)));
    case TITLE:
        return has(tables.m_TitleCollection, &Title::m_eTitle);
    case PROFILE_ICONS:
        return has(tables.m_ProfileIconCollection, &ProfileIcon::m_eProfileIcon);
    case SEASON_PASS:
        return has(tables.m_SeasonPassCollection, &SeasonPass::m_eSeasonPassCollectionType);
    case REWARD_BOX:
        return has(tables.m_rewardBoxData, &RewardBox::m_rewardTier);
    case INSTANT_REWARD_BOX:
        return has(tables.m_rewardBoxDataInstant, &RewardBox::m_rewardTier);
    case NONE:
    case MAX:
        return false;
    case BADGE:
    case FREE_AGENT:
    case GACHA_REROLL:
        return true; // these items always exist, although the tables for stacks don't contain them
    default:
        // Categories without a kind of stack have no table to ask here and count as givable. The
        // others need rules for the item, looked up after StackKind has normalized it.
        return !StackKind::Of(item.category) || tables.Rules(StackKind::Normalized(item));
    }
}
