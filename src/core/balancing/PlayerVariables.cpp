/*
 * Lists for a Fields object the numbers that depend on a player's level, passes and time. Each
 * struct is described on its own, with no shared state or order between them.
 */
#include "core/balancing/PlayerVariables.h"

#include "engine/base/Fields.h"

// One row of GameVariables::m_PlayerEnergy, which is kept ascending by player level; PlayerXPLevel
// is the level from which the row's two limits apply.
void PLAYER_ENERGY::Describe(Fields& f) { MEMBERS(f, PlayerXPLevel, PlayerEnergy, AllianceEventEnergy); }

void APICalculation::Describe(Fields& f) { MEMBERS(f, save_data_refresh_time_sec); }

void SeasonPassVariable::Describe(Fields& f)
{
    MEMBERS(f, m_AllianceEnergyFastRecharge, m_DefaultEnergyFastRecharge, m_MaxGachaReRollCount,
            m_GachaReRollSellingCostInCash, m_AlwaysShowEvent, m_InventoryIncreasePercentage, m_BonusXPPercentage);
}

void FreeAgentConfigData::Describe(Fields& f)
{
    MEMBERS(f, m_FreeAgentMaterialMaxCount, m_FreeAgentMaterialSellingCost, FreeAgentActiveTimeDurationInSecs,
            FreeAgentInactiveTimeDurationInSecs);
}

void RateUsConfig::Describe(Fields& f)
{
    MEMBERS(f, RateUsLaterCount, TimePeriodForNextShowInSeconds, FightCountPerSessionForShow);
}

void VIP_PASS::Describe(Fields& f) { MEMBERS(f, DefaultVipPoints); }
