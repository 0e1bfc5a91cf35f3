#include "backend/clans/HeldClanLock.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_ClanLocks.h"
#include "engine/net/MainThread.h"
#include "engine/scene/UnscaledWait.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

/// Locks that are on their way back. Whoever asks for the same one before the servers have answered could get it and
/// lose it in the same moment, since requests overtake each other.
class LeavingLock
{
public:
    explicit LeavingLock(std::string key) : m_key(std::move(key)) { keys.push_back(m_key); }
    LeavingLock(const LeavingLock&) = delete;
    LeavingLock& operator=(const LeavingLock&) = delete;
    ~LeavingLock() { keys.erase(std::ranges::find(keys, m_key)); }

    static bool IsOneOf(const std::string& key) { return std::ranges::find(keys, key) != keys.end(); }
    static Routine GiveBack(std::string key, std::string tag);

private:
    static inline auto& keys = *new std::vector<std::string>;
    std::string m_key;
};

/// The request may get lost on its way, so there is a second one.
Routine LeavingLock::GiveBack(std::string key, std::string tag)
{
    constexpr double longestWait = 20.0, pause = 1.0;
    const LeavingLock leaving(key);
    bool isAnswered = false, isLost = false;
    std::vector<Connection> listening;
    for (auto* failure : {&Backend::OnNetworkFailureEvent, &Backend::OnServerErrorEvent})
        listening.push_back(failure->Connect([&](int, Message, Message whose) { isLost |= whose == tag; }));
    listening.push_back(Backend::OnReleaseClanLockFailureEvent.Connect(
        [&](int, Message, Message whose) { isAnswered |= whose == tag; }));
    listening.push_back(
        Backend::OnReleaseClanLockSuccessEvent.Connect([&](Message, Message whose) { isAnswered |= whose == tag; }));
    Backend::Instance()->ReleaseLock(key, true, tag);
    co_await Within(longestWait, [&] { return isAnswered || isLost; });
    if (isAnswered || !std::exchange(isLost, false)) co_return;
    co_await UnscaledSeconds(pause);
    if (!Backend::Instance() || !Backend::Instance()->PlayersClan()) co_return;
    Backend::Instance()->ReleaseLock(key, true, tag);
    co_await Within(longestWait, [&] { return isAnswered || isLost; });
}

/// It outlives whoever wanted the lock until the servers have answered: what they grant too late is given back.
struct HeldClanLock::Request
{
    std::string key, tag;
    int64_t seconds = 0;
    Callback callback; // null once he has heard, or doesn't want it any more
    bool hasAnswer = false, isGivenUp = false;
    Answer answer;
    std::optional<QV_ClanLock> lock; // of the answer
    std::vector<Connection> listening;

    void Take(Result result, const QV_ClanLock* told, int code, Message message)
    {
        if (hasAnswer) return;
        hasAnswer = true;
        if (told) lock = *told;
        answer = {result, lock ? &*lock : nullptr, code, message};
    }
    void Listen();
    void Tell();
    bool IsGranted() const { return hasAnswer && answer.result == Result::Held; }
    void GiveBack() const
    {
        Backend* backend = Backend::Instance();
        if (backend && backend->PlayersClan()) backend->StartRoutine(LeavingLock::GiveBack(key, tag));
    }
    static Routine Run(std::shared_ptr<Request> request, double longestWait);
};

void HeldClanLock::Request::Listen()
{
    listening.push_back(
        Backend::OnAcquireClanLockSuccessEvent.Connect([this](const QV_ClanLock* told, Message, Message whose) {
            if (whose == tag) Take(Result::Held, told, 0, {});
        }));
    listening.push_back(Backend::OnAcquireClanLockFailureEvent.Connect(
        [this](const QV_ClanLock* told, int code, Message message, Message whose) {
            const bool isTaken = code == -140011 || message == "E_GROUP_STATE_LOCK_FAILED";
            if (whose == tag) Take(isTaken ? Result::Refused : Result::Failed, told, code, message);
        }));
    const auto fail = [this](Result result) {
        return [this, result](int code, Message message, Message whose) {
            if (whose == tag) Take(result, nullptr, code, message);
        };
    };
    listening.push_back(Backend::OnNetworkFailureEvent.Connect(fail(Result::Unreachable)));
    listening.push_back(Backend::OnServerErrorEvent.Connect(fail(Result::Failed)));
}

void HeldClanLock::Request::Tell()
{
    if (const Callback told = std::exchange(callback, nullptr)) told(answer);
}

Routine HeldClanLock::Request::Run(std::shared_ptr<Request> request, double longestWait)
{
    const double end = Time::UnscaledNow() + static_cast<double>(request->seconds);
    if (LeavingLock::IsOneOf(request->key)) co_await Until([request] { return !LeavingLock::IsOneOf(request->key); });
    request->Listen();
    Backend::Instance()->AcquireLock(request->key, request->seconds, request->tag);
    co_await Within(longestWait, [request] { return request->hasAnswer; });
    if (!request->hasAnswer) {
        request->answer = {.result = Result::Failed, .message = "NO_ANSWER"};
        request->isGivenUp = true;
        request->Tell();
        co_await Within(end - Time::UnscaledNow(), [request] { return request->hasAnswer; });
    }
    request->listening.clear();
    // Where their answer got lost, he may have it without knowing: it would keep out the others until it ends.
    const bool mayBeHis = request->hasAnswer && request->answer.result != Result::Refused;
    if (mayBeHis && (request->isGivenUp || !request->IsGranted())) request->GiveBack();
    if (!request->isGivenUp) request->Tell();
}

HeldClanLock::HeldClanLock(const std::string& key, int64_t seconds, Callback callback)
    : HeldClanLock(key, seconds, static_cast<double>(seconds), std::move(callback))
{}

HeldClanLock::HeldClanLock(const std::string& key, int64_t seconds, double longestWait, Callback callback)
    : m_request(std::make_shared<Request>())
{
    static int count = 0;
    m_request->key = key;
    m_request->tag = key + "#" + std::to_string(++count); // an earlier request for it may still be answered
    m_request->seconds = seconds;
    m_request->callback = std::move(callback);
    Backend* backend = Backend::Instance();
    if (backend && backend->PlayersClan()) {
        backend->StartRoutine(Request::Run(m_request, longestWait));
        return;
    }
    m_request->Take(Result::Unreachable, nullptr, 0, "NO_CLAN");
    MainThread::Post([request = m_request] { request->Tell(); });
}

HeldClanLock& HeldClanLock::operator=(HeldClanLock&& other) noexcept
{
    if (this != &other) Release();
    m_request = std::move(other.m_request);
    return *this;
}

void HeldClanLock::Release()
{
    const std::shared_ptr<Request> request = std::exchange(m_request, nullptr);
    if (!request) return;
    request->callback = nullptr;
    if (!std::exchange(request->isGivenUp, true) && request->IsGranted()) request->GiveBack();
}

void HeldClanLock::Forget()
{
    if (m_request) m_request->callback = nullptr;
    m_request = nullptr;
}

bool HeldClanLock::IsAsked() const { return m_request && !m_request->hasAnswer && !m_request->isGivenUp; }

const QV_ClanLock* HeldClanLock::Lock() const
{
    const bool isThere = m_request && m_request->hasAnswer && m_request->answer.result == Result::Held;
    return isThere && m_request->lock ? &*m_request->lock : nullptr;
}

bool HeldClanLock::IsHeld() const { return Lock() && !Lock()->IsExpired(); }
