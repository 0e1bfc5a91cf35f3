/*
 * Names the fields through which passes, VIP perks and the VIP calendar are read. The three passes
 * are store items and describe that base first, while the VIP records stand alone.
 */
#include "items/tables/Passes.h"

#include "engine/base/Fields.h"

void SeasonPass::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eSeasonPassCollectionType, m_StartTime, m_EndTime, m_NameKey, m_OfferId, m_PassUniqueID);
}
void SubscriptionKravixPass::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eSubscriptionKravixPassType, m_OfferId, m_isActive);
}
void SubscriptionVipPass::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_eSubscriptionVipPassType, m_OfferId, m_isActive);
}
void VipPerks::Describe(Fields& f)
{
    // A perk missing from this list would keep its default value, whatever the data says.
    MEMBERS(f, m_eVipPassType, m_VipStageRewards, m_CashPayoutMultiplier, m_HourlyLootCase, m_VipPointsPayoutMultiplier,
            m_VipVaultAccess, m_VipEventAccess, m_VipQuestAccess, m_VipLoginCalendar, m_HustlePayoutMultiplier,
            m_DailyLootCase, m_PlayerProfile);
}
void VipPointStageData::Describe(Fields& f) { MEMBERS(f, StageLevelUpRewards, ReqVipPoints, VipStage); }
// Called directly because the name in the data differs from the member's name.
void VIPCalendarReward::Describe(Fields& f) { f("RewardItem", item); }
void VIPCalendarData::Describe(Fields& f) { MEMBERS(f, m_dayLength, m_calendarLength, m_listReward); }
void VIPCalendar::Describe(Fields& f) { MEMBERS(f, m_vipCalendarData); }
