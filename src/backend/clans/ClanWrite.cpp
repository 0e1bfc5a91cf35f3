#include "backend/clans/ClanWrite.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/HeldClanLock.h"
#include "backend/clans/QV_Clan.h"
#include "engine/net/MainThread.h"
#include "engine/scene/UnscaledWait.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

namespace {

constexpr int64_t lockSeconds = 60;

struct Work
{
    std::string lock, tag;
    std::vector<std::string> keys;
    ClanWrite::Merge merge;
    ClanWrite::Callback callback;
    double end = Time::UnscaledNow() + static_cast<double>(lockSeconds);

    HeldClanLock held;
    std::optional<HeldClanLock::Result> lockResult;
    std::string error;       // of the last question
    ClanWrite::Texts shared; // as it was when the servers answered: what is asked besides may come late
    enum
    {
        Waits,
        Worked,
        Failed
    } reply = Waits;
    std::vector<Connection> listening;

    Work(std::string key, std::vector<std::string> read, ClanWrite::Merge change, ClanWrite::Callback answer);
    ~Work() { End(false); } // also where the game has left its servers meanwhile
    void End(bool isWritten);

    bool IsNext() const;
    bool IsLate() const { return Time::UnscaledNow() >= end; }
    void Listen();
    Until Reply()
    {
        return Until([this] { return reply != Waits || IsLate(); });
    }
    bool HasClan(const std::shared_ptr<QV_Clan>& clan) const { return Backend::Instance()->PlayersClan() == clan; }
};

/// A lock keeps out others, but not this game itself: its own changes of the same wait for each other.
auto& works = *new std::vector<const Work*>;

Work::Work(std::string key, std::vector<std::string> read, ClanWrite::Merge change, ClanWrite::Callback answer)
    : lock(std::move(key)), keys(std::move(read)), merge(std::move(change)), callback(std::move(answer))
{
    static int count = 0;
    tag = "ClanWrite#" + std::to_string(++count);
    works.push_back(this);
}

void Work::End(bool isWritten)
{
    std::erase(works, this);
    listening.clear();
    held.Release();
    if (const ClanWrite::Callback answer = std::exchange(callback, nullptr)) answer(isWritten);
}

bool Work::IsNext() const
{
    return *std::ranges::find(works, lock, [](const Work* work) { return work->lock; }) == this;
}

void Work::Listen()
{
    const auto succeed = [this](const std::shared_ptr<QV_Clan>&, const ClanWrite::Texts& saved, Message whose) {
        if (whose == tag) reply = Worked, shared = saved;
    };
    const auto fail = [this](int, Message message, Message whose) {
        if (whose == tag) reply = Failed, error = message;
    };
    listening.push_back(Backend::OnGetClanSavedDataSuccessEvent.Connect(succeed));
    listening.push_back(Backend::OnUpdateClanSavedDataSuccessEvent.Connect(succeed));
    for (auto* failure : {&Backend::OnGetClanSavedDataFailureEvent, &Backend::OnUpdateClanSavedDataFailureEvent,
                          &Backend::OnNetworkFailureEvent, &Backend::OnServerErrorEvent})
        listening.push_back(failure->Connect(fail));
}

/// Whoever has the lock now needs it for a moment only.
Routine TakeLock(std::shared_ptr<Work> work)
{
    constexpr double pause = 1.0;
    using enum HeldClanLock::Result;
    do {
        if (work->lockResult) co_await UnscaledSeconds(pause);
        work->lockResult.reset();
        work->held = HeldClanLock(work->lock, lockSeconds,
                                  [work = work.get()](const auto& answer) { work->lockResult = answer.result; });
        co_await Until([work] { return work->lockResult.has_value(); });
    } while (work->lockResult == Refused && !work->IsLate());
}

Routine Do(std::shared_ptr<Work> work)
{
    const std::shared_ptr<QV_Clan> clan = Backend::Instance()->PlayersClan();
    if (!work->IsNext()) co_await Until([work] { return work->IsNext(); });
    co_await TakeLock(work);
    if (!work->held.IsHeld() || !work->HasClan(clan)) co_return work->End(false);

    work->Listen();
    Backend::Instance()->GetClanSavedData(clan, work->keys, work->tag);
    co_await work->Reply();
    const bool isRead = work->reply == Work::Worked || work->error == "E_STORAGE_NO_STATE";
    if (!isRead || !work->HasClan(clan)) co_return work->End(false);

    const ClanWrite::Texts changes = work->merge(work->shared);
    if (changes.empty()) co_return work->End(true);
    work->reply = Work::Waits;
    Backend::Instance()->UpdateClanSavedData(changes, work->tag);
    co_await work->Reply();
    const bool isWritten = work->reply == Work::Worked;
    std::vector<std::string> changed;
    for (const auto& [key, text] : changes) changed.push_back(key);
    if (isWritten && clan->IsChatConnected()) clan->chatHandler->SendClanSaveDataRefresh(changed, work->tag);
    work->End(isWritten);
}

}

void ClanWrite::Run(const std::string& lock, const std::vector<std::string>& keys, Merge merge, Callback callback)
{
    Backend* backend = Backend::Instance();
    if (backend && backend->PlayersClan())
        backend->StartRoutine(Do(std::make_shared<Work>(lock, keys, std::move(merge), std::move(callback))));
    else if (callback)
        MainThread::Post([callback = std::move(callback)] { callback(false); });
}
