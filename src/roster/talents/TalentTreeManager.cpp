#include "roster/talents/TalentTreeManager.h"

#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "game/GameManager.h"
#include "items/kinds/eCurrency.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentCollection.h"
#include "services/analytics/Reports.h"

#include <algorithm>

TalentTreeManager& TalentTreeManager::Current()
{
    static TalentTreeManager& none = *new TalentTreeManager;
    auto* tree = GameManager::Manager<TalentTreeManager>();
    return tree ? *tree : none;
}

static int CostOf(eTalentCategoryType category, const TierToTalentNodeInfoMap& node)
{
    return node.Level *
           Warehouse::Current().m_TalentTreeCollection.GetTalentNodeCost(node.TalentType, category, node.TierIndex);
}

void TalentTreeManager::Changed()
{
    PlayerSaveData::MarkDirty(eSave::TALENT_PROGRESS_DATA);
    OnChanged();
}

// --- Choosing talents and giving them back

void TalentTreeManager::AddTalentPoints(int points)
{
    m_PlayerTalentData.AvailableTalentPoints += points;
    Changed();
}

bool TalentTreeManager::UpgradeTalent(eTalentType talent, int tier, int levels)
{
    const TalentCategory* category = Warehouse::Current().m_TalentTreeCollection.FindCategory(talent, tier);
    if (!category || levels < 1) return false;
    const eTalentCategoryType type = category->TalentCategoryType;
    CategoryToTalentTierMap* begun = m_PlayerTalentData.Find(type);
    const TierToTalentNodeInfoMap* taken = begun ? begun->InTier(tier) : nullptr;
    const bool isOpen = tier == 0 || (begun && begun->InTier(tier - 1));
    const int level = (taken ? taken->Level : 0) + levels;
    const int cost = CostOf(type, {.TierIndex = tier, .TalentType = talent, .Level = levels});
    if (!isOpen || (taken && taken->TalentType != talent) ||
        level > Warehouse::Current().m_TalentCollection.MaxLevelOf(talent) ||
        m_PlayerTalentData.AvailableTalentPoints < cost)
        return false;

    if (!begun) begun = &m_PlayerTalentData.UnlockedTalents.emplace_back(CategoryToTalentTierMap{type, {}});
    if (taken)
        const_cast<TierToTalentNodeInfoMap*>(taken)->Level = level;
    else
        begun->m_TierToTalentBaseMaps.push_back({.TierIndex = tier, .TalentType = talent, .Level = level});
    m_PlayerTalentData.AvailableTalentPoints -= cost;
    Changed();
    const TierToTalentNodeInfoMap node{.TierIndex = tier, .TalentType = talent, .Level = level};
    Reports::Record("LevelUp_Talent", {{"category", type}, {"talent", node}, {"level", level}, {"points", cost}});
    return true;
}

int TalentTreeManager::GetTalentPointsInvestedInCategory(eTalentCategoryType category) const
{
    int points = 0;
    for (const CategoryToTalentTierMap& begun : m_PlayerTalentData.UnlockedTalents)
        if (begun.TalentCategoryType == category)
            for (const TierToTalentNodeInfoMap& node : begun.m_TierToTalentBaseMaps) points += CostOf(category, node);
    return points;
}

int TalentTreeManager::GetLifetimeTalentPointsReceived() const
{
    int points = m_PlayerTalentData.AvailableTalentPoints;
    for (eTalentCategoryType category :
         {eTalentCategoryType::OFFENSE, eTalentCategoryType::DEFENCE, eTalentCategoryType::SPECIAL})
        points += GetTalentPointsInvestedInCategory(category);
    return points;
}

int TalentTreeManager::GetResetCostPerCategory(eTalentCategoryType category) const
{
    return GameVariables::Instance().m_TALENT_TREE_DATA.ResetCostPerTalentPoint *
           GetTalentPointsInvestedInCategory(category);
}

