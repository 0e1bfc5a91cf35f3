// The data of boosts: for a time, they raise a fighter's health or damage, or what the player earns.
#pragma once

#include "items/ItemId.h"
#include "items/StoreItem.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eVSBoostID.h"

#include <string>
#include <vector>

/// Only one boost of each kind can run at a time. SUPER_BOOST raises both health and damage.
enum class eBoostType : int
{
    NONE = -1,
    HP_BOOST,
    ATK_BOOST,
    SUPER_BOOST,
    XP_BOOST,
    CASH_MULTIPLIER_BOOST,
    MAX
};

class BoostBase : public StoreItem
{
public:
    BoostBase() : StoreItem(eItemCategory::BOOSTS) {}

    static int GetBoostTier(eBoostID id);
    static int GetBoostOrder(eBoostID id); // Returns the boost's position in lists; the lowest number comes first.
    /// Whether the boost only helps the class after which it is named.
    static bool GetBoostClassType(eBoostID id);
    /// The kinds of running boosts that end when a boost of this kind starts.
    static std::vector<eBoostType> GetBoostTypesOverridden(eBoostType type);

    float Factor() const { return 1.0f + m_Param1 / 100.0f; }
    bool IsFor(eCharacterColors color, eRarity rarity, const std::string& characterKey) const;
    ItemRules Rules() const;
    void Describe(Fields& f);

    eBoostID m_eBoostID = eBoostID::NONE;
    eBoostType m_eBoostType = eBoostType::NONE;
    float m_Param1 = 0.0f;         // how much the boost adds, in percent
    float m_ActiveDuration = 0.0f; // how long the boost works, in seconds
    // class of the fighters whom the boost helps; TRANSPERENT: any
    eCharacterColors m_eEffectiveCharColor = eCharacterColors::TRANSPERENT;
    // stars of the fighters whom the boost helps; NONE and MAX: any
    eRarity m_eEffectiveCharRarity = eRarity::NONE;
    /// The only wrestler whom the boost helps; "NONE": any.
    std::string m_strEffectiveCharKey = "NONE";
    int m_InventoryMaxCount = 0;
};

/// Raises the points of versus fights.
class VersusBoostBase : public StoreItem
{
public:
    VersusBoostBase() : StoreItem(eItemCategory::VERSUS_BOOST) {}
    static int GetBoostTier(eVSBoostID id);
    float Factor() const { return 1.0f + m_Param1 / 100.0f; }
    ItemRules Rules() const;
    void Describe(Fields& f);

    eVSBoostID m_eVSBoostID = eVSBoostID::NONE;
    int m_eVSBoostType = 0;
    float m_Param1 = 0.0f;
    float m_ActiveDuration = 0.0f;
    int m_InventoryMaxCount = 0;
};
