// Rules, points and limits of alliances and their events.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Fields;

struct ALLIANCE_DATA
{
    bool AllowInAllCountries = false;
    std::string AllowedCountries;
    bool ShowCustomActivites = false;
    bool ShowSeasonActivities = false;
    bool ShowEventActivities = false;
    bool PredictiveUserSearching = false;
    int m_AlliancePointMultiplierMaxLimit = 100;
    int m_MaxInviteLimitPerPlayer = 5;
    int m_InboxRewardExpiryTimeInMin = 7200;
    int m_ClanRewardExpiryTimeInMin = 7200;
    int64_t m_calcResultDurationSecs = 300;
    bool EnableInvites = false;
    float AllianceJoinPopupInterval = 24.0f;

    void Describe(Fields& f);
};

struct AllianceEvtScoreConfig
{
    float PlayerBonusStart = 0.0f;
    float PlayerBonusIncrease = 0.0f;
    double AllianceMultiplierStart = 0.0;
    double AllianceMultiplierIncrease = 0.0;
    float EasyStatMin = 1.0f;
    float EasyStatMax = 1.0f;
    float MediumStatMin = 1.0f;
    float MediumStatMax = 1.0f;
    float HardStatMin = 1.0f;
    float HardStatMax = 1.0f;
    float InsaneStatMin = 1.0f;
    float InsaneStatMax = 1.0f;
    float EpicStatMin = 1.0f;
    float EpicStatMax = 1.0f;
    float LegendaryStatMin = 1.0f;
    float LegendaryStatMax = 1.0f;
    float UndisputedStatMin = 1.0f;
    float UndisputedStatMax = 1.0f;
    int CompletionStatMin = 0;
    int CompletionStatMax = 0;
    float DiffDisplayMin = 0.0f;
    float DiffDisplayMax = 0.0f;
    int EasyReplayMax = 0;
    int MediumReplayMax = 0;
    int HardReplayMax = 0;
    int InsaneReplayMax = 0;
    int EpicReplayMax = 0;
    int LegendaryReplayMax = 0;
    int UndisputedReplayMax = 0;

    void Describe(Fields& f);
};

struct AllianceWarConstants
{
    bool EnableWarTab = true;

    void Describe(Fields& f);
};

struct AllianceBattleGroupsConstants
{
    int PrefightLockDurationInSeconds = 60;
    int MaxFightDurationInSeconds = 180;
    int ActivateSetDurationInSeconds = 90;
    bool EnableTreasuryTab = false;
    int EventSetDurationInMinutes = 30;

    void Describe(Fields& f);
};

/// What a multiplier is worth to a player without an alliance.
struct AllianceMultiplierConversionValue
{
    int m_AllianceMultiplierCurrencyType = 1; // a number of eCurrency
    int m_AllianceMultiplierCurrencyValue = 50;

    void Describe(Fields& f);
};
