/*
 * Sends requests for what a clan's members share: saved texts, locks, scores and the wallet. A
 * method first checks that the player may ask, then obtains a gate from InitialCheck and sends
 * only if it gets one. Answers are copied into the clan's record, found by RecordOf, before the
 * events are raised, so listeners see the new state. Most requests carry their own handlers in the
 * tag; wallet requests and the release of the whole clan's lock rely on those that Listen adds, so
 * Listen must have run before them.
 */
#include "backend/async/ClanDataRequests.h"

#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/Reply.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/Text.h"

#include <set>

using Backend = QV_AsyncMultiplayer;
namespace Groups = Vantorix::Events::Groups;

static constexpr const char* latestVersion = "latest";

/// Erases the text with this key. If the key is a league's id, erases all texts whose keys begin with it.
static void EraseAll(QV_Clan::Texts& saved, const std::string& asked)
{
    // The keys are collected first, since erasing inside the loop would invalidate its iterator.
    // Asked for "L1", this erases "L1" and "L1:a" but not "L10".
    std::vector<std::string> keys;
    for (const auto& [key, text] : saved)
        if (key == asked || key.starts_with(asked + ":")) keys.push_back(key);
    for (const std::string& key : keys) saved.erase(key);
}

namespace {

/// A question for a clan's shared texts, until it is answered.
struct Question
{
    QV_AsyncEvents::Clan clan;
    std::set<std::string> written; // keys whose texts this game has changed since it asked
};
// The pointers are weak: a question lives as long as the handlers of its request hold it, and
// needs no explicit removal when they are gone.
auto& questions = *new std::vector<std::weak_ptr<Question>>;

std::shared_ptr<Question> Ask(const QV_AsyncEvents::Clan& clan)
{
    // Forgets questions whose handlers are gone, so that the list doesn't grow with each request.
    std::erase_if(questions, [](const auto& question) { return question.expired(); });
    const auto question = std::make_shared<Question>(clan);
    questions.push_back(question);
    return question;
}

/// Notes that answers to earlier questions may not contain this change yet.
void NoteChange(const QV_AsyncEvents::Clan& clan, const std::string& key)
{
    // Clans are compared by pointer, so this relies on both sides using the same record.
    for (const auto& each : questions)
        if (const auto question = each.lock(); question && question->clan == clan) question->written.insert(key);
}

}

bool ClanDataRequests::IsAboutPlayersClan(const VXException& exception) const
{
    // A failure names no clan, so it is recognized by the clan's id in the path of the failed
    // request.
    return m_backend.player && m_backend.player->HasJoinedClan() &&
           ::Text::Contains(exception.path, m_backend.player->clan->id);
}

void ClanDataRequests::Listen(Connections& listening)
{
    // This is the lock of the whole clan; locks with a key are removed in the handlers of
    // ReleaseLock.
    listening.Add(Groups::Lock::OnGroupUnlockSuccess, &m_backend, [this](GroupRef group, UserRef, Tag tag) {
        m_backend.clans.RecordOf(*group)->lockData.reset();
        Backend::OnSuccess(tag);
        OnReleaseClanLockSuccessEvent({}, tag);
    });
    m_backend.ListenForFailure(Groups::Lock::OnGroupUnlockFailed, OnReleaseClanLockFailureEvent);

    // Makes the handler for one kind of wallet answer. The event is captured by reference, so it
    // must be one that outlives the listening, as this object's own events are meant to.
    // `hasChanged` is false for a mere fetch, so that OnClanWalletUpdatedEvent is raised only
    // after a payment, and only for the player's own clan.
    const auto tellWallet = [this](auto& event, bool hasChanged) {
        return [this, &event, hasChanged](VXGroupWallet& wallet, Tag tag) {
            const Clan clan = m_backend.clans.RecordOf(*wallet.parent);
            // Copied before any event, so that listeners find the new balance in the record.
            clan->wallet.CopyFrom(wallet);
            Backend::OnSuccess(tag);
            event(clan->wallet, tag);
            if (hasChanged && clan == Backend::PlayersClan()) OnClanWalletUpdatedEvent(clan->wallet, tag);
        };
    };
    listening.Add(Groups::Wallet::OnGroupWalletRetrieved, &m_backend, tellWallet(OnGetClanWalletSuccessEvent, false));
    m_backend.ListenForFailure(Groups::Wallet::OnGroupWalletRetrievalFailed, OnGetClanWalletFailureEvent);
    listening.Add(Groups::Wallet::OnGroupWalletCredited, &m_backend, tellWallet(OnClanWalletCreditSuccessEvent, true));
    m_backend.ListenForFailure(Groups::Wallet::OnGroupWalletCreditFailed, OnClanWalletCreditFailureEvent);
    listening.Add(Groups::Wallet::OnGroupWalletDebited, &m_backend, tellWallet(OnClanWalletDebitSuccessEvent, true));
    m_backend.ListenForFailure(Groups::Wallet::OnGroupWalletDebitFailed, OnClanWalletDebitFailureEvent);
}

