#include "backend/clans/HeldClanLock.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_ClanLocks.h"
#include "engine/net/MainThread.h"
#include "engine/scene/UnscaledWait.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

/// A lock that is being released. A new request for the same lock must wait until the servers have confirmed that: if
/// the requests overtook each other, the new lock would be lost at once.
class LeavingLock
{
public:
    explicit LeavingLock(std::string key) : m_key(std::move(key)) { keys.push_back(m_key); }
    LeavingLock(const LeavingLock&) = delete;
    LeavingLock& operator=(const LeavingLock&) = delete;
    ~LeavingLock() { keys.erase(std::ranges::find(keys, m_key)); }

    static bool IsOneOf(const std::string& key) { return std::ranges::find(keys, key) != keys.end(); }
    static Routine ReleaseLock(std::string key);

private:
    static inline auto& keys = *new std::vector<std::string>;
    std::string m_key;
};

/// Releases the lock. If the request gets lost, it is sent once more.
Routine LeavingLock::ReleaseLock(std::string key)
{
    constexpr double longestWait = 20.0, pause = 1.0;
    enum class State : int
    {
        Waits,
        Answered,
        Lost
    };
    const LeavingLock leaving(key);
    for (int tries = 2; tries > 0; --tries) {
        if (!Backend::PlayersClan()) co_return;
        const auto state = std::make_shared<State>(State::Waits);
        const auto answered = [state](const auto&...) { *state = State::Answered; };
        const auto lost = [state] {
            if (*state == State::Waits) *state = State::Lost;
        };
        Backend::Instance()->clanData.ReleaseLock(key, true,
                                                  ReplyTag(key)
                                                      .Either(Backend::OnReleaseClanLockSuccessEvent, answered, lost)
                                                      .When(Backend::OnReleaseClanLockFailureEvent, answered));
        co_await Within(longestWait, [state] { return *state != State::Waits; });
        if (*state != State::Lost) co_return;
        co_await UnscaledSeconds(pause);
    }
}

/// A request for a lock. It exists until the servers have answered, even if nobody wants the lock any more; a lock that
/// is granted too late is released.
struct HeldClanLock::Request
{
    std::string key;
    int64_t seconds = 0;
    Callback callback; // null after the call, or if the lock isn't wanted any more
    bool hasAnswer = false, isGivenUp = false;
    Answer answer;
    std::optional<QV_ClanLock> lock; // the lock as the servers' answer describes it

    void Take(Result result, const QV_ClanLock* told, int code, Message message)
    {
        if (hasAnswer) return;
        hasAnswer = true;
        if (told) lock = *told;
        answer = {result, lock ? &*lock : nullptr, code, message};
    }
    void CallBack();
    bool IsGranted() const { return hasAnswer && answer.result == Result::Held; }
    void ReleaseLock() const
    {
        if (Backend::PlayersClan()) Backend::Instance()->StartRoutine(LeavingLock::ReleaseLock(key));
    }
    static void Ask(const std::shared_ptr<Request>& request);
    static Routine Run(std::shared_ptr<Request> request, double longestWait);
    /// Reports a failure if the game disconnects from its servers before the answer.
    struct Ending
    {
        std::shared_ptr<Request> request;
        ~Ending()
        {
            request->Take(Result::Unreachable, nullptr, 0, "NO_SERVER");
            if (request->callback) MainThread::Post([request = request] { request->CallBack(); });
        }
    };
};

