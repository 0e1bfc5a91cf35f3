#include "player/BalancingRules.h"

#include "core/balancing/GameVariables.h"
#include "game/kinds/eGameMode.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eTierType.h"

#include <algorithm>
#include <cmath>

/// The price for this much experience, rounded to the nearest whole number; halves are rounded to the even neighbour.
static int PriceOf(float factor, int xp)
{
    return static_cast<int>(std::nearbyint(static_cast<double>(factor * static_cast<float>(xp))));
}

int BalancingRules::GetCharacterUpgradeCost(eTierType tier, int xp, bool classBonus)
{
    const UPGRADE_DATA& data = GameVariables::Instance().CharUpgradeData;
    const float ofTier[] = {data.LEVEL_UP_COST_FACTOR,        data.LEVEL_UP_COST_FACTOR_TIER_1,
                            data.LEVEL_UP_COST_FACTOR_TIER_2, data.LEVEL_UP_COST_FACTOR_TIER_3,
                            data.LEVEL_UP_COST_FACTOR_TIER_4, data.LEVEL_UP_COST_FACTOR_TIER_5};
    auto index = static_cast<size_t>(tier);
    return PriceOf(ofTier[classBonus && index < std::size(ofTier) ? index : 0], xp);
}

int BalancingRules::GetManagerUpgradeCost(eMgrContractMatTier tier, int xp)
{
    const MGR_UPGRADE_DATA& data = GameVariables::Instance().MgrUpgradeData;
    const float ofTier[] = {data.CONTRACT_COST_TIER_L, data.CONTRACT_COST_TIER_XL, data.CONTRACT_COST_TIER_XXL,
                            data.CONTRACT_COST_TIER_3XL, data.CONTRACT_COST_TIER_4XL};
    return PriceOf(ofTier[std::min(static_cast<size_t>(tier), std::size(ofTier) - 1)], xp);
}

template <class Config> static int LevelRequirement(const Config& config, eDifficulty difficulty)
{
    switch (difficulty) {
    case eDifficulty::MEDIUM:
        return config.MediumLevelRequirement;
    case eDifficulty::HARD:
        return config.HardLevelRequirement;
    case eDifficulty::INSANE:
        return config.InsaneLevelRequirement;
    case eDifficulty::EPIC:
        return config.EpicLevelRequirement;
    case eDifficulty::LEGENDARY:
        return config.LegendaryLevelRequirement;
    case eDifficulty::UNDISPUTED:
        return config.UndisputedLevelRequirement;
    default:
        return 0;
    }
}

int BalancingRules::GetDifficultyLevelRequirement(eGameMode mode, eDifficulty difficulty)
{
    const GameVariables& variables = GameVariables::Instance();
    if (mode == eGameMode::STORY_MODE) return LevelRequirement(variables.StoryModeConfig, difficulty);
    const bool isEvent =
        mode == eGameMode::PVE_EVENT || mode == eGameMode::ALLIANCE_EVENT || mode == eGameMode::CAMPAIGN_EVENT;
    return isEvent ? LevelRequirement(variables.PvEModeConfig, difficulty) : 0;
}

int BalancingRules::GetEventReplayMax(eGameMode mode, eDifficulty difficulty)
{
    const GameVariables& variables = GameVariables::Instance();
    const ReplayRules& rules = mode == eGameMode::ALLIANCE_EVENT
                                   ? static_cast<const ReplayRules&>(variables.m_AllianceEvtScoreConfig)
                                   : variables.PvEModeConfig;
    return rules.MostReplays(static_cast<size_t>(difficulty));
}