// --- Saved data

void ClanDataRequests::GetClanSavedData(const Clan& clan, const std::vector<std::string>& keys, Tag tag)
{
    if (!m_backend.clans.CanAskClans() || !clan || clan->id.empty()) return;
    // Merges an answer into the record without undoing newer changes. If the game asks for "war"
    // and meanwhile saves "2" there, an answer that still says "1" is overruled: the key is in
    // `written`, so the "2" from `before` is put back. Capturing the question keeps it alive until
    // the request's handlers are gone.
    const auto keep = [keys, question = Ask(clan)](Clan& record, const VXGroupState& state) {
        // Must be copied before anything is erased, as the player's own changes are restored from
        // it.
        const QV_Clan::Texts before = record->savedData;
        // an answer to a request without keys contains all texts, so the old ones are dropped
        if (keys.empty()) record->savedData.clear();
        // The answer doesn't mention texts that were deleted at the backend, so the old ones must
        // go first or they would stay forever.
        for (const std::string& key : keys) EraseAll(record->savedData, key);
        for (const VXAppStateEntry& entry : state.entries)
            if (!entry.value.empty()) record->savedData[entry.key] = entry.value;
        // A key that the game has deleted meanwhile isn't in `before`, so it is erased here and
        // stays deleted.
        for (const std::string& key : question->written) {
            record->savedData.erase(key);
            if (const auto own = before.find(key); own != before.end()) record->savedData[key] = own->second;
        }
    };
    // Fetches the members of the player's own clan if the record has none yet. It runs after
    // failures too, so a clan without saved texts still gets its members.
    const auto lookAtMembers = [this](const Clan& record) {
        if (record == Backend::PlayersClan() && record->members.empty())
            m_backend.clans.GetClanMembers(false, ClanRequests::clanTag);
    };
    const auto take = [=, this, tag = tag](GroupRef group, Text, const VXGroupState& state) {
        Clan record = m_backend.clans.RecordOf(*group);
        keep(record, state);
        Backend::OnSuccess(tag);
        OnGetClanSavedDataSuccessEvent(record, record->savedData, tag);
        lookAtMembers(record);
    };
    const auto fail = [=, this, tag = tag](const VXException& exception) {
        Clan record = m_backend.clans.RecordOf(*clan->ToBackend());
        // This error is treated as an empty answer to the keys asked for: their old texts are
        // dropped, except for the game's own newer changes. The failure is still reported below.
        // Without keys the record is left as it is.
        if (exception.err_str == "E_STORAGE_NO_STATE" && !keys.empty()) keep(record, {});
        lookAtMembers(record);
        Backend::FailureHandler(OnGetClanSavedDataFailureEvent, tag)(exception);
    };
    // No list of keys asks for all texts, which is why `keep` then clears the whole record.
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        clan->ToBackend()->FetchGroupState(
            *m_backend.currentPlayerUser, latestVersion, keys.empty() ? std::nullopt : std::optional(keys),
            tag.When(Groups::Storage::OnGroupStateRetrieved, Bind(&m_backend, take))
                .When(Groups::Storage::OnGroupStateRetrievalFailed, Bind(&m_backend, fail)));
}

void ClanDataRequests::UpdateClanSavedData(const TextMap& dataToUpdate, Tag tag)
{
    if (!m_backend.clans.IsInClan()) return;
    TextMap states;
    // An empty value means deletion, which is written as a minus before the key: "war" with an
    // empty text becomes "-war".
    for (const auto& [key, value] : dataToUpdate) states[(value.empty() ? "-" : "") + key] = value;
    WriteSavedData(m_backend.player->clan, states, tag);
}

void ClanDataRequests::UpdateOtherClanSaveData(const Clan& other_clan, const TextMap& dataToUpdate, Tag tag)
{
    // The player's own clan is refused here. The keys are passed on as they are, so to delete a
    // text the caller must put the minus there.
    if (m_backend.clans.CanAskClans() && other_clan && other_clan->IsValid() && other_clan != m_backend.player->clan)
        WriteSavedData(other_clan, dataToUpdate, tag);
}

