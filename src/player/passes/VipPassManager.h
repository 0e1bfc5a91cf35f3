// The VIP pass that the player has: what it is good for, the points that he collects with it, and the stages that these
// lead over. Without a pass nothing counts. PlayerData owns it.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "items/RewardItem.h"
#include "items/kinds/ePasses.h"
#include "player/passes/VipCalendarSaveData.h"

#include <optional>
#include <vector>

class PackedText;
struct SavedSubscription;
struct VipPerks;

class VipPassManager
{
public:
    [[clang::no_destroy]] static inline constinit Event<eSubscriptionVipPassType> OnVipPassStateChangedEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnVIPStagePointChangeEvent;

    // --- The pass

    eSubscriptionVipPassType GetActiveSubscriptionPass() const { return m_type; }
    eSubscriptionVipPassType GetActiveSubscriptionPass_ExtendedToNormal() const { return ExtendedToNormal(m_type); }
    /// The names of those who have it; white without one.
    static Color ColorOf(eSubscriptionVipPassType pass);
    int64_t GetSubscriptionEndTime() const { return m_endTime; }
    /// From a subscription that the store confirms; false without one.
    bool AllotSubscriptionVipPass(eSubscriptionVipPassType type);
    void UpdateVipPass(const SavedSubscription& subscription);
    void ExpireSubscriptionVipPass();
    /// Also while the store's answer is awaited.
    bool CheckSubscriptionVipPass() const;

    // --- What it is good for

    /// The perks of the player's pass; none without one.
    const VipPerks& Perks() const;
    float GetCashPayoutMultiplier() const;
    float GetHustlePayoutMultiplier() const;
    float GetVipPointsPayoutMultiplier() const; // 0 without a pass

    // --- Points and stages

    /// Returns what the stages gave that were passed with them.
    std::vector<RewardItem> AddVipPoints(int amount);
    int GetCurrentVipStage() const { return m_stage; }
    int64_t GetCurrentVipPoints() const { return m_points; }
    int64_t GetNextVipPoints() const; // to leave this stage; those that he has at the last one
    float GetCurrentVipStageFactor() const;
    bool IsNextStageAvailable() const;
    int64_t GetVipPointsLimit(int stage) const; // to leave that one; 0 for the last
    /// The player has been told of all stages: what he reaches from now on is told next.
    void CacheXpStageUp();
    bool GetXpLevelUp() const { return previousVipStageLevel >= 0 && previousVipStageLevel < m_stage; }

    int previousVipStageLevel = -1; // when it was last cached
    int64_t previousVipPoints = 0;
    std::vector<RewardItem> cachedVipStageRewards; // of the stages that were reached since

    // --- Its calendar gives one thing a day

    /// Absent where there is none today.
    std::optional<RewardItem> GetTodaysReward();
    /// Gives it.
    std::optional<RewardItem> ClaimTodaysReward();
    const VipCalendarSaveData& Calendar() const { return m_calendar; }

    std::string Pack() const;
    /// False where some of it made no sense.
    bool LoadData(const std::string& text);
    void Pack(PackedText& f);

private:
    bool HasCalendar() const;
    void SetPass(eSubscriptionVipPassType type, int64_t endTime);

    eSubscriptionVipPassType m_type = eSubscriptionVipPassType::NONE;
    int64_t m_endTime = -1; // in seconds since 1970; -1: none
    int64_t m_points = 0;   // in this stage
    int64_t m_totalPoints = 0;
    int m_stage = 0;
    VipCalendarSaveData m_calendar;
};
