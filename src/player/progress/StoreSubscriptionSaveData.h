// The player's subscriptions: the game's own, which give something every day for some days, and those of the device's
// store, which last as long as the store says.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <vector>

class PackedText;

enum class eSubscriptionState : int
{
    INACTIVE,
    COLLECT,     // today's reward can be claimed
    UPDATE_TIMER // the player must wait for the next reward
};

struct SavedSubscription
{
    std::string productId;
    int64_t purchasedTimeInSec = 0;
    int64_t rewardCollectedTime = 0;
    int days = 0;                  // number of daily rewards
    float collectionDuration = 24; // hours between two rewards
    bool isStoreSubscription = false;
    int64_t storeSubscriptionExpTime = 0;
    bool isAndroid = false;
    bool isIOS = false;
    // for subscriptions of the device's store: number of renewals for which the player has got the rewards; for the
    // game's own: number of days whose rewards the player has claimed
    int cycleCount = 0;
    bool IsStoreSubscriptionValid = false; // whether the device's store still confirms the subscription
    int64_t purchasedBefore =
        -1; // time of the purchase before the clock was corrected, see QVAsyncTimer::CorrectExpiry

    eSubscriptionState GetStatus(int64_t now) const;
    /// Whether the subscription has ended. Subscriptions of stores end only when the store says so.
    bool IsOver(int64_t now) const { return !isStoreSubscription && GetStatus(now) == eSubscriptionState::INACTIVE; }
    int64_t GetNextCollectionTime(int64_t now) const;
    /// Returns how many days' rewards the player can claim now. Rewards of missed days can be claimed later.
    int GetDaysDue(int64_t now) const;
    /// Returns the number of rewards that the player can claim now or later.
    int GetRemainingCollections(int64_t now) const;
    void SetCollected(int64_t now)
    {
        cycleCount += GetDaysDue(now);
        rewardCollectedTime = now;
    }
    void Pack(PackedText& f);

private:
    double PeriodSeconds() const { return static_cast<double>(collectionDuration) * 3600.0; }
    int64_t PeriodOf(int64_t time) const;
    bool WasAhead(int64_t now) const { return PeriodOf(rewardCollectedTime) > PeriodOf(now); }
    int64_t DaysCollected(int64_t now) const { return WasAhead(now) ? cycleCount : PeriodOf(rewardCollectedTime); }
};

class StoreSubscriptionSaveData
{
public:
    SavedSubscription& AddSubscription(const std::string& productId, int days, int64_t now, bool isStoreSubscription);
    // the player's subscription to this product; null if there is none
    const SavedSubscription* GetSubscription(const std::string& productId) const;
    SavedSubscription* GetSubscription(const std::string& productId);
    /// Returns the subscriptions of the device's store whose time is over, so that the store must be asked whether they
    /// go on.
    std::vector<std::string> GetEndedStoreSubscriptions(int64_t now) const;
    /// Subscriptions that were bought while the clock was ahead start now. Returns whether there were any.
    bool UpdateByClock();
    void RemoveSubscription(const std::string& productId) { m_SavedSubscriptions.erase(productId); }
    std::vector<SavedSubscription*> GetExpieredSubscriptions(int64_t now);
    void RemoveExpieredSubscriptions(int64_t now);

    std::string Pack() const;
    /// Reads the saved subscriptions. Returns false if some of the text was invalid.
    bool Load(const std::string& text);

private:
    OrderedMap<std::string, SavedSubscription> m_SavedSubscriptions;
};
