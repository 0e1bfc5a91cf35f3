/*
 * Names the settings of alliances and their events to a Fields object, one method for each type.
 * The methods keep no state of their own.
 */
#include "core/balancing/AllianceVariables.h"

#include "engine/base/Fields.h"

void ALLIANCE_DATA::Describe(Fields& f)
{
    // Units differ within this list: the expiry times are in minutes, so 7200 is five days, while
    // m_calcResultDurationSecs is in seconds, so 300 is five minutes.
    MEMBERS(f, AllowInAllCountries, AllowedCountries, ShowCustomActivites, ShowSeasonActivities, ShowEventActivities,
            PredictiveUserSearching, m_AlliancePointMultiplierMaxLimit, m_MaxInviteLimitPerPlayer,
            m_InboxRewardExpiryTimeInMin, m_ClanRewardExpiryTimeInMin, m_calcResultDurationSecs, EnableInvites,
            AllianceJoinPopupInterval);
}

void AllianceEvtScoreConfig::Describe(Fields& f)
{
    // This method hides the one of the base, so the replay rules must be described by an explicit
    // call, or they would be left out.
    ReplayRules::Describe(f);
    MEMBERS(f, PlayerBonusStart, PlayerBonusIncrease, AllianceMultiplierStart, AllianceMultiplierIncrease);
}

/// Reads whether wars are on. They are packaged with the game, so they are on unless a table switches them off.
void AllianceWarConstants::Describe(Fields& f) { MEMBERS(f, EnableWarTab); }

void AllianceBattleGroupsConstants::Describe(Fields& f)
{
    // The event's duration is in minutes, the others in seconds.
    MEMBERS(f, PrefightLockDurationInSeconds, MaxFightDurationInSeconds, ActivateSetDurationInSeconds,
            EnableTreasuryTab, EventSetDurationInMinutes);
}

void AllianceMultiplierConversionValue::Describe(Fields& f)
{
    MEMBERS(f, m_AllianceMultiplierCurrencyType, m_AllianceMultiplierCurrencyValue);
}
