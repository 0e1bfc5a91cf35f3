/*
 * Keeps the player's subscriptions by product id and works out from the times of the purchase and
 * the last claim which rewards are due. Time is cut into periods counted from the purchase; the
 * status, the days due and the remaining rewards all compare periods with the days already
 * collected. Callers pass the current time, and UpdateByClock shifts the game's own subscriptions
 * when QVAsyncTimer corrects their purchase. Pack and Load turn the whole collection into one text
 * and back.
 */
#include "player/progress/StoreSubscriptionSaveData.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "items/QVAsyncTimer.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>
#include <cmath>

static constexpr const char* subscriptionEnd = "40;";

/// Returns the number of the period that contains this time. Periods are counted from the purchase.
int64_t SavedSubscription::PeriodOf(int64_t time) const
{
    // Rounds down and not towards zero, so a time just before the purchase is in period -1. With
    // 24 hours, 90000 seconds after the purchase are in period 1, as 90000 / 86400 is about 1.04.
    return static_cast<int64_t>(std::floor(static_cast<double>(time - purchasedTimeInSec) / PeriodSeconds()));
}

int64_t SavedSubscription::GetNextCollectionTime(int64_t now) const
{
    return purchasedTimeInSec + static_cast<int64_t>(PeriodSeconds() * static_cast<double>(PeriodOf(now) + 1));
}

/// Returns whether a reward can be claimed. While the player's clock was ahead, the rewards of some later days may have
/// been claimed too early. The next reward can then only be claimed after these days.
eSubscriptionState SavedSubscription::GetStatus(int64_t now) const
{
    int64_t end = purchasedTimeInSec + static_cast<int64_t>(PeriodSeconds() * days);
    // A claim in the last period ends the subscription: with 30 days of 24 hours, a claim at day
    // 29.5 plus one day is past the end. A claim time from a clock that was ahead can't show this,
    // so then only the end counts.
    bool isActive = now <= end && (WasAhead(now) || rewardCollectedTime + static_cast<int64_t>(PeriodSeconds()) < end);
    if (!isActive) return eSubscriptionState::INACTIVE;
    if (DaysCollected(now) < PeriodOf(now)) return eSubscriptionState::COLLECT;
    return GetNextCollectionTime(now) <= end ? eSubscriptionState::UPDATE_TIMER : eSubscriptionState::INACTIVE;
}

/// Returns how many days' rewards can be claimed. The first day's reward came with the purchase, so it isn't counted.
int SavedSubscription::GetDaysDue(int64_t now) const
{
    // With 30 days, a last claim in period 2 and the present in period 5, min(5, 29) - 2 = 3
    // rewards are due. If cycleCount is ahead of the present period, the difference is negative
    // and becomes 0.
    return static_cast<int>(std::max<int64_t>(std::min<int64_t>(PeriodOf(now), days - 1) - DaysCollected(now), 0));
}

int SavedSubscription::GetRemainingCollections(int64_t now) const
{
    return static_cast<int>(std::max<int64_t>(days - 1 - DaysCollected(now), 0));
}

static void PackFlag(PackedText& f, bool& flag)
{
    f.Part([&] { return flag ? "1" : "0"; },
           [&](const std::string& text) {
               // Text other than "0" and "1" clears the flag and is reported as invalid.
               flag = text == "1";
               return text == "0" || flag;
           });
}

void SavedSubscription::Pack(PackedText& f)
{
    // Reading and writing share this order, so changing it makes saved texts unreadable. The
    // collection duration isn't saved; Load sets it anew.
    f(productId);
    f(purchasedTimeInSec, 0);
    f(rewardCollectedTime, 0);
    f(days, 0);
    PackFlag(f, isStoreSubscription);
    f(storeSubscriptionExpTime, 0);
    PackFlag(f, isAndroid);
    PackFlag(f, isIOS);
    f(cycleCount, 0);
    // Must stay the last field: it is left out unless positive, and a field after it would then be
    // read in its place.
    if (f.IsReading() || purchasedBefore > 0) f(purchasedBefore, -1);
}

