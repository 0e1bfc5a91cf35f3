#include "items/ItemInfo.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "items/GachaItem.h"
#include "items/ItemKind.h"
#include "items/RewardItem.h"
#include "items/tables/ItemTables.h"

#include <tuple>

static constexpr const char* itemEnd = "14;";

ItemInfo::ItemInfo(eItemCategory item, int subtype1, int subtype2, int value, int tier)
    : Item(item), Subtype1(subtype1), Subtype2(subtype2), Value(value), Quantity(1), Tier(tier)
{}

/// Returns the item with the values that the tables have for it.
ItemInfo ItemInfo::Of(eItemCategory category, int subtype1, int subtype2, int quantity)
{
    using enum eItemCategory;
    bool isKit = category == HEAL_REVIVE_KIT || category == ALLIANCE_HEAL_REVIVE_KIT;
    if (category == ENERGY_REFILLS && (subtype2 < 0 || subtype2 > 2)) subtype2 = 0;
    ItemInfo info(category, subtype1, subtype2, 0, 0);
    info.Quantity = quantity;
    bool hasOneSubtype = isKit || category == MGR_CONTRACT_MATERIAL;
    if (const ItemRules* rules = ItemTables::Current().Rules({category, subtype1, hasOneSubtype ? -1 : subtype2})) {
        info.Value = rules->worth;
        if (isKit) info.Subtype2 = rules->kind;
    }
    if (category == TITLE) info.Value = subtype1;
    if (category == VH_TOKEN) info.Value = quantity;
    return info;
}

static ItemInfo Given(eItemCategory category, int subtype1, int subtype2, int quantity)
{
    ItemInfo info = ItemInfo::Of(category, subtype1, subtype2, quantity);
    if (!ItemKind::Of(category).isAmount && category != eItemCategory::BADGE) return info;
    if (category != eItemCategory::ICONIC_POINT) info.Subtype2 = -1;
    info.Value = category == eItemCategory::BADGE ? 1 : quantity;
    info.Quantity = 1;
    return info;
}

ItemInfo::ItemInfo(const RewardItem& reward)
    : ItemInfo(Given(reward.m_ItemCategory, reward.m_subType1, reward.m_subType2, reward.m_quantity))
{
    override_id = reward.m_override_id;
}

ItemInfo::ItemInfo(const GachaItem& item)
    : ItemInfo(Given(item.m_ItemCategory, item.m_subType1, item.m_subType2, item.m_quantity))
{
    Recursive = item.isRecursive;
}

bool ItemInfo::Merge(const ItemInfo& other)
{
    if (Item != other.Item || Subtype1 != other.Subtype1 || Subtype2 != other.Subtype2) return false;
    const int count = std::max(Quantity, 1), more = std::max(other.Quantity, 1);
    const bool isAmount = ItemKind::Of(Item).isAmount;
    if (isAmount) {
        const std::vector<int> added = other.Parts.empty() ? std::vector{other.Value * more} : other.Parts;
        if (Parts.empty()) Parts = {Value * count};
        Parts.insert(Parts.end(), added.begin(), added.end());
        Value = Value * count + other.Value * more;
    }
    Quantity = isAmount ? 1 : count + more;
    return true;
}

void ItemInfo::AddTo(std::vector<ItemInfo>& items) const
{
    if (std::ranges::none_of(items, [this](ItemInfo& known) { return known.Merge(*this); })) items.push_back(*this);
}

int ItemInfo::Compare(const ItemInfo& a, const ItemInfo& b)
{
    auto order = [](auto first, auto second) { return first < second ? -1 : first > second ? 1 : 0; };
    if (a.Item != b.Item) return order(ItemBase::GetItemOrder(a.Item), ItemBase::GetItemOrder(b.Item));
    if (a.Item == eItemCategory::CHARACTERS) return order(b.Subtype2, a.Subtype2);
    if (a.Item == eItemCategory::GACHA) {
        auto place = [](const ItemInfo& info) {
            const Gacha* gacha = ItemTables::Current().GetGacha(static_cast<GachaType>(info.Subtype1));
            return gacha ? gacha->m_DisplayOrder : 0;
        };
        return order(place(a), place(b));
    }
    auto rank = [](const ItemInfo& info) {
        return std::tuple(info.Subtype1, info.Subtype2,
                          info.Item == eItemCategory::CURRENCY ? info.Value : info.Quantity);
    };
    return order(rank(b), rank(a));
}

bool ItemInfo::operator==(const ItemInfo& other) const
{
    bool isAmount = Item == eItemCategory::CURRENCY || Item == eItemCategory::XP || Item == eItemCategory::VIP_POINTS;
    return Item == other.Item && Subtype1 == other.Subtype1 && Subtype2 == other.Subtype2 &&
           (isAmount || Value == other.Value);
}

std::string ItemInfo::ToString() const
{
    return Text::Format("Item: {0}, {1}, {2}, {3}, x{4}", Item, Subtype1, Subtype2, Value, Quantity);
}

void ItemInfo::Pack(PackedText& f)
{
    f(Item, eItemCategory::NONE);
    for (int* number : {&Subtype1, &Subtype2, &Quantity, &Value, &Tier}) f(*number, 0);
}

std::string ItemInfo::Pack() const { return PackedText::Write(itemEnd, *this) + itemEnd; }

bool ItemInfo::Load(const std::string& text)
{
    if (text.empty()) return true;
    PackedText fields(text, itemEnd);
    Pack(fields);
    return fields.Count() >= 6;
}