bool TalentTreeManager::ResetTalentTreeByCategory(eTalentCategoryType category,
                                                  const std::function<bool(int, int)>& pay)
{
    const int points = GetTalentPointsInvestedInCategory(category), price = GetResetCostPerCategory(category);
    const int currency = GameVariables::Instance().m_TALENT_TREE_DATA.ResetCurrency;
    if (points == 0) return false;
    const bool isPaid = pay(currency, price);
    Reports::Record("Rtg_Reset_Tree",
                    {{"category", category}, {"currency", static_cast<eCurrency>(currency)}, {"amount", price}});
    if (!isPaid) return false;
    std::erase_if(m_PlayerTalentData.UnlockedTalents,
                  [&](const CategoryToTalentTierMap& begun) { return begun.TalentCategoryType == category; });
    AddTalentPoints(points);
    return true;
}

// --- Effects of talents

bool TalentTreeManager::SeatActive(int seat) { return seat == 1 || ofMatch; }

float TalentTreeManager::Owned::Param(int index) const
{
    if (talent) return talent->GetParamPercentageToBeApplied(index, level);
    const bool exists = index >= 0 && index < std::ssize(told->params);
    return exists ? told->params[static_cast<size_t>(index)] : 0.0f;
}
float TalentTreeManager::Owned::Seconds() const
{
    return talent ? talent->GetDurationToBeApplied(level) : told->seconds;
}

void TalentTreeManager::ForEachOwned(eTalentType type, int seat, const std::function<void(const Owned&)>& use) const
{
    if (ofMatch) {
        for (const MatchTalent& told : (*ofMatch)[static_cast<size_t>(seat - 1)])
            if (told.type == type) use({.told = &told});
        return;
    }
    const TalentBase* talent = Warehouse::Current().m_TalentCollection.GetTalent(type);
    if (!talent || !SeatActive(seat) || DeterminismMode::IgnoresAccountTalents()) return;
    for (const CategoryToTalentTierMap& category : m_PlayerTalentData.UnlockedTalents)
        for (const TierToTalentNodeInfoMap& node : category.m_TierToTalentBaseMaps)
            if (node.TalentType == type) use({.talent = talent, .level = std::min(node.Level, talent->MaxLevel)});
}

bool TalentTreeManager::isTalentOwned(eTalentType type, int seat) const
{
    bool isOwned = false;
    ForEachOwned(type, seat, [&](const Owned&) { isOwned = true; });
    return isOwned;
}

float TalentTreeManager::GetTalentParamValue(eTalentType type, int index, int seat) const
{
    float sum = 0.0f;
    ForEachOwned(type, seat, [&](const Owned& talent) { sum += talent.Param(index); });
    return sum;
}

float TalentTreeManager::GetTalentDuration(eTalentType type, int seat) const
{
    float seconds = 0.0f;
    ForEachOwned(type, seat, [&](const Owned& talent) { seconds = talent.Seconds(); });
    return seconds;
}

float TalentTreeManager::GetTalentStatBoosts(float value, eTalentType type, bool shouldSubtract, int index,
                                             int seat) const
{
    const float part = GetTalentParamValue(type, index, seat) * value;
    return shouldSubtract ? value - part : value + part;
}

float TalentTreeManager::GetAttackRateModifierFromTalents() const
{
    return GetTalentParamValue(eTalentType::INCREASE_ATTACK_DAMAGE) +
           GetTalentParamValue(eTalentType::INCREASE_ATTACK_DECREASE_MAX_HEALTH) +
           GetTalentParamValue(eTalentType::INCREASE_ATTACK_DECREASE_MOVEMENT_SPEED);
}
float TalentTreeManager::GetHealthModifierFromTalents(int seat) const
{
    return GetTalentParamValue(eTalentType::INCREASE_BASE_HEALTH, 0, seat) -
           GetTalentParamValue(eTalentType::INCREASE_ATTACK_DECREASE_MAX_HEALTH, 0, seat);
}
float TalentTreeManager::GetCritRateModifierFromTalents(int seat) const
{
    return GetTalentParamValue(eTalentType::INCREASE_CRIT_RATE, 0, seat);
}
float TalentTreeManager::GetCritDamageModifierFromTalents(int seat) const
{
    return GetTalentParamValue(eTalentType::INCREASE_CRIT_DAMAGE, 0, seat);
}
float TalentTreeManager::GetBlockRateModifierFromTalents(int seat) const
{
    return GetTalentParamValue(eTalentType::INCREASE_BASE_BLOCK_RATE, 0, seat);
}
