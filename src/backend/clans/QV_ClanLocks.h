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
    /// The times in the backend's answer; below 1 if they are missing.
    struct Times
    {
        int64_t current = -1, start = -1, end = -1, remaining = -1, duration = -1;
    };

    std::string userName;                // the holder, who may have left the clan meanwhile
    std::shared_ptr<const QV_User> user; // null if the holder isn't known
    int64_t cachedCurrentTimeStamp = -1, cachedTimeRemaining = -1;
    int64_t startTimeStamp = -1, expiryTimeStamp = -1; // without an expiry, the lock lasts until it is released
    int64_t duration = 0;                              // seconds from the start to the expiry
    int64_t timeRemaining = -1; // seconds that are left, counted down until a little after the expiry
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

    /// Updates the key's lock if it is valid; otherwise replaces it by a new one.
    const QV_ClanLock& AddLock(const std::shared_ptr<const QV_User>& user, const std::string& key, bool newLock,
                               const QV_ClanLock::Times& times, const std::string& tag);
    void RemoveLock(const std::string& key);
    /// Null if there is none. The lock may have expired.
    const QV_ClanLock* GetLock(const std::string& key) const;
    bool IsLocked(const std::string& key) const;
    bool IsLockedByYou(const std::string& key) const;
    void Update();
    void Clear() { locks.clear(); }
};
