// The subscriptions that the player has: those of the game, which give something every day for some days, and those of
// the platform's store, which last as long as that store says.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <vector>

class PackedText;

enum class eSubscriptionState : int
{
    INACTIVE,
    COLLECT,     // today's is there
    UPDATE_TIMER // the next one comes
};

struct SavedSubscription
{
    std::string productId;
    int64_t purchasedTimeInSec = 0;
    int64_t rewardCollectedTime = 0;
    int days = 0;                  // how often it gives
    float collectionDuration = 24; // hours between two times
    bool isStoreSubscription = false;
    int64_t storeSubscriptionExpTime = 0;
    bool isAndroid = false;
    bool isIOS = false;
    int cycleCount = 0;                    // renewals that were honoured; of the game's own, days that he has had
    bool IsStoreSubscriptionValid = false; // the store still confirms it
    int64_t purchasedBefore = -1;          // see QVAsyncTimer::Follow

    eSubscriptionState GetStatus(int64_t now) const;
    /// Subscriptions of stores end only when the store says so.
    bool IsOver(int64_t now) const { return !isStoreSubscription && GetStatus(now) == eSubscriptionState::INACTIVE; }
    int64_t GetNextCollectionTime(int64_t now) const;
    /// How many days he hasn't had by now: whoever comes late on one and early on the next loses none.
    int GetDaysDue(int64_t now) const;
    /// Those, and the ones that still come.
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
    int64_t DaysHad(int64_t now) const { return WasAhead(now) ? cycleCount : PeriodOf(rewardCollectedTime); }
};

class StoreSubscriptionSaveData
{
public:
    SavedSubscription& AddSubscription(const std::string& productId, int days, int64_t now, bool isStoreSubscription);
    const SavedSubscription* GetSubscription(const std::string& productId) const; // null without one
    SavedSubscription* GetSubscription(const std::string& productId);
    /// The subscriptions that the platform's store has to be asked about.
    std::vector<std::string> GetEndedStoreSubscriptions(int64_t now) const;
    /// Whoever has bought one while the clock was ahead has it from now on. Returns whether there was any.
    bool NoticeTime();
    void RemoveSubscription(const std::string& productId) { m_SavedSubscriptions.erase(productId); }
    std::vector<SavedSubscription*> GetExpieredSubscriptions(int64_t now);
    void RemoveExpieredSubscriptions(int64_t now);

    std::string Pack() const;
    /// False where some of it made no sense.
    bool Load(const std::string& text);

private:
    OrderedMap<std::string, SavedSubscription> m_SavedSubscriptions;
};