/// Writes texts that the clan's members share, by their keys. A minus before a key deletes its text.
void ClanDataRequests::WriteSavedData(const Clan& clan, const TextMap& states, Tag tag)
{
    // Without changes there is nothing to send, and no event is raised either.
    if (states.empty()) return;
    const auto take = [this, states, tag = tag](GroupRef group, Text, const VXGroupState& state) {
        const Clan record = m_backend.clans.RecordOf(*group);
        // Takes the texts from the answer, not from the request, so the record holds what the
        // backend reports.
        for (const VXAppStateEntry& entry : state.entries)
            if (!entry.value.empty()) record->savedData[entry.key] = entry.value;
        for (const auto& [key, value] : states)
            if (key.starts_with('-')) record->savedData.erase(key.substr(1));
        // Adding true to the start cuts off the minus: "-war" and "war" both note "war". Answers
        // to questions still open will then keep the record's state for these keys.
        for (const auto& [key, value] : states) NoteChange(record, key.substr(key.starts_with('-')));
        Backend::OnSuccess(tag);
        OnUpdateClanSavedDataSuccessEvent(record, record->savedData, tag);
    };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        clan->ToBackend()->UpdateGroupState(*m_backend.currentPlayerUser, states, latestVersion,
                                            tag.When(Groups::Storage::OnGroupStateUpdated, Bind(&m_backend, take))
                                                .When(Groups::Storage::OnGroupStateUpdateFailed,
                                                      Backend::FailureHandler(OnUpdateClanSavedDataFailureEvent, tag)));
}

// --- Locks

/// Returns for how many seconds a lock is requested. Shorter locks could expire before the protected request is
/// answered.
static int64_t LockSeconds(int64_t seconds)
{
    // Requests for 10, 0 or fewer seconds get 60, while 30 and 45 stay as they are.
    constexpr int64_t shortest = 30, usual = 60;
    return seconds < shortest ? usual : seconds;
}

void ClanDataRequests::AcquireLock(const Clan& clan, Text key, int64_t seconds, Tag tag)
{
    // A key is required here, since an empty one stands for the lock of the whole clan in OnLocked
    // and Keep.
    if (!m_backend.clans.CanAskClans() || !clan || key.empty()) return;
    const auto take = [this, tag = tag](GroupRef group, UserRef user, Text locked, const Json& times) {
        OnLocked(group, user, locked, times, tag);
    };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        clan->ToBackend()->LockStateKey(m_backend.currentPlayerUser, key, LockSeconds(seconds),
                                        WithLockFailure(Groups::Storage::OnGroupStateKeyLockFailed, key, tag)
                                            .When(Groups::Storage::OnGroupStateKeyLockSuccess, Bind(&m_backend, take)));
}

void ClanDataRequests::AcquireLock(Text key, int64_t seconds, Tag tag)
{
    if (m_backend.clans.IsInClan()) AcquireLock(m_backend.player->clan, key, seconds, tag);
}

void ClanDataRequests::ReleaseLock(Text key, bool bForced, Tag tag)
{
    // Without `bForced`, the request is sent only if the record says that the player holds the
    // lock; with it, that is left for the backend to decide.
    if (!m_backend.clans.IsInClan() || key.empty() || !(bForced || m_backend.player->clan->locks.IsLockedByYou(key)))
        return;
    const auto take = [this, tag = tag](GroupRef group, UserRef, Text unlocked) {
        m_backend.clans.RecordOf(*group)->locks.RemoveLock(unlocked);
        Backend::OnSuccess(tag);
        OnReleaseClanLockSuccessEvent(unlocked, tag);
    };
    // Holds the clan that was asked, because the player may have left it or joined another by the
    // time the answer comes.
    const auto fail = [clan = m_backend.player->clan, key = key, tag = tag](const VXException& exception) {
        // The backend no longer has this lock, so the record must lose it too, although the
        // release is reported as failed.
        if (::Text::Contains(exception.err_msg, "Lock already removed")) clan->locks.RemoveLock(key);
        Backend::FailureHandler(OnReleaseClanLockFailureEvent, tag)(exception);
    };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->UnlockStateKey(
            m_backend.currentPlayerUser, key,
            tag.When(Groups::Storage::OnGroupStateKeyUnlockSuccess, Bind(&m_backend, take))
                .When(Groups::Storage::OnGroupStateKeyUnlockFailed, fail));
}

