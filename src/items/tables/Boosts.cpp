/*
 * Works out what the data of a boost means: its tier and list position, which come from a table
 * indexed by id, the fighters whom it helps, and the running boosts that it replaces. `Rules`
 * passes the tier on as part of the item's rules, together with id, limit, price and kind. Versus
 * boosts have no table; their tier is computed from the id.
 */
#include "items/tables/Boosts.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"

#include <array>

// At rest: boosts that work for a whole alliance (`eItemCategory::ALLIANCE_BOOSTS`); nothing gives any.

namespace {

struct Place
{
    int order, tier;
};
/// For each boost, from SUPER_BOOST_BRAWLER_1 on: its position in lists, and its tier.
constexpr std::array<Place, 23> places{{{9, 3}, {10, 3}, {11, 3}, {12, 3}, {13, 3}, {14, 3}, {3, 1}, {2, 1},
                                        {1, 1}, {4, 1},  {7, 2},  {6, 2},  {5, 2},  {8, 2},  {1, 1}, {2, 1},
                                        {3, 1}, {4, 1},  {5, 1},  {6, 1},  {7, 1},  {8, 0},  {9, 0}}};

Place PlaceOf(eBoostID id)
{
    // for NONE, the index is larger than the table, so the boost comes last in lists and has tier 0
    auto index = static_cast<size_t>(id) - 1;
    // Ids past the table get the same fallback. Id 7, for example, reads places[6], so it has
    // order 3 and tier 1; id 24 is the first one beyond the end.
    return index < places.size() ? places[index] : Place{99, 0};
}

}

int BoostBase::GetBoostTier(eBoostID id) { return PlaceOf(id).tier; }
// Positions are unique only within the first 14 boosts and within the last 9; across these two
// groups, the numbers 1 to 9 occur twice.
int BoostBase::GetBoostOrder(eBoostID id) { return PlaceOf(id).order; }
bool BoostBase::GetBoostClassType(eBoostID id)
{
    // Both ends are included, so a class boost is only recognised if its number lies between these
    // two.
    return eBoostID::SUPER_BOOST_BRAWLER_1 <= id && id <= eBoostID::SUPER_BOOST_SHOWMAN_1;
}

std::vector<eBoostType> BoostBase::GetBoostTypesOverridden(eBoostType type)
{
    using enum eBoostType;
    // Health and damage boosts don't end each other, so both can run at once, but either of them
    // ends a SUPER_BOOST.
    if (type == HP_BOOST || type == ATK_BOOST) return {type, SUPER_BOOST};
    if (type == SUPER_BOOST) return {HP_BOOST, ATK_BOOST, SUPER_BOOST};
    if (type == XP_BOOST || type == CASH_MULTIPLIER_BOOST) return {type};
    return {};
}

bool BoostBase::IsFor(eCharacterColors color, eRarity rarity, const std::string& characterKey) const
{
    // All three limits must fit, and each has a value that lets everyone through: with
    // TRANSPERENT, STAR_4 and "NONE", the boost helps STAR_4 fighters of whatever class.
    bool fitsClass = m_eEffectiveCharColor == eCharacterColors::TRANSPERENT || m_eEffectiveCharColor == color;
    bool fitsRarity = m_eEffectiveCharRarity == eRarity::NONE || m_eEffectiveCharRarity == eRarity::MAX ||
                      m_eEffectiveCharRarity == rarity;
    bool fitsCharacter = Text::Trim(m_strEffectiveCharKey) == "NONE" || m_strEffectiveCharKey == characterKey;
    return fitsClass && fitsRarity && fitsCharacter;
}

ItemRules BoostBase::Rules() const
{
    return {.id = {m_ItemCategory, static_cast<int>(m_eBoostID)},
            .most = m_InventoryMaxCount,
            .tier = GetBoostTier(m_eBoostID),
            .sellingCost = m_SellingCost,
            .kind = static_cast<int>(m_eBoostType)};
}
void BoostBase::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eBoostID, m_eBoostType, m_Param1, m_ActiveDuration, m_eEffectiveCharColor, m_eEffectiveCharRarity,
            m_strEffectiveCharKey, m_InventoryMaxCount);
}

int VersusBoostBase::GetBoostTier(eVSBoostID id)
{
    bool isBoost = id > eVSBoostID::NONE && id < eVSBoostID::MAX;
    // Three boosts in a row share a tier: 1 to 3 give 1, 4 gives (4 + 2) / 3 = 2, and 9 gives 3.
    // Without the range check, MAX would get tier 4.
    return isBoost ? (static_cast<int>(id) + 2) / 3 : 0;
}
ItemRules VersusBoostBase::Rules() const
{
    return {.id = {m_ItemCategory, static_cast<int>(m_eVSBoostID)},
            .most = m_InventoryMaxCount,
            .tier = GetBoostTier(m_eVSBoostID),
            .sellingCost = m_SellingCost,
            .kind = m_eVSBoostType};
}
void VersusBoostBase::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eVSBoostID, m_eVSBoostType, m_Param1, m_ActiveDuration, m_InventoryMaxCount);
}
