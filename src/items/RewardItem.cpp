#include "items/RewardItem.h"

#include "core/helpers/StringIdentifier.h"
#include "core/helpers/Utility.h"
#include "items/QV_Item.h"

RewardItem::RewardItem(eItemCategory category, int subType1, int subType2, int quantity, float probability)
    : ItemBase{category}, m_subType1(subType1), m_subType2(subType2), m_quantity(quantity), m_probability(probability)
{}

RewardItem::RewardItem(const QV_Item& item) : m_probability(0.0f)
{
    std::vector<std::string> parts =
        Text::Split(item.name, std::string_view(&StringIdentifier::ITEM_DONATION_DELIMETER, 1));
    if (parts.size() != 3) return;
    m_ItemCategory = Utility::ParseEnum(eItemCategory::NONE, parts[0], false);
    m_subType1 = Utility::ParseStrToInt(parts[1], 0);
    m_subType2 = Utility::ParseStrToInt(parts[2], 0);
    m_quantity = item.quantity;
    m_probability = 1.0f;
}
