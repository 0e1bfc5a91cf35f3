#include "items/ItemNames.h"

#include "core/helpers/Utility.h"
#include "engine/base/Rounding.h"
#include "items/GachaItem.h"
#include "items/ItemInfo.h"
#include "items/RewardItem.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eAllianceHealKitType.h"
#include "items/kinds/eBasketCollectionType.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eBundleCollectionType.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eEnergyMode.h"
#include "items/kinds/eEnergyRefillsTypes.h"
#include "items/kinds/eGachaSharedKeysType.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eMgrRankUpTier.h"
#include "items/kinds/ePasses.h"
#include "items/kinds/eProfileIcon.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"
#include "items/kinds/eTierType.h"
#include "items/kinds/eTitle.h"
#include "items/kinds/eVSBoostID.h"

#include <algorithm>
#include <iterator>
#include <limits>

namespace {

/// The parts of an item's name, in lower case. Parts that the category doesn't have are empty.
struct ItemName
{
    std::string category, subtype1, subtype2;
    bool IsValid() const { return !subtype1.empty(); }
    std::string Key() const { return category + "." + subtype1 + (subtype2.empty() ? "" : "." + subtype2); }
};

template <class E> const EnumTable& Names() { return NamesOf(E{}); }

/// The enumerations that the subtypes of a category use.
struct Subtypes
{
    eItemCategory category;
    const EnumTable& (*first)();
    const EnumTable& (*second)() = nullptr;
    bool isInKeys = true; // whether the price catalogue's keys contain it
};
constexpr Subtypes subtypes[] = {
    {eItemCategory::CHARACTERS, Names<eCharacterNames>, Names<eRarity>},
    {eItemCategory::CHAR_LEVELUP_MATERIAL, Names<eTierType>, Names<eCharacterColors>},
    {eItemCategory::CHAR_RANKUP_MATERIAL, Names<eTierType>, Names<eRankUpMaterialTypes>},
    {eItemCategory::CURRENCY, Names<eCurrency>},
    {eItemCategory::HEAL_REVIVE_KIT, Names<eHealKitType>},
    {eItemCategory::BOOSTS, Names<eBoostID>},
    {eItemCategory::GACHA, Names<GachaType>},
    {eItemCategory::GACHA_SHARDS, Names<GachaType>},
    {eItemCategory::ENERGY_REFILLS, Names<eEnergyRefillsTypes>, Names<eEnergyMode>},
    {eItemCategory::ITEM_BUNDLE, Names<eBundleCollectionType>},
    {eItemCategory::OVERDRIVE_MATERIAL, Names<eRarity>, Names<eCharacterColors>},
    {eItemCategory::SKILL_MATERIAL_SMASH, Names<eRarity>, Names<eCharacterColors>},
    {eItemCategory::SKILL_MATERIAL_STYLE, Names<eRarity>, Names<eCharacterColors>},
    {eItemCategory::SKILL_MATERIAL_STEAL, Names<eRarity>, Names<eCharacterColors>},
    {eItemCategory::ALLIANCE_HEAL_REVIVE_KIT, Names<eAllianceHealKitType>},
    {eItemCategory::AUTO_WIN_TICKET, Names<eDifficulty>},
    {eItemCategory::CHAR_OUTFIT, Names<eCharOutFitIDs>},
    {eItemCategory::VERSUS_BOOST, Names<eVSBoostID>},
    {eItemCategory::TEAM_MANAGER, Names<eTeamManagerName>},
    {eItemCategory::MGR_CONTRACT_MATERIAL, Names<eMgrContractMatTier>},
    {eItemCategory::MGR_RANKUP_CARDS, Names<eMgrRankUpTier>},
    {eItemCategory::TITLE, Names<eTitle>},
    {eItemCategory::PROFILE_ICONS, Names<eProfileIcon>},
    {eItemCategory::BASKET, Names<eBasketCollectionType>},
    {eItemCategory::GACHA_SHARED_KEYS, Names<eGachaSharedKeysType>, nullptr, false},
    {eItemCategory::SEASON_PASS, Names<eSeasonPassType>, nullptr, false},
    {eItemCategory::GACHA_REROLL, Names<eSeasonPassType>, nullptr, false},
    {eItemCategory::SUBSCRIPTION_KRAVIX_PASS, Names<eSubscriptionKravixPassType>, nullptr, false},
    {eItemCategory::SUBSCRIPTION_VIP_PASS, Names<eSubscriptionVipPassType>, nullptr, false},
};

const Subtypes* SubtypesOf(eItemCategory category)
{
    const auto* known = std::ranges::find(subtypes, category, &Subtypes::category);
    return known == std::end(subtypes) ? nullptr : known;
}

ItemName NameOf(const ItemInfo& item)
{
    const Subtypes* known = SubtypesOf(item.Item);
    if (!known || !known->isInKeys) return {};
    auto lower = [](const EnumTable& names, int value) { return Text::ToLower(NameIn(names, value)); };
    return {Text::ToLower(EnumText(item.Item)), lower(known->first(), item.Subtype1),
            known->second ? lower(known->second(), item.Subtype2) : ""};
}

ItemInfo Item(eItemCategory category, int subtype1, int subtype2)
{
    ItemInfo item;
    item.Item = category;
    item.Subtype1 = subtype1;
    item.Subtype2 = subtype2;
    return item;
}

std::string Invalid(eItemCategory category) { return "Invalid " + EnumText(category); }

/// The name of an item that can be bought. Currencies have a name, but no price of their own.
ItemName ProductName(const ItemInfo& item) { return item.Item == eItemCategory::CURRENCY ? ItemName() : NameOf(item); }

std::string ProductId(const ItemInfo& item, const ItemName& name)
{
    return name.IsValid() ? Utility::GetBundleIdentifier() + "." + name.Key() : Invalid(item.Item);
}

template <class Item> void SubtypeStrings(const Item& item, std::string& st1, std::string& st2)
{
    ItemName name = NameOf(::Item(item.m_ItemCategory, item.m_subType1, item.m_subType2));
    st1 = name.IsValid() ? name.subtype1 : std::to_string(item.m_subType1);
    st2 = name.subtype2.empty() ? std::to_string(item.m_subType2) : name.subtype2;
}

}

