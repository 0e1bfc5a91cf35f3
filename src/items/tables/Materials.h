// The data of materials for fighters and managers. The inventory counts how many the player owns.
#pragma once

#include "items/ItemId.h"
#include "items/StoreItem.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eMgrRankUpTier.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTierType.h"

#include <string>
#include <vector>

/// Gives a fighter experience.
class LevelUpMaterial : public StoreItem
{
public:
    LevelUpMaterial() : StoreItem(eItemCategory::CHAR_LEVELUP_MATERIAL) {}
    int GetXP(eCharacterColors color) const { return color == m_color ? m_classBonusXp : m_xp; }
    int GetClassBonus(eCharacterColors color) const { return color == m_color ? m_classBonusXp : 0; }
    ItemRules Rules() const;
    void Describe(Fields& f);

    eTierType m_tier = eTierType::NONE;
    eCharacterColors m_color = eCharacterColors::TRANSPERENT; // fighters of this class gain more from it
    int m_xp = 0;
    int m_classBonusXp = 0;
    int m_maxQty = 0;
};

/// Needed to raise a fighter's rank.
class RankUpMaterial : public StoreItem
{
public:
    RankUpMaterial() : StoreItem(eItemCategory::CHAR_RANKUP_MATERIAL) {}
    ItemRules Rules() const;
    void Describe(Fields& f);

    eRankUpMaterialTypes m_MatType{};
    eTierType m_tier = eTierType::NONE;
    int m_maxQty = 0;
};

/// A material that only works for fighters with certain stars and of a certain class.
class RarityMaterial : public StoreItem
{
public:
    ItemRules Rules() const;
    void Describe(Fields& f);

    eRarity m_eRarity = eRarity::NONE;
    eCharacterColors m_eWrestlerCat = eCharacterColors::TRANSPERENT;
    int m_maxQty = 0;

protected:
    using StoreItem::StoreItem;
};

/// Strengthens a fighter like another copy of the same fighter does. With the class TRANSPERENT, it works for all
/// classes.
class OverDriveMaterial : public RarityMaterial
{
public:
    OverDriveMaterial() : RarityMaterial(eItemCategory::OVERDRIVE_MATERIAL) {}
    void Describe(Fields& f);

    int m_iOverDriveLevels = 1;
};

template <eItemCategory category> class SkillMaterial : public RarityMaterial
{
public:
    SkillMaterial() : RarityMaterial(category) {}
};
using SmashingSkillMaterial = SkillMaterial<eItemCategory::SKILL_MATERIAL_SMASH>;
using StyleSkillMaterial = SkillMaterial<eItemCategory::SKILL_MATERIAL_STYLE>;
using StealSkillMaterial = SkillMaterial<eItemCategory::SKILL_MATERIAL_STEAL>;

/// Gives a manager experience.
class MgrContractMaterial : public StoreItem
{
public:
    MgrContractMaterial() : StoreItem(eItemCategory::MGR_CONTRACT_MATERIAL) {}
    ItemRules Rules() const;
    void Describe(Fields& f);

    eMgrContractMatTier m_eMgrContractMatTier = eMgrContractMatTier::NONE;
    int m_xp = 0;
    int m_maxQty = 0;
};

/// Needed to raise a manager's rank. Each manager has one card for each grade.
class MgrRankUpCard : public StoreItem
{
public:
    MgrRankUpCard() : StoreItem(eItemCategory::MGR_RANKUP_CARDS) {}
    /// Returns the grade of a card for a manager's rank, from 1 for silver to 4 for diamond; 0 for no card.
    static int GetMgrRankUpMaterialRankType(eMgrRankUpTier card);
    ItemRules Rules() const;
    void Describe(Fields& f);

    eMgrRankUpTier m_eMgrRankUpTier = eMgrRankUpTier::NONE;
    bool IsForFemale = false;
    int m_maxQty = 0;
};

/// Another look for a fighter.
class CharOutfit : public StoreItem
{
public:
    CharOutfit() : StoreItem(eItemCategory::CHAR_OUTFIT) {}
    bool IsFor(eCharacterNames name, eRarity rarity) const;
    ItemRules Rules() const;
    void Describe(Fields& f);

    eCharOutFitIDs m_eOutFitID = eCharOutFitIDs::None;
    eCharacterNames m_eCharName = eCharacterNames::None; // the wrestler for whom the outfit was designed
    std::vector<eCharacterNames> m_lstCharName;          // all wrestlers who can wear the outfit
    // stars of the wrestlers who can wear the outfit; NONE and MAX match any
    std::vector<eRarity> m_lstCharRarity;
    std::string m_strOutfitName;
    std::string m_strOutfitDesc;
    std::string m_strIcon;
    std::string m_strPrefabName;
    bool m_IsDisabled = false;
};

/// How many copies of each outfit a player may own.
struct OutfitLimit
{
    std::vector<CharOutfit> m_OutFitCollection; // the outfits, which have a table of their own
    int m_InventoryMaxCount = 3;
    void Describe(Fields& f);
};
