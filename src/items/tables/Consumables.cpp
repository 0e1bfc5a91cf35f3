/*
 * Derives the rules of consumable items, such as limit, worth and tier, from their data, and lists
 * their members for `Fields`. For kits, whether they revive and which size they have follow from
 * the enumerator's number alone, so the order of `eHealKitType` is part of the logic. The parts of
 * each id decide which items count as different: a kit has its type, a refill its type and energy
 * mode, and a token just its category.
 */
#include "items/tables/Consumables.h"

#include "engine/base/Fields.h"

// Each kind of kit has four sizes. The enumeration lists kits that heal a fighter, that revive a fighter, that heal the
// whole team, and that revive it.
static constexpr int sizes = 4;

static bool IsKit(eHealKitType kit) { return kit > eHealKitType::NONE && kit < eHealKitType::MAX_COUNT; }
static std::vector<eHealKitType> SizesFrom(eHealKitType first)
{
    std::vector<eHealKitType> kits;
    // The four sizes must have consecutive numbers, since the others are reached by counting up
    // from the first.
    for (int i = 0; i < sizes; ++i) kits.push_back(static_cast<eHealKitType>(static_cast<int>(first) + i));
    return kits;
}

// The groups of four alternate between healing and reviving, so an odd group revives: number 5
// gives 5 / 4 = 1, while 9 gives 2 and heals. This needs the first kit to have number 0.
bool HealReviveKit::GetHealKitRevive(eHealKitType kit) { return IsKit(kit) && static_cast<int>(kit) / sizes % 2 == 1; }
bool HealReviveKit::GetHealKitTeam(eHealKitType kit)
{
    // The kits for one fighter form a single run from HEAL_KIT to REVIVE_KIT_3XL; whatever lies
    // outside it counts as a team kit.
    return kit < eHealKitType::HEAL_KIT || kit > eHealKitType::REVIVE_KIT_3XL;
}
// The remainder is the place within the group of four: number 6 gives 6 % 4 + 1 = 3. Values that
// are no kits get 0.
int HealReviveKit::GetHealKitTier(eHealKitType kit) { return IsKit(kit) ? static_cast<int>(kit) % sizes + 1 : 0; }

std::vector<eHealKitType> HealReviveKit::GetHealKitTypes(bool forTeam)
{
    return SizesFrom(forTeam ? eHealKitType::TEAM_HEAL_KIT : eHealKitType::HEAL_KIT);
}
std::vector<eHealKitType> HealReviveKit::GetReviveKitTypes(bool forTeam)
{
    return SizesFrom(forTeam ? eHealKitType::TEAM_REVIVE_KIT : eHealKitType::REVIVE_KIT);
}

ItemRules HealReviveKit::Rules() const
{
    return {.id = {m_ItemCategory, static_cast<int>(m_eHealReviveKitType)},
            .most = m_HealReviveKitMaxLimit,
            .worth = m_HealValue,
            .tier = GetHealKitTier(m_eHealReviveKitType),
            .sellingCost = m_SellingCost,
            .kind = static_cast<int>(m_HealReviveKitValueType)};
}
void HealReviveKit::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eHealReviveKitType, m_HealReviveKitValueType, m_HealValue, m_HealReviveKitMaxLimit, m_HideInMenu);
}

void AllianceHealReviveKit::Describe(Fields& f)
{
    // Skips `HealReviveKit::Describe` on purpose: the data of alliance kits names three of the
    // inherited members differently, so they are listed by hand. `Rules` is inherited and reads
    // the same members.
    StoreItem::Describe(f);
    f("m_eAllianceHealReviveKitType", m_eHealReviveKitType);
    f("m_AllianceHealReviveKitValueType", m_HealReviveKitValueType);
    f("m_HealValue", m_HealValue);
    f("m_AllianceHealReviveKitMaxLimit", m_HealReviveKitMaxLimit);
    f("m_HideInMenu", m_HideInMenu);
}

int EnergyRefills::GetEnergyRefillTier(eEnergyRefillsTypes type)
{
    if (type == eEnergyRefillsTypes::ENERGY_REFILLS_UNITS) return 1;
    return type == eEnergyRefillsTypes::ENERGY_REFILLS_MAX ? 2 : 0;
}
ItemRules EnergyRefills::Rules() const
{
    // The energy mode is part of the id, so refills of the same type for two modes are separate
    // items.
    return {.id = {m_ItemCategory, static_cast<int>(m_eEnergyRefillsTypes), static_cast<int>(m_eEnergyMode)},
            .most = m_MaxUnits,
            .worth = m_EnergyUnits,
            .tier = GetEnergyRefillTier(m_eEnergyRefillsTypes),
            .sellingCost = m_SellingCost};
}
void EnergyRefills::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eEnergyRefillsTypes, m_eEnergyMode, m_EnergyUnits, m_MaxUnits);
}

ItemRules AutoWinTicket::Rules() const
{
    // The difficulty tells tickets apart. They set no tier, so `ItemRules` keeps its default.
    return {.id = {m_ItemCategory, static_cast<int>(m_diffType)}, .most = m_maxQty, .sellingCost = m_SellingCost};
}
void AutoWinTicket::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_diffType, m_maxQty);
}

ItemRules VH_Token::Rules() const { return {.id = {m_ItemCategory}, .most = m_maxQty, .sellingCost = m_SellingCost}; }
void VH_Token::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_maxQty);
}

ItemRules AlliancePointMultiplierItem::Rules() const
{
    // The tier is explicitly -1 here, whereas tickets and tokens leave it at the default.
    return {.id = {m_ItemCategory, m_eAlliancePointMultiplierItemType},
            .most = m_maxQty,
            .tier = -1,
            .sellingCost = m_SellingCost};
}
void AlliancePointMultiplierItem::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eAlliancePointMultiplierItemType, m_InventoryExpiryTimeValue, m_ValidActiveTimeValue, m_maxQty);
}