void ClanDataRequests::AcquireLock(int64_t seconds, Tag tag)
{
    if (!m_backend.clans.IsInClan()) return;
    // Hands on an empty key, by which Keep stores this as the lock of the whole clan.
    const auto take = [this, tag = tag](GroupRef group, UserRef user, const Json& times) {
        OnLocked(group, user, {}, times, tag);
    };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->Lock(m_backend.currentPlayerUser, LockSeconds(seconds),
                                                  WithLockFailure(Groups::Lock::OnGroupLockFailed, {}, tag)
                                                      .When(Groups::Lock::OnGroupLockSuccess, Bind(&m_backend, take)));
}

void ClanDataRequests::ReleaseLock(Tag tag)
{
    if (!m_backend.clans.IsInClan()) return;
    // The tag gets no handlers here; the answer goes to those that Listen has added, and they
    // clear the lock.
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->Unlock(m_backend.currentPlayerUser, tag);
}

/// Reads a lock's times from the server's error message, in which numbers are texts, some with a fraction.
static QV_ClanLock::Times TimesOf(const Json& told)
{
    // Fractions are cut off, so "59.7" gives 59. A time that is missing or unreadable gives -1,
    // which tells it from a real 0.
    const auto seconds = [&](const char* name) {
        return static_cast<int64_t>(::Text::ToDouble(Reply::Text(told[name])).value_or(-1.0));
    };
    // The values are matched by position, so their order must stay that of the fields in
    // QV_ClanLock::Times.
    return {seconds("current_time"), seconds("start_time"), seconds("end_time"), seconds("remaining_time"),
            seconds("timeout")};
}

// Stores a lock in the clan's record, under its key or, if that is empty, as the lock of the whole
// clan. The reference leads into the record and lasts only as long as the lock stays there, so
// both callers copy it at once.
static const QV_ClanLock& Keep(QV_Clan& clan, const VXUser& holder, const std::string& key, const Json& times,
                               const std::string& tag)
{
    const bool isNew = times["new_lock"].Int() == 1;
    // Prefers the member that the clan already knows, so that the lock and the list of members
    // share one user; anybody else is made from the answer.
    const std::shared_ptr<QV_User> member = clan.GetMember(holder.UserName());
    const std::shared_ptr<QV_User> user = member ? member : QV_User::Create(holder);
    if (!key.empty()) return clan.locks.AddLock(user, key, isNew, TimesOf(times), tag);
    // Replaces a lock of the whole clan that was noted before.
    return clan.lockData.emplace(QV_ClanLock::Create(user, key, isNew, TimesOf(times), tag));
}

void ClanDataRequests::OnLocked(GroupRef group, UserRef user, Text key, const Json& times, Tag tag)
{
    const Clan clan = m_backend.clans.RecordOf(*group);
    // A copy, because a listener may release the lock while the event still passes a pointer to
    // it.
    const QV_ClanLock lock = Keep(*clan, *user, key, times, tag);
    Backend::OnSuccess(tag);
    OnAcquireClanLockSuccessEvent(&lock, key, tag);
}

ReplyTag ClanDataRequests::WithLockFailure(const AnswerEvent<const VXException&>& failed, Text key, Tag tag)
{
    // Returns the tag with only the failure handled; the callers add the handler for success to
    // it.
    return tag.When(failed, Bind(&m_backend, [this, key = key, tag = tag](const VXException& exception) {
                        OnLockFailed(exception, key, tag);
                    }));
}

/// Reports that the lock wasn't granted. Usually another member holds it, and the error tells who.
void ClanDataRequests::OnLockFailed(const VXException& exception, Text key, Tag tag)
{
    const Json& extra = exception.extra_data;
    // If the failure isn't about the player's clan, the lock is noted in a temporary clan that is
    // thrown away, so no real record changes.
    const Clan clan = IsAboutPlayersClan(exception) ? m_backend.player->clan : std::make_shared<QV_Clan>();
    std::optional<QV_ClanLock> lock;
    // Without an owner in the error there is no lock to show, and listeners get null.
    if (extra["cur_owner"].Count() > 0) {
        const std::shared_ptr<VXUser> holder = VXUser::Make();
        holder->update_attribs(Json::Members{{"attribs", extra["cur_owner"]}});
        // Copied out of the clan, as a temporary one ends with this method.
        lock = Keep(*clan, *holder, key, extra["lock_time"], tag);
    }
    Backend::OnFaliure(exception, tag);
    OnAcquireClanLockFailureEvent(lock ? &*lock : nullptr, exception.err_code, exception.err_str, tag);
}

// --- Scores and wallet

