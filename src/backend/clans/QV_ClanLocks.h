// What the game knows of the locks on a clan's shared data. The backend grants them; for a limited time, one member
// holds the lock of a key. All times are the server's, in seconds since 1970.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct QV_User;

struct QV_ClanLock
{
    /// The lock's times in the backend's answer; those that are missing are below 1.
    struct Times
    {
        int64_t current = -1, start = -1, end = -1, remaining = -1, duration = -1;
    };

    std::string userName;                // the holder, who may have left the clan meanwhile
    std::shared_ptr<const QV_User> user; // the holder's record; null if it isn't known
    int64_t cachedCurrentTimeStamp = -1, cachedTimeRemaining = -1;
    // start and end in seconds since 1970; without an expiry, the lock lasts until it is released
    int64_t startTimeStamp = -1, expiryTimeStamp = -1;
    int64_t duration = 0;       // seconds from the start to the expiry
    int64_t timeRemaining = -1; // seconds until the lock expires; counting ends a little after that
    std::string tag, key;
    bool IsNew = false;

    static QV_ClanLock Create(const std::shared_ptr<const QV_User>& user, const std::string& key, bool newLock,
                              const Times& times, const std::string& tag);
    bool IsExpired() const;
    bool IsValid() const { return !userName.empty() && !key.empty() && !IsExpired(); }
    /// Returns the seconds until the expiry; -1 if the lock has none.
    int64_t TimeRemaining() const;
    int64_t TimeElapsedSec() const { return duration - timeRemaining; } // At rest: a caller
    bool IsYours() const;
    /// Raises OnClanLockExpired once when the lock has expired.
    void Update();

private:
    friend class QV_ClanLocks;
    void Take(const std::shared_ptr<const QV_User>& holder, const Times& times, const std::string& callers);

    int64_t Now() const; // the current time by the servers' clock

    static constexpr int64_t TimeOffset = 10;
    int64_t m_ahead = 0; // seconds by which the game's clock was ahead of the server's when the lock was reported
};

class QV_ClanLocks
{
public:
    std::vector<QV_ClanLock> locks;

    /// Stores a lock from the backend's answer: updates the key's known lock if that is still valid, otherwise replaces
    /// it.
    const QV_ClanLock& AddLock(const std::shared_ptr<const QV_User>& user, const std::string& key, bool newLock,
                               const QV_ClanLock::Times& times, const std::string& tag);
    void RemoveLock(const std::string& key);
    /// Returns the key's lock, which may have expired; null if there is none.
    const QV_ClanLock* GetLock(const std::string& key) const;
    bool IsLocked(const std::string& key) const;
    bool IsLockedByYou(const std::string& key) const;
    void Update();
    void Clear() { locks.clear(); }
};
