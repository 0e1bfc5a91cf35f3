// The data of items that are used up: kits, refills, tickets and tokens.
#pragma once

#include "items/ItemId.h"
#include "items/StoreItem.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eEnergyMode.h"
#include "items/kinds/eEnergyRefillsTypes.h"
#include "items/kinds/eHealKitType.h"

#include <cstdint>
#include <vector>

enum class eHealKitValueType : int
{
    HEALTH_PERCENTAGE, // percent of a fighter's health
    HEALTH_UNITS,
    MAX
};

/// Restores the health that fighters lost in earlier fights. The kits of alliances have the same kinds and numbers.
class HealReviveKit : public StoreItem
{
public:
    explicit HealReviveKit(eItemCategory category = eItemCategory::HEAL_REVIVE_KIT) : StoreItem(category) {}

    // These functions tell whether a kit revives fighters, whether it works on the whole team, and its size, from 1 on.
    static bool GetHealKitRevive(eHealKitType kit);
    static bool GetHealKitTeam(eHealKitType kit);
    static int GetHealKitTier(eHealKitType kit);
    /// Returns the kits of all four sizes that heal a fighter, or the whole team.
    static std::vector<eHealKitType> GetHealKitTypes(bool forTeam);
    static std::vector<eHealKitType> GetReviveKitTypes(bool forTeam);

    ItemRules Rules() const;
    void Describe(Fields& f);

    eHealKitType m_eHealReviveKitType = eHealKitType::HEAL_KIT;
    eHealKitValueType m_HealReviveKitValueType = eHealKitValueType::HEALTH_PERCENTAGE;
    int m_HealValue = 0;
    int m_HealReviveKitMaxLimit = 0;
    bool m_HideInMenu = false; // whether the menu shows these items only to players who have some
};

class AllianceHealReviveKit : public HealReviveKit
{
public:
    AllianceHealReviveKit() : HealReviveKit(eItemCategory::ALLIANCE_HEAL_REVIVE_KIT) {}
    void Describe(Fields& f);
};

/// Refills some of the player's energy, or all of it.
class EnergyRefills : public StoreItem
{
public:
    EnergyRefills() : StoreItem(eItemCategory::ENERGY_REFILLS) {}
    static int GetEnergyRefillTier(eEnergyRefillsTypes type);
    ItemRules Rules() const;
    void Describe(Fields& f);

    eEnergyRefillsTypes m_eEnergyRefillsTypes{};
    eEnergyMode m_eEnergyMode = eEnergyMode::DEFAULT;
    int m_EnergyUnits = 0;
    int m_MaxUnits = 0;
};

/// Wins a fight of a certain difficulty without playing it.
class AutoWinTicket : public StoreItem
{
public:
    AutoWinTicket() : StoreItem(eItemCategory::AUTO_WIN_TICKET) {}
    ItemRules Rules() const;
    void Describe(Fields& f);

    eDifficulty m_diffType{};
    int m_maxQty = 0;
};

/// Allows one more attempt in the cage tournament.
class VH_Token : public StoreItem
{
public:
    VH_Token() : StoreItem(eItemCategory::VH_TOKEN) {}
    ItemRules Rules() const;
    void Describe(Fields& f);

    int m_maxQty = 0;
};

/// Raises the points of a whole alliance for a time.
class AlliancePointMultiplierItem : public StoreItem
{
public:
    AlliancePointMultiplierItem() : StoreItem(eItemCategory::ALLIANCE_POINT_MULTIPLIER) {}
    ItemRules Rules() const;
    void Describe(Fields& f);

    int m_eAlliancePointMultiplierItemType = 0;
    int64_t m_InventoryExpiryTimeValue = 0; // seconds that the player has to use the item, before it expires
    int64_t m_ValidActiveTimeValue = 0;     // seconds for which the item works once it is used
    int m_maxQty = 0;
};
