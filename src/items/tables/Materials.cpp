/*
 * Turns records of materials, cards and outfits into ItemRules, the common form in which
 * ItemTables keeps limits, worth and tier, and names the fields that are read from the data files.
 * Each Rules method chooses which two fields identify an item within its category, and passes them
 * to RulesOf. Records that agree in both count as the same item.
 */
#include "items/tables/Materials.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"

#include <algorithm>

// A template, so that subtypes can be values of different enums or the plain -1 of items without a
// second subtype.
template <class First, class Second>
static ItemRules RulesOf(const StoreItem& item, First subtype1, Second subtype2, int most, int worth, int tier)
{
    return {.id = {item.m_ItemCategory, static_cast<int>(subtype1), static_cast<int>(subtype2)},
            .most = most,
            .worth = worth,
            .tier = tier,
            .sellingCost = item.m_SellingCost};
}

/// Returns the rules for the material. Materials of one class can only train fighters of that class.
ItemRules LevelUpMaterial::Rules() const
{
    // The class bonus replaces m_xp and isn't added to it, as in GetXP.
    const int worth = m_color == eCharacterColors::TRANSPERENT ? m_xp : m_classBonusXp;
    return RulesOf(*this, m_tier, m_color, m_maxQty, worth, static_cast<int>(m_tier));
}
void LevelUpMaterial::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_tier, m_color, m_xp, m_classBonusXp, m_maxQty);
}

ItemRules RankUpMaterial::Rules() const
{
    return RulesOf(*this, m_tier, m_MatType, m_maxQty, 0, static_cast<int>(m_tier));
}
void RankUpMaterial::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_MatType, m_tier, m_maxQty);
}

/// Returns the rules for the material. Its tier decides where it stands in lists. Heroes are a rarity of their own:
/// materials for them have the same tier as those for wrestlers with four stars.
ItemRules RarityMaterial::Rules() const
{
    // The rarity just below HERO shares its tier: if their values were 3 and 4, both would get 4.
    int tier = static_cast<int>(m_eRarity) + (m_eRarity < eRarity::HERO ? 1 : 0);
    return RulesOf(*this, m_eRarity, m_eWrestlerCat, m_maxQty, 0, tier);
}
void RarityMaterial::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eRarity, m_eWrestlerCat, m_maxQty);
}

void OverDriveMaterial::Describe(Fields& f)
{
    // Describes the StoreItem fields too, so they aren't listed again here.
    RarityMaterial::Describe(f);
    MEMBERS(f, m_iOverDriveLevels);
}

ItemRules MgrContractMaterial::Rules() const
{
    return RulesOf(*this, m_eMgrContractMatTier, -1, m_maxQty, m_xp, static_cast<int>(m_eMgrContractMatTier) + 1);
}
void MgrContractMaterial::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eMgrContractMatTier, m_xp, m_maxQty);
}

int MgrRankUpCard::GetMgrRankUpMaterialRankType(eMgrRankUpTier card)
{
    constexpr int grades = 4;
    bool isCard = card > eMgrRankUpTier::NONE && card < eMgrRankUpTier::MAX;
    // Relies on the enum listing cards in runs of four grades: 4 gives 1, 7 gives 4, and 8 gives 1
    // again.
    return isCard ? static_cast<int>(card) % grades + 1 : 0;
}
ItemRules MgrRankUpCard::Rules() const
{
    return RulesOf(*this, m_eMgrRankUpTier, -1, m_maxQty, 0, GetMgrRankUpMaterialRankType(m_eMgrRankUpTier));
}
void MgrRankUpCard::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eMgrRankUpTier, IsForFemale, m_maxQty);
}

bool CharOutfit::IsFor(eCharacterNames name, eRarity rarity) const
{
    auto isAnyOrSame = [&](eRarity one) { return one == rarity || one == eRarity::NONE || one == eRarity::MAX; };
    // An outfit with an empty list of rarities fits nobody.
    return Contains(m_lstCharName, name) && std::ranges::any_of(m_lstCharRarity, isAnyOrSame);
}
ItemRules CharOutfit::Rules() const
{
    // This is only the default limit. ItemTables::LoadRules replaces it with the loaded one.
    return RulesOf(*this, m_eOutFitID, -1, OutfitLimit().m_InventoryMaxCount, 0, -1);
}
void OutfitLimit::Describe(Fields& f)
{
    MEMBERS(f, m_InventoryMaxCount);
    SKIPPED(f, m_OutFitCollection);
}
void CharOutfit::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eOutFitID, m_eCharName, m_lstCharName, m_lstCharRarity, m_strOutfitName, m_strOutfitDesc, m_strIcon,
            m_strPrefabName, m_IsDisabled);
}
