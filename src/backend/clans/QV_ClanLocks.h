// Who may change what the members of a clan share: for some time, one of them holds the lock of a key. The backend
// grants it; this is what the game knows of it. All times are the server's, in seconds since 1970.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct QV_User;

struct QV_ClanLock
{
    /// As the backend tells them; below 1: it didn't.
    struct Times
    {
        int64_t current = -1, start = -1, end = -1, remaining = -1, duration = -1;
    };

    std::string userName;                // of the holder, who may have left the clan meanwhile
    std::shared_ptr<const QV_User> user; // null where nobody knows him
    int64_t cachedCurrentTimeStamp = -1, cachedTimeRemaining = -1;
    int64_t startTimeStamp = -1, expiryTimeStamp = -1; // without an expiry it lasts until it is released
    int64_t duration = 0;                              // seconds, as the next
    int64_t timeRemaining = -1;                        // counted down to a little after the expiry
    std::string tag, key;
    bool IsNew = false;

    static QV_ClanLock Create(const std::shared_ptr<const QV_User>& user, const std::string& key, bool newLock,
                              const Times& times, const std::string& tag);
    bool IsExpired() const;
    bool IsValid() const { return !userName.empty() && !key.empty() && !IsExpired(); }
    /// -1 without an expiry.
    int64_t TimeRemaining() const;
    int64_t TimeElapsedSec() const { return duration - timeRemaining; }
    bool IsYours() const;
    /// OnClanLockExpired tells, once, that it has run out.
    void Update();

private:
    friend class QV_ClanLocks;
    void Take(const std::shared_ptr<const QV_User>& holder, const Times& times, const std::string& callers);

    int64_t Now() const; // by the servers' clock

    static constexpr int64_t TimeOffset = 10;
    int64_t m_ahead = 0; // seconds by which the game's clock went before theirs when they told of it
};

class QV_ClanLocks
{
public:
    std::vector<QV_ClanLock> locks;

    /// Refreshes the key's lock while that is valid; otherwise a new one takes its place.
    const QV_ClanLock& AddLock(const std::shared_ptr<const QV_User>& user, const std::string& key, bool newLock,
                               const QV_ClanLock::Times& times, const std::string& tag);
    void RemoveLock(const std::string& key);
    /// Null where there is none. It may have expired.
    const QV_ClanLock* GetLock(const std::string& key) const;
    bool IsLocked(const std::string& key) const;
    bool IsLockedByYou(const std::string& key) const;
    void Update();
    void Clear() { locks.clear(); }
};
