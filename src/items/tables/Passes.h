// The data of passes: which ones exist, when they are valid, and what the VIP pass gives.
#pragma once

#include "items/Reward.h"
#include "items/StoreItem.h"
#include "items/kinds/ePasses.h"

#include <cstdint>
#include <string>
#include <vector>

class SeasonPass : public StoreItem
{
public:
    SeasonPass() : StoreItem(eItemCategory::SEASON_PASS) {}
    bool GetValid(int64_t now) const { return m_StartTime < now && now < m_EndTime; }
    void Describe(Fields& f);

    eSeasonPassType m_eSeasonPassCollectionType = eSeasonPassType::NONE;
    int64_t m_StartTime = 0;
    int64_t m_EndTime = 0;
    std::string m_NameKey;
    std::string m_OfferId; // the id of the product that sells the pass
    /// Number of the pass's season. If the dates of a pass change, a pass that the player owns only takes them over if
    /// its number is the same.
    int m_PassUniqueID = 0;
};

class SubscriptionKravixPass : public StoreItem
{
public:
    SubscriptionKravixPass() : StoreItem(eItemCategory::SUBSCRIPTION_KRAVIX_PASS) {}
    void Describe(Fields& f);

    eSubscriptionKravixPassType m_eSubscriptionKravixPassType = eSubscriptionKravixPassType::NONE;
    std::string m_OfferId;
    bool m_isActive = false; // whether the pass is offered to players
};

class SubscriptionVipPass : public StoreItem
{
public:
    SubscriptionVipPass() : StoreItem(eItemCategory::SUBSCRIPTION_VIP_PASS) {}
    void Describe(Fields& f);

    eSubscriptionVipPassType m_eSubscriptionVipPassType = eSubscriptionVipPassType::NONE;
    std::string m_OfferId;
    bool m_isActive = false;
};

/// The advantages of one of the VIP passes.
struct VipPerks
{
    eSubscriptionVipPassType m_eVipPassType = eSubscriptionVipPassType::NONE;
    bool m_VipStageRewards = false;
    float m_CashPayoutMultiplier = 1.0f;
    bool m_HourlyLootCase = false; // whether the hourly loot case is replaced by a better one
    float m_VipPointsPayoutMultiplier = 1.0f;
    bool m_VipVaultAccess = false;
    bool m_VipEventAccess = false;
    bool m_VipQuestAccess = false;
    bool m_VipLoginCalendar = false;
    float m_HustlePayoutMultiplier = 1.0f;
    bool m_DailyLootCase = false;
    bool m_PlayerProfile = false;

    void Describe(Fields& f);
};

/// A stage of the VIP system: how many points are needed to leave it, and the rewards for leaving it.
struct VipPointStageData
{
    std::vector<RewardItem> StageLevelUpRewards;
    int64_t ReqVipPoints = 0;
    int VipStage = 0;

    void Describe(Fields& f);
};

struct VIPCalendarReward
{
    RewardItem item;
    void Describe(Fields& f);
};
struct VIPCalendarData
{
    int m_dayLength = 86'400;
    int m_calendarLength = 30;
    std::vector<VIPCalendarReward> m_listReward;

    void Describe(Fields& f);
};
struct VIPCalendar
{
    VIPCalendarData m_vipCalendarData;
    void Describe(Fields& f);
};
