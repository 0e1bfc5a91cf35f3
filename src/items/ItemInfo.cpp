#include "items/ItemInfo.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "items/RewardItem.h"

static constexpr const char* _rwSep = "14;";

ItemInfo::ItemInfo(eItemCategory item, int subtype1, int subtype2, int value, int tier)
    : Item(item), Subtype1(subtype1), Subtype2(subtype2), Value(value), Quantity(1), Tier(tier)
{}

ItemInfo::ItemInfo(const RewardItem& reward)
    : Item(reward.m_ItemCategory), Subtype1(reward.m_subType1), Subtype2(reward.m_subType2), Quantity(reward.m_quantity)
{}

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

std::string ItemInfo::Pack() const { return PackedText::Write(_rwSep, *this) + _rwSep; }

bool ItemInfo::Load(const std::string& text)
{
    if (text.empty()) return true;
    PackedText fields(text, _rwSep);
    Pack(fields);
    return fields.Count() >= 6;
}