void ClanDataRequests::UpdateClanProfileScores(const Clan& clan, const TextMap& scores, Text league_id, Tag tag)
{
    if (!m_backend.clans.CanAskClans() || !clan || clan->id.empty() || scores.empty()) return;
    // An empty tag takes the player's user name, and the events for this request are raised with
    // the tag so named.
    const ReplyTag named = tag.empty() ? tag.Named(Backend::userName) : tag;
    const auto take = [this, named](GroupRef group, VXGroupProfileScores&) {
        const Clan record = ReceiveScores(group, named);
        // Only a change to the player's own clan is announced in the chat, and only while the chat
        // is connected.
        if (QV_ChatHandler* chat = m_backend.ConnectedChat(); chat && record == Backend::PlayersClan())
            chat->SendClanProfileScoresRefresh();
        OnUpdateClanProfileScoresSuccessEvent(record->profileScores, named);
    };
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        clan->ToBackend()->scores.UpdateScores(
            m_backend.currentPlayerUser, QV_ProfileScores::PlainChanges(scores),
            QV_ProfileScores::LeagueOfBackend(league_id),
            named.When(Groups::Scores::OnGroupScoreUpdated, Bind(&m_backend, take))
                .When(Groups::Scores::OnGroupScoreUpdateFailed,
                      Backend::FailureHandler(OnUpdateClanProfileScoresFailureEvent, named)));
}

ClanDataRequests::Clan ClanDataRequests::ReceiveScores(GroupRef group, Tag tag)
{
    Clan clan = m_backend.clans.RecordOf(*group);
    // The group comes as its base type; its scores are copied only if it really is a clan. The
    // record is returned in either case.
    if (const auto told = std::dynamic_pointer_cast<VXClan>(group)) clan->profileScores.CopyFrom(*told);
    Backend::OnSuccess(tag);
    return clan;
}

void ClanDataRequests::UpdateClanProfileScores(const TextMap& scores, Text league_id, Tag tag)
{
    if (m_backend.clans.IsInClan()) UpdateClanProfileScores(m_backend.player->clan, scores, league_id, tag);
}

/// Fetches the clan's scores by sending an empty change, since the backend answers each change with all scores.
void ClanDataRequests::GetClanProfileScores(Text clan_id, Tag tag)
{
    if (!m_backend.clans.CanAskClans() || clan_id.empty()) return;
    const auto take = [this, tag = tag](GroupRef group, VXGroupProfileScores&) {
        OnGetClanProfileScoresSuccessEvent(ReceiveScores(group, tag)->profileScores, tag);
    };
    // The id is enough to ask, so a clan object is made for this request alone. The change "+0"
    // leaves the score as it is, and ReceiveScores files the answer in the right record.
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        std::make_shared<VXClan>(clan_id)->scores.UpdateScores(
            m_backend.currentPlayerUser, {{"e5", "+0"}}, {},
            tag.When(Groups::Scores::OnGroupScoreUpdated, Bind(&m_backend, take))
                .When(Groups::Scores::OnGroupScoreUpdateFailed,
                      Backend::FailureHandler(OnGetClanProfileScoresFailureEvent, tag)));
}

void ClanDataRequests::CreditClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag)
{
    if (!m_backend.clans.IsInClan() || currencies.empty()) return;
    // Success and failure come back through the wallet handlers in Listen, which also raise
    // OnClanWalletUpdatedEvent.
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->wallet.Credit(currencies, tag);
}

void ClanDataRequests::CreditClanWallet(Text clan_id, const OrderedMap<std::string, double>& currencies, Tag tag,
                                        Text once)
{
    if (!m_backend.clans.CanAskClans() || clan_id.empty() || currencies.empty()) return;
    // For the player's own clan the existing object is used; for another clan, one made from the
    // id is enough to pay into its wallet.
    const Clan own = m_backend.player->IsJoinedToClan(clan_id) ? m_backend.player->clan : nullptr;
    const std::shared_ptr<VXClan> clan = own ? own->ToBackend() : std::make_shared<VXClan>(clan_id);
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag)) clan->wallet.Credit(currencies, tag, once);
}

void ClanDataRequests::DebitClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag, Text once,
                                       const TextMap& dataToUpdate)
{
    // Unlike a credit, a debit is possible only for the player's own clan. `once` and
    // `dataToUpdate` are passed on to the wallet unchanged.
    if (!m_backend.clans.IsInClan() || currencies.empty()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->wallet.Debit(currencies, tag, once, dataToUpdate);
}

void ClanDataRequests::FetchClanWallet(const Clan& clan, Tag tag)
{
    if (!m_backend.clans.CanAskClans() || !clan || !clan->IsValid()) return;
    // The answer reaches the handler for retrieved wallets in Listen, which updates the record but
    // doesn't announce a change of the balance.
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag)) clan->ToBackend()->wallet.Refresh(tag);
}
