// The lock of something that the members of the player's clan share: only one member can hold it at a time. It is
// released when this object is destroyed, even if the servers grant it only afterwards.
//
//     m_lock = HeldClanLock("ENLIST", 120, Bind(this, &AllianceWarManager::OnLock));
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

struct QV_ClanLock;

class HeldClanLock
{
public:
    enum class Result : int
    {
        Held,
        Refused,     // another member holds the lock, or the player has no right to it
        Unreachable, // there is no network, or the player is in no clan
        Failed       // the servers made a mistake, or said nothing in time
    };
    struct Answer
    {
        Result result = Result::Failed;
        // the servers' record of the lock; after a refusal, that of its holder. May be null
        const QV_ClanLock* lock = nullptr;
        int code = 0;
        std::string message;
    };
    /// Called with the answer to the request for the lock: exactly once, and only after the constructor's caller has
    /// continued. Not called if this object is destroyed before the answer.
    using Callback = std::function<void(const Answer&)>;

    HeldClanLock() = default;
    /// Requests the lock for `seconds`. The callback is called after `longestWait` seconds at the latest. The
    /// constructor without `longestWait` waits for the answer as long as the lock would last.
    HeldClanLock(const std::string& key, int64_t seconds, Callback callback);
    HeldClanLock(const std::string& key, int64_t seconds, double longestWait, Callback callback);
    HeldClanLock(HeldClanLock&& other) noexcept = default;
    HeldClanLock& operator=(HeldClanLock&& other) noexcept;
    ~HeldClanLock() { Release(); }

    void Release();
    /// Ends this object's control of the lock without releasing it at the servers, because it belongs to somebody else
    /// or is released in another way.
    void Forget();
    /// Whether the lock was requested and the callback hasn't been called yet.
    bool IsAsked() const;
    /// Whether the lock was granted and hasn't expired.
    bool IsHeld() const;
    /// Returns the servers' record of the lock; null if the lock isn't held.
    const QV_ClanLock* Lock() const;

private:
    struct Request;
    std::shared_ptr<Request> m_request;
};
