/*
 * Tracks who holds which lock of the clan, by key, and for how long. Take completes the times that
 * the backend tells and notes how far the device's clock is ahead, so that later checks run on the
 * servers' time. AddLock keeps a single lock for each key; Update counts the locks down and tells
 * listeners when one runs out, and they may change the list while it does so.
 */
#include "backend/clans/QV_ClanLocks.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"

#include <algorithm>
#include <cstdlib>

// --- One lock

int64_t QV_ClanLock::ServersTime() const { return QV_AsyncMultiplayer::TimeInSeconds() - m_ahead; }

// Take has to come before Update, which counts down from the times that Take sets.
QV_ClanLock QV_ClanLock::Create(const std::shared_ptr<const QV_User>& user, const std::string& key, bool newLock,
                                const Times& times, const std::string& tag)
{
    QV_ClanLock lock;
    lock.key = key;
    lock.IsNew = newLock;
    lock.Take(user, times, tag);
    lock.Update();
    return lock;
}

/// Sets who holds the lock, and its start, end and duration. The backend tells at least two of these times; the third
/// is computed.
void QV_ClanLock::Take(const std::shared_ptr<const QV_User>& holder, const Times& times, const std::string& callers)
{
    user = holder;
    userName = user ? user->userName : "";
    tag = callers;
    cachedCurrentTimeStamp = times.current;
    // If the device says 1005 and the servers 1000, this is 5, and when the device says 1015,
    // ServersTime gives 1010. A device that is behind isn't corrected, nor is one for which the
    // servers' time wasn't told.
    m_ahead = times.current >= 1 ? std::max<int64_t>(QV_AsyncMultiplayer::TimeInSeconds() - times.current, 0) : 0;
    cachedTimeRemaining = std::min(std::abs(times.remaining), times.duration);
    // A time below 1 counts as not told. Start 1000 and duration 60 give the end 1060; end 1060
    // and duration 60 give the start 1000. The duration comes last, because it may need both
    // results.
    startTimeStamp = times.start >= 1 ? times.start : times.end - times.duration;
    expiryTimeStamp = times.end >= 1 ? times.end : times.start + times.duration;
    duration = times.duration >= 1 ? times.duration : expiryTimeStamp - startTimeStamp;
    // This is the lock's whole length at first. Update replaces it with what is really left.
    timeRemaining = expiryTimeStamp > startTimeStamp ? expiryTimeStamp - startTimeStamp : cachedTimeRemaining;
}

// A lock without an end never expires, and one with an end is still held during its last second.
bool QV_ClanLock::IsExpired() const { return expiryTimeStamp >= 1 && expiryTimeStamp < ServersTime(); }

int64_t QV_ClanLock::TimeRemaining() const
{
    // -1 stands for a lock without an end, 0 for one that is over.
    return expiryTimeStamp < 1 ? -1 : std::max<int64_t>(expiryTimeStamp - ServersTime(), 0);
}

bool QV_ClanLock::IsYours() const { return user && QV_AsyncMultiplayer::IsMatched(user->userName); }

void QV_ClanLock::Update()
{
    // A lock that has reached 0 stops here, so listeners are told of its end only once.
    if (expiryTimeStamp < 1 || timeRemaining < 1) return;
    timeRemaining = std::max<int64_t>(expiryTimeStamp + TimeOffset - ServersTime(), 0);
    // Stays the last step, since a listener may remove this very lock from the list.
    if (timeRemaining == 0) QV_AsyncMultiplayer::OnClanLockExpired();
}

// --- All known locks

const QV_ClanLock& QV_ClanLocks::AddLock(const std::shared_ptr<const QV_User>& user, const std::string& key,
                                         bool newLock, const QV_ClanLock::Times& times, const std::string& tag)
{
    const auto known = std::ranges::find(locks, key, &QV_ClanLock::key);
    // A valid lock is updated in its place. Otherwise a new one goes to the end of the list, after
    // the old one with this key is gone. Either way, the returned reference is only good until the
    // list changes.
    if (known != locks.end() && known->IsValid()) {
        known->Take(user, times, tag);
        known->IsNew = newLock;
        return *known;
    }
    RemoveLock(key);
    return locks.emplace_back(QV_ClanLock::Create(user, key, newLock, times, tag));
}

void QV_ClanLocks::RemoveLock(const std::string& key)
{
    std::erase_if(locks, [&](const QV_ClanLock& lock) { return lock.key == key; });
}

const QV_ClanLock* QV_ClanLocks::GetLock(const std::string& key) const
{
    const auto lock = std::ranges::find(locks, key, &QV_ClanLock::key);
    return lock == locks.end() ? nullptr : &*lock;
}

bool QV_ClanLocks::IsLocked(const std::string& key) const
{
    const QV_ClanLock* lock = GetLock(key);
    // An expired lock can still be in the list, so finding it isn't enough.
    return lock && !lock->IsExpired();
}

// IsLocked comes first, as it ensures that GetLock doesn't return null.
bool QV_ClanLocks::IsLockedByYou(const std::string& key) const { return IsLocked(key) && GetLock(key)->IsYours(); }

void QV_ClanLocks::Update()
{
    for (size_t i = 0; i < locks.size(); ++i) locks[i].Update(); // loops by index, since listeners may remove locks
}
