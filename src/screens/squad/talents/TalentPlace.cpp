/*
 * Answers questions about one node of the talent tree from two sources: the warehouse, which knows
 * all talents and tiers, and the player's own talent data. A place stores only its talent, tier
 * and category, and looks up the rest at each call, so it needs no refresh after a purchase.
 * IsOpen rests on Level and NextTier, and CanTakeAny and WhyClosed build on IsOpen.
 */
#include "screens/squad/talents/TalentPlace.h"

#include "engine/data/Texts.h"
#include "roster/Warehouse.h"
#include "roster/stats/InFight.h"
#include "roster/talents/TalentCollection.h"
#include "roster/talents/TalentTreeManager.h"

#include <algorithm>

int TalentPlace::Level() const
{
    const PlayerTalentData& player = TalentTreeManager::Current().m_PlayerTalentData;
    const TierToTalentNodeInfoMap* taken = player.GetUnlockedTalentInfoFromTalentType(TalentType, TalentTier);
    // A stored level above the talent's maximum is cut down to it; without an entry for this
    // talent and tier the level is 0.
    return taken ? std::min(taken->Level, MaxLevel()) : 0;
}

int TalentPlace::MaxLevel() const { return Warehouse::Current().m_TalentCollection.MaxLevelOf(TalentType); }

int TalentPlace::NextTier(eTalentCategoryType category)
{
    // Works because tiers are counted from 0 and taken in order: with tiers 0 and 1 unlocked the
    // size is 2, which is the index of the first tier without a talent.
    return static_cast<int>(TalentTreeManager::Current().m_PlayerTalentData.GetUnlockedTierIndices(category).size());
}

bool TalentPlace::IsNewTier(eTalentCategoryType category, int tier)
{
    const PlayerTalentData& player = TalentTreeManager::Current().m_PlayerTalentData;
    // Despite its name, the list holds the tiers that no longer count as new. The `at` throws if
    // the category has no list.
    return tier <= NextTier(category) &&
           std::ranges::count(player.NewTagLists.at(static_cast<size_t>(category)), tier) == 0;
}

bool TalentPlace::CanTakeAny()
{
    const int points = TalentTreeManager::Current().m_PlayerTalentData.AvailableTalentPoints;
    for (const TalentCategory& category : Warehouse::Current().m_TalentTreeCollection.Categories())
        for (const auto& tier : category.TalentTiers)
            for (const TalentNodeData& node : tier.TalentNodes) {
                const TalentPlace place{node.TalentType, tier.TierIndex, category.TalentCategoryType};
                // The maximum has to be checked too, since a taken talent stays open when it can't
                // rise any further.
                if (place.IsOpen() && place.Level() < place.MaxLevel() && place.Cost() <= points) return true;
            }
    return false;
}

const char* TalentPlace::IconOf(eTalentCategoryType category)
{
    return category == eTalentCategoryType::OFFENSE   ? "AbilityDamage"
           : category == eTalentCategoryType::DEFENCE ? "AbilityBlock"
                                                      : "AbilityEnergy";
}

bool TalentPlace::IsOpen() const { return IsTaken() || TalentTier == NextTier(category); }

std::string TalentPlace::WhyClosed() const
{
    if (IsOpen()) return {};
    const CategoryToTalentTierMap* begun = TalentTreeManager::Current().m_PlayerTalentData.Find(category);
    // Distinguishes two reasons: another talent of this tier has been taken, or an earlier tier is
    // still without one. Nothing begun in the category means the second.
    const TierToTalentNodeInfoMap* taken = begun ? begun->InTier(TalentTier) : nullptr;
    // The index is passed as it is. Title adds 1 to it, so for index 2, shown there as 3, the text
    // gets 2, the tier before.
    return taken ? Texts::Format("k_TALENT_TREE_CLOSED_CHOICE",
                                 TalentPlace{taken->TalentType, TalentTier, category}.Title())
                 : Texts::Format("k_TALENT_TREE_CLOSED_TIER", TalentTier);
}

int TalentPlace::Cost() const
{
    return Warehouse::Current().m_TalentTreeCollection.GetTalentNodeCost(TalentType, category, TalentTier);
}

static std::string KeyOf(eTalentType type) { return "k_TALENT_TREE_" + EnumText(type); }

/// Returns the talent's name. A talent that occurs in several tiers has a different name in each.
std::string TalentPlace::Title() const
{
    const bool isAlone = Warehouse::Current().m_TalentTreeCollection.counterTalentType(TalentType) < 2;
    // Index 0 gives the suffix "_1"; a talent that occurs once gets no suffix.
    return Texts::Get(KeyOf(TalentType) + (isAlone ? "" : "_" + std::to_string(TalentTier + 1)) + "_TITLE");
}

std::string TalentPlace::Description(int level) const
{
    const TalentBase* talent = Warehouse::Current().m_TalentCollection.GetTalent(TalentType);
    if (!talent) return {};
    const auto value = [&](int parameter) {
        // A talent that isn't taken yet has level 0 and is described as at level 1. The factors
        // become percentages, so 0.15 is shown as 15.
        return talent->GetParamPercentageToBeApplied(parameter, std::max(level, 1)) * 100.0f;
    };
    const float blockOfAll = 100.0f * InFight::BlockedPart(0.0f);
    return Texts::Format(KeyOf(TalentType) + "_DESC", value(0), value(1), value(2), blockOfAll);
}
