// The player's VIP pass: its benefits, the points that the player collects with it, and the stages that these points
// lead to. Without a pass, no points are collected. PlayerData owns it.
#pragma once

#include "core/data/PackedRecord.h"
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

class VipPassManager : public PackedRecord
{
public:
    [[clang::no_destroy]] static inline constinit Event<eSubscriptionVipPassType> OnVipPassStateChangedEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnVIPStagePointChangeEvent;

    // --- The pass

    eSubscriptionVipPassType GetActiveSubscriptionPass() const { return m_type; }
    eSubscriptionVipPassType GetActiveSubscriptionPass_ExtendedToNormal() const { return ExtendedToNormal(m_type); }
    /// Returns the colour in which the names of the pass's owners are shown; white without a pass.
    static Color ColorOf(eSubscriptionVipPassType pass);
    int64_t GetSubscriptionEndTime() const { return m_endTime; }
    /// Gives the pass if the device's store confirms a subscription; returns false otherwise.
    bool AllotSubscriptionVipPass(eSubscriptionVipPassType type);
    void UpdateVipPass(const SavedSubscription& subscription);
    void ExpireSubscriptionVipPass();
    /// Whether the subscription is valid. Also true after its end while the store's answer about a renewal is awaited.
    bool CheckSubscriptionVipPass() const;

    // --- Benefits

    /// Returns the benefits of the player's pass; without a pass, none.
    const VipPerks& Perks() const;
    float GetCashPayoutMultiplier() const;
    float GetHustlePayoutMultiplier() const;
    // factor by which the pass multiplies the player's VIP points; 0 without a pass
    float GetVipPointsPayoutMultiplier() const;

    // --- Points and stages

    /// Adds points and returns the rewards of the stages that were reached by them.
    std::vector<RewardItem> AddVipPoints(int amount);
    int GetCurrentVipStage() const { return m_stage; }
    int64_t GetCurrentVipPoints() const { return m_points; }
    int64_t GetNextVipPoints() const; // points that the current stage needs; at the last stage, the current points
    float GetCurrentVipStageFactor() const;
    bool IsNextStageAvailable() const;
    int64_t GetVipPointsLimit(int stage) const; // points that the stage needs; 0 for the last one
    /// Notes that the player has been told of all reached stages. Stages reached from then on are new.
    void CacheXpStageUp();
    bool GetXpLevelUp() const { return previousVipStageLevel >= 0 && previousVipStageLevel < m_stage; }

    int previousVipStageLevel = -1; // the player's stage at the last call of CacheXpStageUp
    int64_t previousVipPoints = 0;
    std::vector<RewardItem> cachedVipStageRewards; // rewards of the stages reached since the last CacheXpStageUp

    // --- The pass's calendar, with one reward a day

    /// Today's reward in the pass's calendar; absent if there is none, or if the player has claimed it.
    std::optional<RewardItem> GetTodaysReward();
    /// Pays today's reward and returns it.
    std::optional<RewardItem> ClaimTodaysReward();
    const VipCalendarSaveData& Calendar() const { return m_calendar; }

    std::string Pack() const;
    /// Reads the saved pass and points. Returns false if some of the text was invalid.
    bool LoadData(const std::string& text);
    void Pack(PackedText& f);

private:
    bool HasCalendar() const;
    void SetPass(eSubscriptionVipPassType type, int64_t endTime);

    eSubscriptionVipPassType m_type = eSubscriptionVipPassType::NONE;
    int64_t m_endTime = -1; // time at which the pass ends, in seconds since 1970; -1: there is no pass
    int64_t m_points = 0;   // points since the beginning of the current stage
    int64_t m_totalPoints = 0;
    int m_stage = 0;
    VipCalendarSaveData m_calendar;
};
