// What players get with their levels, passes and time.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Fields;

/// The most energy that a player can have, from a certain player level on.
struct PLAYER_ENERGY
{
    int PlayerXPLevel = 0;
    int PlayerEnergy = 0;
    int AllianceEventEnergy = 0;

    void Describe(Fields& f);
};

/// How often the game uploads the save: the seconds between two uploads.
struct APICalculation
{
    int save_data_refresh_time_sec = 40;

    void Describe(Fields& f);
};

/// The advantages of a season pass.
struct SeasonPassVariable
{
    float m_AllianceEnergyFastRecharge = 1.0f;
    float m_DefaultEnergyFastRecharge = 1.0f;
    int m_MaxGachaReRollCount = 10;
    int m_GachaReRollSellingCostInCash = 10;
    bool m_AlwaysShowEvent = true;
    float m_InventoryIncreasePercentage = 0.0f;
    float m_BonusXPPercentage = 0.2f;

    void Describe(Fields& f);
};

struct FreeAgentConfigData
{
    int m_FreeAgentMaterialMaxCount = 10;
    int m_FreeAgentMaterialSellingCost = 10;
    int64_t FreeAgentActiveTimeDurationInSecs = 3600;
    int64_t FreeAgentInactiveTimeDurationInSecs = 3600;

    void Describe(Fields& f);
};

struct RateUsConfig
{
    int RateUsLaterCount = 5;
    int64_t TimePeriodForNextShowInSeconds = 60;
    int FightCountPerSessionForShow = 2;

    void Describe(Fields& f);
};

struct VIP_PASS
{
    int DefaultVipPoints = 0;

    void Describe(Fields& f);
};
