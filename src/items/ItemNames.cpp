#include "items/ItemNames.h"

#include "core/helpers/Utility.h"
#include "engine/base/Rounding.h"
#include "items/GachaItem.h"
#include "items/ItemInfo.h"
#include "items/ItemKind.h"
#include "items/RewardItem.h"

#include <limits>

namespace {

/// The parts of an item's name, in lower case. Parts that the category doesn't have are empty.
struct ItemName
{
    std::string category, subtype1, subtype2;
    bool IsValid() const { return !subtype1.empty(); }
    std::string Key() const { return category + "." + subtype1 + (subtype2.empty() ? "" : "." + subtype2); }
};

ItemName NameOf(const ItemInfo& item)
{
    const auto [first, second, isInKeys] = ItemKind::Of(item.Item).subtypes;
    if (!first || !isInKeys) return {};
    auto lower = [](const EnumTable& names, int value) { return Text::ToLower(NameIn(names, value)); };
    return {Text::ToLower(EnumText(item.Item)), lower(first(), item.Subtype1),
            second ? lower(second(), item.Subtype2) : ""};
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

/// Returns the name that the price catalogue has for the item; empty for currencies, which have no price there.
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
    const ItemKind::Subtypes& subtypes = ItemKind::Of(category).subtypes;
    const auto names = which == 2 ? subtypes.second : subtypes.first;
    return names ? &names() : nullptr;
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