static float HoursBetweenCollections()
{
    constexpr float usual = 24.0f;
    float hours = Text::ToFloat(PluginsManager::GetVariableValue("SUBSCRIPTION_COLLECTION_DURATION")).value_or(usual);
    // PeriodOf divides by this duration, so 0, negative numbers and text that is no number give
    // way to 24 hours.
    return hours > 0.0f ? hours : usual;
}

SavedSubscription& StoreSubscriptionSaveData::AddSubscription(const std::string& productId, int days, int64_t now,
                                                              bool isStoreSubscription)
{
    // Buying a product again replaces its entry, which sets cycleCount back to 0. The expiry time
    // of a store subscription also starts at 0, so GetEndedStoreSubscriptions lists it until the
    // caller sets that time.
    SavedSubscription& added = m_SavedSubscriptions[productId];
    added = {.productId = productId,
             .purchasedTimeInSec = now,
             .rewardCollectedTime = now,
             .days = days,
             .collectionDuration = HoursBetweenCollections(),
             .isStoreSubscription = isStoreSubscription,
             .isAndroid = true,
             .IsStoreSubscriptionValid = isStoreSubscription};
    return added;
}

SavedSubscription* StoreSubscriptionSaveData::GetSubscription(const std::string& productId)
{
    auto found = m_SavedSubscriptions.find(productId);
    return found == m_SavedSubscriptions.end() ? nullptr : &found->second;
}
const SavedSubscription* StoreSubscriptionSaveData::GetSubscription(const std::string& productId) const
{
    return const_cast<StoreSubscriptionSaveData*>(this)->GetSubscription(productId);
}

std::vector<std::string> StoreSubscriptionSaveData::GetEndedStoreSubscriptions(int64_t now) const
{
    std::vector<std::string> ended;
    for (const auto& [id, one] : m_SavedSubscriptions)
        if (one.isStoreSubscription && one.storeSubscriptionExpTime <= now) ended.push_back(id);
    return ended;
}

bool StoreSubscriptionSaveData::UpdateByClock()
{
    bool hasChanged = false;
    for (auto& [id, one] : m_SavedSubscriptions) {
        const int64_t before = one.purchasedTimeInSec;
        if (one.isStoreSubscription || !QVAsyncTimer::CorrectExpiry(one.purchasedTimeInSec, one.purchasedBefore, 0))
            continue;
        // also moves the time of the last claim, so that as much time lies between it and the purchase as before
        one.rewardCollectedTime += one.purchasedTimeInSec - before;
        hasChanged = true;
    }
    return hasChanged;
}

std::vector<SavedSubscription*> StoreSubscriptionSaveData::GetExpieredSubscriptions(int64_t now)
{
    // The pointers lead into the collection, so they must be used before
    // RemoveExpieredSubscriptions erases these entries.
    std::vector<SavedSubscription*> over;
    for (auto& [id, one] : m_SavedSubscriptions)
        if (one.IsOver(now)) over.push_back(&one);
    return over;
}

void StoreSubscriptionSaveData::RemoveExpieredSubscriptions(int64_t now)
{
    for (auto entry = m_SavedSubscriptions.begin(); entry != m_SavedSubscriptions.end();)
        entry = entry->second.IsOver(now) ? m_SavedSubscriptions.erase(entry) : entry + 1;
}

std::string StoreSubscriptionSaveData::Pack() const
{
    std::vector<std::string> entries;
    for (const auto& [id, one] : m_SavedSubscriptions) entries.push_back(PackedText::Write("|", one));
    return Text::Join(entries, subscriptionEnd);
}

bool StoreSubscriptionSaveData::Load(const std::string& text)
{
    bool isSound = true;
    m_SavedSubscriptions.clear();
    for (const std::string& entry : Text::SplitWithoutEmpty(text, subscriptionEnd)) {
        SavedSubscription one{.collectionDuration = HoursBetweenCollections()};
        // Each entry is read even after a bad one. A damaged entry that still has a product id is
        // kept, although the result is then false.
        isSound &= PackedText::Read(entry, "|", one) && !one.productId.empty();
        if (!one.productId.empty()) m_SavedSubscriptions.try_emplace(one.productId, one);
    }
    return isSound;
}
