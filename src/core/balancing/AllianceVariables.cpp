#include "core/balancing/AllianceVariables.h"

#include "engine/base/Fields.h"

void ALLIANCE_DATA::Describe(Fields& f)
{
    MEMBERS(f, AllowInAllCountries, AllowedCountries, ShowCustomActivites, ShowSeasonActivities, ShowEventActivities,
            PredictiveUserSearching, m_AlliancePointMultiplierMaxLimit, m_MaxInviteLimitPerPlayer,
            m_InboxRewardExpiryTimeInMin, m_ClanRewardExpiryTimeInMin, m_calcResultDurationSecs, EnableInvites,
            AllianceJoinPopupInterval);
}

void AllianceEvtScoreConfig::Describe(Fields& f)
{
    MEMBERS(f, PlayerBonusStart, PlayerBonusIncrease, AllianceMultiplierStart, AllianceMultiplierIncrease, EasyStatMin,
            EasyStatMax, MediumStatMin, MediumStatMax, HardStatMin, HardStatMax, InsaneStatMin, InsaneStatMax,
            EpicStatMin, EpicStatMax, LegendaryStatMin, LegendaryStatMax, UndisputedStatMin, UndisputedStatMax,
            CompletionStatMin, CompletionStatMax, DiffDisplayMin, DiffDisplayMax, EasyReplayMax, MediumReplayMax,
            HardReplayMax, InsaneReplayMax, EpicReplayMax, LegendaryReplayMax, UndisputedReplayMax);
}

void AllianceWarConstants::Describe(Fields& f) { MEMBERS(f, EnableWarTab); }

void AllianceBattleGroupsConstants::Describe(Fields& f)
{
    MEMBERS(f, PrefightLockDurationInSeconds, MaxFightDurationInSeconds, ActivateSetDurationInSeconds,
            EnableTreasuryTab, EventSetDurationInMinutes);
}

void AllianceMultiplierConversionValue::Describe(Fields& f)
{
    MEMBERS(f, m_AllianceMultiplierCurrencyType, m_AllianceMultiplierCurrencyValue);
}
