// Rules, points and limits of alliances and their events.
#pragma once

#include "core/balancing/ReplayRules.h"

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

struct AllianceEvtScoreConfig : ReplayRules
{
    float PlayerBonusStart = 0.0f;
    float PlayerBonusIncrease = 0.0f;
    double AllianceMultiplierStart = 0.0;
    double AllianceMultiplierIncrease = 0.0;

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

/// What a player without an alliance gets in place of an alliance's multiplier.
struct AllianceMultiplierConversionValue
{
    int m_AllianceMultiplierCurrencyType = 1; // currency that the player gets, as a number of eCurrency
    int m_AllianceMultiplierCurrencyValue = 50;

    void Describe(Fields& f);
};
