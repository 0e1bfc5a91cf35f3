/*
 * Creates reward items from values, from the backend's item names or from packed text, and writes
 * them back as text. Writing and loading both go through Pack(PackedText&), which fixes the stored
 * fields and their order; Describe also covers the fields that the packed text leaves out.
 */
#include "items/RewardItem.h"

#include "backend/QV_Item.h"
#include "core/data/PackedText.h"
#include "core/helpers/StringIdentifier.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "items/kinds/eCurrency.h"

// Writing and reading must use the same ending, or stored items could no longer be read.
static constexpr const char* rewardEnd = "7;";

RewardItem::RewardItem(eItemCategory category, int subType1, int subType2, int quantity, float probability)
    : ItemBase{category}, m_subType1(subType1), m_subType2(subType2), m_quantity(quantity), m_probability(probability)
{}

RewardItem::RewardItem(const QV_Item& item) : m_probability(0.0f)
{
    std::vector<std::string> parts =
        Text::Split(item.name, std::string_view(&StringIdentifier::ITEM_DONATION_DELIMETER, 1));
    // A name that doesn't have three parts leaves quantity and probability at 0, so IsAlwaysGiven
    // is false.
    if (parts.size() != 3) return;
    m_ItemCategory = Utility::ParseEnum(eItemCategory::NONE, parts[0], false);
    // A subtype that isn't a number counts as 0.
    m_subType1 = Text::ToInt(parts[1]).value_or(0);
    m_subType2 = Text::ToInt(parts[2]).value_or(0);
    m_quantity = item.quantity;
    m_probability = 1.0f;
}

bool RewardItem::IsSame(const RewardItem& other) const
{
    return m_ItemCategory == other.m_ItemCategory && m_subType1 == other.m_subType1 && m_subType2 == other.m_subType2;
}

void RewardItem::Pack(PackedText& f)
{
    f(m_ItemCategory, eItemCategory::NONE);
    for (int* number : {&m_subType1, &m_subType2, &m_quantity}) f(*number, 0);
    f(m_probability, 0.0f);
}

std::string RewardItem::Pack() const { return PackedText::Write(rewardEnd, *this) + rewardEnd; }

void RewardItem::Load(const std::string& packed)
{
    // An empty text leaves the item as it was.
    if (packed.empty()) return;
    PackedText::Read(packed, rewardEnd, *this);
    // A negative currency subtype means cash, and is replaced so that comparisons with
    // eCurrency::Cash succeed.
    if (m_ItemCategory == eItemCategory::CURRENCY && m_subType1 < 0) m_subType1 = static_cast<int>(eCurrency::Cash);
}

void RewardItem::Describe(Fields& f)
{
    MEMBERS(f, m_ItemCategory, m_subType1, m_subType2, m_quantity, m_probability, XpLevelRequired, m_Weight, m_group,
            m_override_id);
}
