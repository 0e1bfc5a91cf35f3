#include "backend/clans/ClanWrite.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/HeldClanLock.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Random.h"
#include "engine/net/MainThread.h"
#include "engine/scene/UnscaledWait.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

namespace {

// `lockSeconds`: how long the player wants to hold the lock, and also the longest time that the servers let the player
// wait for it. `spareSeconds`: how much longer the whole change may take, for reading and writing
constexpr int64_t lockSeconds = 60, spareSeconds = 15;

/// The servers' answer to a request, which may not have come yet.
struct Said
{
    enum
    {
        Waits,
        Worked,
        Failed
    } state = Waits;
    std::string error;
    // a copy of the shared data at the time of the answer, since other answers may change it later
    ClanWrite::Texts shared;
};

struct Work
{
    std::string lock;
    std::vector<std::string> keys;
    ClanWrite::Merge merge;
    ClanWrite::Callback callback;
    double end = Time::UnscaledNow() + static_cast<double>(lockSeconds + spareSeconds);

    HeldClanLock held;
    std::optional<HeldClanLock::Result> lockResult;

    Work(std::string key, std::vector<std::string> read, ClanWrite::Merge change, ClanWrite::Callback answer);
    // reports a failure if the change hasn't ended yet, for example because the game has left its servers
    ~Work() { End(false); }
    void End(bool isWritten);

    bool IsNext() const;
    bool IsLate() const { return Time::UnscaledNow() >= end; }
    Until UntilAnswered(const std::shared_ptr<Said>& reply)
    {
        return Until([this, reply] { return reply->state != Said::Waits || IsLate(); });
    }
    bool HasClan(const std::shared_ptr<QV_Clan>& clan) const { return Backend::PlayersClan() == clan; }
};

/// All changes that haven't ended yet. Two changes with the same lock must wait for each other, since the lock only
/// keeps out other players' games.
auto& works = *new std::vector<const Work*>;

Work::Work(std::string key, std::vector<std::string> read, ClanWrite::Merge change, ClanWrite::Callback answer)
    : lock(std::move(key)), keys(std::move(read)), merge(std::move(change)), callback(std::move(answer))
{
    works.push_back(this);
}

void Work::End(bool isWritten)
{
    std::erase(works, this);
    held.Release();
    if (const ClanWrite::Callback answer = std::exchange(callback, nullptr)) answer(isWritten);
}

bool Work::IsNext() const
{
    return *std::ranges::find(works, lock, [](const Work* work) { return work->lock; }) == this;
}

ReplyTag TagForReply(const std::shared_ptr<Said>& reply, const auto& succeeded, const Backend::Failure& failed)
{
    const auto take = [reply](const std::shared_ptr<QV_Clan>&, const ClanWrite::Texts& saved) {
        *reply = {.state = Said::Worked, .error = {}, .shared = saved};
    };
    return ReplyTag("ClanWrite")
        .Either(succeeded, take, [reply] { reply->state = Said::Failed; })
        .When(failed, [reply](int, Message message) { reply->error = message; });
}

/// Takes the lock. If another member holds it, this tries again without telling the player, since others need it only
/// briefly.
Routine AcquireLock(std::shared_ptr<Work> work)
{
    // limits for a random pause in seconds: games that have asked for the lock together shouldn't all ask again at once
    constexpr float shortest = 0.1f, longest = 1.0f;
    using enum HeldClanLock::Result;
    do {
        if (work->lockResult) co_await UnscaledSeconds(Random::Range(shortest, longest));
        work->lockResult.reset();
        work->held = HeldClanLock(work->lock, lockSeconds,
                                  [work = work.get()](const auto& answer) { work->lockResult = answer.result; });
        co_await Until([work] { return work->lockResult.has_value(); });
    } while (work->lockResult == Refused && !work->IsLate());
}

Routine CarryOut(std::shared_ptr<Work> work)
{
    const std::shared_ptr<QV_Clan> clan = Backend::PlayersClan();
    if (!work->IsNext()) co_await Until([work] { return work->IsNext(); });
    co_await AcquireLock(work);
    if (!work->held.IsHeld() || !work->HasClan(clan)) co_return work->End(false);

    const auto read = std::make_shared<Said>(), written = std::make_shared<Said>();
    Backend::Instance()->clanData.GetClanSavedData(
        clan, work->keys,
        TagForReply(read, Backend::OnGetClanSavedDataSuccessEvent, Backend::OnGetClanSavedDataFailureEvent));
    co_await work->UntilAnswered(read);
    const bool isRead = read->state == Said::Worked || read->error == "E_STORAGE_NO_STATE";
    if (!isRead || !work->HasClan(clan)) co_return work->End(false);

    const ClanWrite::Texts changes = work->merge(read->shared);
    if (changes.empty()) co_return work->End(true);
    Backend::Instance()->clanData.UpdateClanSavedData(
        changes,
        TagForReply(written, Backend::OnUpdateClanSavedDataSuccessEvent, Backend::OnUpdateClanSavedDataFailureEvent));
    co_await work->UntilAnswered(written);
    const bool isWritten = written->state == Said::Worked;
    std::vector<std::string> changed;
    for (const auto& [key, text] : changes) changed.push_back(key);
    if (isWritten && clan->IsChatConnected()) clan->chatHandler->SendClanSaveDataRefresh(changed, "ClanWrite");
    work->End(isWritten);
}

}

std::string ClanWrite::TextAt(const Texts& saved, const std::string& key)
{
    const auto found = saved.find(key);
    return found == saved.end() ? std::string() : found->second;
}

void ClanWrite::Run(const std::string& lock, const std::vector<std::string>& keys, Merge merge, Callback callback)
{
    if (Backend::PlayersClan())
        Backend::Instance()->StartRoutine(
            CarryOut(std::make_shared<Work>(lock, keys, std::move(merge), std::move(callback))));
    else if (callback)
        MainThread::Post([callback = std::move(callback)] { callback(false); });
}
