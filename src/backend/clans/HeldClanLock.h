// The lock of one thing that the members of the player's clan share: while one of them holds it, nobody else gets it.
// It is given back when this goes away, also where the servers grant it only afterwards.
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
        Refused,     // somebody else has it, or he may not
        Unreachable, // there is no network, or he is in no clan
        Failed       // the servers made a mistake, or said nothing in time
    };
    struct Answer
    {
        Result result = Result::Failed;
        const QV_ClanLock* lock = nullptr; // as the servers know it; of a refusal, the other one's. It may be null
        int code = 0;
        std::string message;
    };
    /// Comes exactly once, never before the caller has gone on, and not at all once the lock is given up.
    using Callback = std::function<void(const Answer&)>;

    HeldClanLock() = default;
    /// Nobody waits for longer than the lock would last.
    HeldClanLock(const std::string& key, int64_t seconds, Callback callback);
    HeldClanLock(const std::string& key, int64_t seconds, double longestWait, Callback callback);
    HeldClanLock(HeldClanLock&& other) noexcept = default;
    HeldClanLock& operator=(HeldClanLock&& other) noexcept;
    ~HeldClanLock() { Release(); }

    void Release();
    /// The lock stays as it is at the servers: it belongs to somebody else, or the player gives it back himself.
    void Forget();
    /// Until whoever wants it has heard the answer.
    bool IsAsked() const;
    /// Until it runs out.
    bool IsHeld() const;
    /// Null while it isn't there.
    const QV_ClanLock* Lock() const;

private:
    struct Request;
    std::shared_ptr<Request> m_request;
};