void HeldClanLock::Request::Ask(const std::shared_ptr<Request>& request)
{
    const auto grant = [request](const QV_ClanLock* told, Message) { request->Take(Result::Held, told, 0, {}); };
    const auto refuse = [request](const QV_ClanLock* told, int code, Message message) {
        const bool isTaken = code == -140011 || message == "E_GROUP_STATE_LOCK_FAILED";
        request->Take(isTaken ? Result::Refused : Result::Failed, told, code, message);
    };
    const auto unplug = [request](int code, Message message) {
        request->Take(Result::Unreachable, nullptr, code, message);
    };
    const auto fail = [request] { request->Take(Result::Failed, nullptr, 0, "NO_ANSWER"); };
    Backend::Instance()->clanData.AcquireLock(request->key, request->seconds,
                                              ReplyTag(request->key)
                                                  .Either(Backend::OnAcquireClanLockSuccessEvent, grant, fail)
                                                  .When(Backend::OnAcquireClanLockFailureEvent, refuse)
                                                  .When(Backend::OnNetworkFailureEvent, unplug));
}

void HeldClanLock::Request::CallBack()
{
    if (const Callback told = std::exchange(callback, nullptr)) told(answer);
}

Routine HeldClanLock::Request::Run(std::shared_ptr<Request> request, double longestWait)
{
    const Ending ending{request};
    const double end = Time::UnscaledNow() + static_cast<double>(request->seconds);
    if (LeavingLock::IsOneOf(request->key)) co_await Until([request] { return !LeavingLock::IsOneOf(request->key); });
    Ask(request);
    co_await Within(longestWait, [request] { return request->hasAnswer; });
    if (!request->hasAnswer) {
        request->answer = {.result = Result::Failed, .message = "NO_ANSWER"};
        request->isGivenUp = true;
        request->CallBack();
        co_await Within(end - Time::UnscaledNow(), [request] { return request->hasAnswer; });
    }
    // True if the player had the lock before the request: it isn't released, since the player's other device may be
    // using it. A new lock is released if the answer came too late or got lost; otherwise, it would keep out others
    // until it expires.
    const bool isOld = request->IsGranted() && request->lock && !request->lock->IsNew;
    const bool mayBeNew = request->hasAnswer && request->answer.result != Result::Refused && !isOld;
    if (mayBeNew && (request->isGivenUp || !request->IsGranted())) request->ReleaseLock();
    if (!request->isGivenUp) request->CallBack();
}

HeldClanLock::HeldClanLock(const std::string& key, int64_t seconds, Callback callback)
    : HeldClanLock(key, seconds, static_cast<double>(seconds), std::move(callback))
{}

HeldClanLock::HeldClanLock(const std::string& key, int64_t seconds, double longestWait, Callback callback)
    : m_request(std::make_shared<Request>())
{
    m_request->key = key;
    m_request->seconds = seconds;
    m_request->callback = std::move(callback);
    if (Backend::PlayersClan()) {
        Backend::Instance()->StartRoutine(Request::Run(m_request, longestWait));
        return;
    }
    m_request->Take(Result::Unreachable, nullptr, 0, "NO_CLAN");
    MainThread::Post([request = m_request] { request->CallBack(); });
}

HeldClanLock& HeldClanLock::operator=(HeldClanLock&& other) noexcept
{
    if (this == &other) return *this;
    const bool isAskedAnew = m_request && other.m_request && m_request->key == other.m_request->key;
    isAskedAnew ? Forget() : Release(); // if the lock was requested anew, releasing it now would take it away again
    m_request = std::move(other.m_request);
    return *this;
}

void HeldClanLock::Release()
{
    const std::shared_ptr<Request> request = std::exchange(m_request, nullptr);
    if (!request) return;
    request->callback = nullptr;
    if (!std::exchange(request->isGivenUp, true) && request->IsGranted()) request->ReleaseLock();
}

void HeldClanLock::Forget()
{
    if (m_request) m_request->callback = nullptr;
    m_request = nullptr;
}

bool HeldClanLock::IsAsked() const { return m_request && m_request->callback; }

const QV_ClanLock* HeldClanLock::Lock() const
{
    const bool isThere = m_request && m_request->IsGranted() && !m_request->isGivenUp;
    return isThere && m_request->lock ? &*m_request->lock : nullptr;
}

bool HeldClanLock::IsHeld() const { return Lock() && !Lock()->IsExpired(); }
