// What the game knows of the locks on a clan's shared data. Each lock belongs to a key. The backend gives it to one
// member for a limited time. All times are the server's, in seconds since 1970.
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

    // user name of the member who holds the lock; that member may have left the clan in the meantime
    std::string userName;
    // record of the member who holds the lock; null if the game doesn't know that member
    std::shared_ptr<const QV_User> user;
    int64_t cachedCurrentTimeStamp = -1, cachedTimeRemaining = -1;
    // the lock's start and end, in seconds since 1970; without an end, the lock lasts until it is released
    int64_t startTimeStamp = -1, expiryTimeStamp = -1;
    int64_t duration = 0;       // seconds from the start to the expiry
    int64_t timeRemaining = -1; // seconds until OnClanLockExpired is raised, a little after the end of the lock
    std::string tag, key;
    bool IsNew = false;

    static QV_ClanLock Create(const std::shared_ptr<const QV_User>& user, const std::string& key, bool newLock,
                              const Times& times, const std::string& tag);
    bool IsExpired() const;
    bool IsValid() const { return !userName.empty() && !key.empty() && !IsExpired(); }
    /// Returns the seconds until the expiry; -1 if the lock has none.
    int64_t TimeRemaining() const;
    // At rest: a screen that shows how long a member has held a lock
    int64_t TimeElapsedSec() const { return duration - timeRemaining; }
    bool IsYours() const;
    /// Raises OnClanLockExpired once when the lock has expired.
    void Update();

private:
    friend class QV_ClanLocks;
    void Take(const std::shared_ptr<const QV_User>& holder, const Times& times, const std::string& callers);

    int64_t ServersTime() const; // the current time by the servers' clock

    static constexpr int64_t TimeOffset = 10;
    // by how many seconds the game's clock was ahead of the server's when the server told of the lock
    int64_t m_ahead = 0;
};

class QV_ClanLocks
{
public:
    std::vector<QV_ClanLock> locks;

    /// Stores a lock that the backend has described: updates the known lock with this key if that is still valid, and
    /// replaces it otherwise.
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