std::string Utility::GetItemKey(eItemCategory eCat, int Subtype1, int Subtype2)
{
    ItemInfo item = Item(eCat, Subtype1, Subtype2);
    ItemName name = NameOf(item);
    return name.IsValid() ? name.Key() : Invalid(item.Item);
}

std::string Utility::GetProductId(eItemCategory eCat, int Subtype1, int Subtype2)
{
    ItemInfo item = Item(eCat, Subtype1, Subtype2);
    return ProductId(item, ProductName(item));
}
std::string Utility::GetProductId(const ItemInfo& info)
{
    ItemName name = ProductName(info);
    if (info.Item == eItemCategory::ENERGY_REFILLS) name.subtype2.clear();
    return ProductId(info, name);
}

void Utility::SetSubtypeStrings(const GachaItem& item, std::string& st1, std::string& st2)
{
    SubtypeStrings(item, st1, st2);
}
void Utility::SetSubtypeStrings(const RewardItem& item, std::string& st1, std::string& st2)
{
    SubtypeStrings(item, st1, st2);
}

static const EnumTable* NamesOfSubtype(eItemCategory category, int which)
{
    const Subtypes* known = SubtypesOf(category);
    if (!known || (which == 2 && !known->second)) return nullptr;
    return which == 2 ? &known->second() : &known->first();
}

std::string Utility::GetSubtypeName(eItemCategory category, int which, int value)
{
    const EnumTable* names = NamesOfSubtype(category, which);
    return names ? NameIn(*names, value) : std::string();
}

std::optional<int> Utility::GetSubtype(eItemCategory category, int which, const std::string& name)
{
    constexpr int unknown = std::numeric_limits<int>::min();
    const EnumTable* names = NamesOfSubtype(category, which);
    int value = names ? ParseEnumValue(*names, unknown, name, false) : ParseStrToInt(name, -1);
    return value == unknown ? std::nullopt : std::optional(value);
}

std::string Utility::GetZOZPurchaseType(eItemCategory eCat, int Subtype1, int Subtype2)
{
    ItemInfo item = Item(eCat, Subtype1, Subtype2);
    ItemName name = ProductName(item);
    if (!name.IsValid()) return Invalid(item.Item);
    return name.subtype2.empty() ? name.category : name.category + "." + name.subtype1;
}
std::string Utility::GetZOZPurchaseId(eItemCategory eCat, int Subtype1, int Subtype2)
{
    ItemInfo item = Item(eCat, Subtype1, Subtype2);
    ItemName name = ProductName(item);
    if (!name.IsValid()) return Invalid(item.Item);
    return name.subtype2.empty() ? name.subtype1 : name.subtype2;
}

ItemInfo Utility::GetItemInfoFromQVItem(const QV_Item& item) { return ItemInfo(RewardItem(item)); }

std::vector<RewardItem> Utility::GenerateValidRewardList(const std::vector<RewardItem>& rewards, float a_multiplier)
{
    std::vector<RewardItem> valid;
    for (const RewardItem& reward : rewards) {
        if (reward.m_probability != 1.0f) continue;
        valid.push_back(reward);
        if (a_multiplier != 1.0f)
            valid.back().m_quantity = RoundDown(static_cast<float>(reward.m_quantity) * a_multiplier);
    }
    return valid;
}
