// What the members of a clan share: texts by key, scores, and the wallet. To change something safely, a game takes its
// lock, reads it, writes it, and releases the lock. Other games learn who holds the lock.
#include "backend/QV_Player.h"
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

namespace Groups = Vantorix::Events::Groups;

// The fetch and the update of saved data both name this version, so that a game reads back what it
// wrote.
static constexpr const char* latestVersion = "latest";

/// A league's id stands for all keys that begin with it.
static void EraseAll(QV_Clan::Texts& saved, const std::string& asked)
{
    // The keys are collected before anything is erased, because erasing inside the range loop
    // could invalidate its iterator.
    std::vector<std::string> keys;
    // The colon is part of the prefix: asked for "cup", both "cup" and "cup:week" go, while "cup2"
    // stays.
    for (const auto& [key, text] : saved)
        if (key == asked || key.starts_with(asked + ":")) keys.push_back(key);
    for (const std::string& key : keys) saved.erase(key);
}

bool QV_AsyncMultiplayer::IsAboutHis(const VXException& exception) const
{
    // An exception names no clan as such, so the clan is recognised by its id within the path of
    // the request. HasJoinedClan has to come first, since the clan is dereferenced after it.
    return player && player->HasJoinedClan() && ::Text::Contains(exception.path, player->clan->id);
}

void QV_AsyncMultiplayer::RegisterClanDataHandlers()
{
    // Only the lock on the whole clan is dropped here; locks on single keys are kept in another
    // member and go through ReleaseLock with a key. The empty key in the event tells listeners
    // which kind was released.
    m_backend.Add(Groups::Lock::OnGroupUnlockSuccess, this, [this](GroupRef group, UserRef, Tag tag) {
        RecordOf(*group)->lockData.reset();
        OnSuccess(tag);
        OnReleaseClanLockSuccessEvent({}, tag);
    });
    ListenForFailure(Groups::Lock::OnGroupUnlockFailed, OnReleaseClanLockFailureEvent);

    // Builds the handler for three wallet answers that differ only in their event and in whether
    // the amounts have changed. The event is captured by reference, so it must outlive the
    // handler; a local object would not do.
    const auto tellWallet = [this](auto& event, bool hasChanged) {
        return [this, &event, hasChanged](VXGroupWallet& wallet, Tag tag) {
            const Clan clan = RecordOf(*wallet.parent);
            // The amounts are copied into the clan's record before any event is raised, so
            // listeners read the new ones.
            clan->wallet.CopyFrom(wallet);
            OnSuccess(tag);
            event(clan->wallet, tag);
            // A mere retrieval passes false and raises just its own event. A credit or debit also
            // raises the general one, but only for the clan that the player is in now.
            if (hasChanged && clan == PlayersClan()) OnClanWalletUpdatedEvent(clan->wallet, tag);
        };
    };
    m_backend.Add(Groups::Wallet::OnGroupWalletRetrieved, this, tellWallet(OnGetClanWalletSuccessEvent, false));
    ListenForFailure(Groups::Wallet::OnGroupWalletRetrievalFailed, OnGetClanWalletFailureEvent);
    m_backend.Add(Groups::Wallet::OnGroupWalletCredited, this, tellWallet(OnClanWalletCreditSuccessEvent, true));
    ListenForFailure(Groups::Wallet::OnGroupWalletCreditFailed, OnClanWalletCreditFailureEvent);
    m_backend.Add(Groups::Wallet::OnGroupWalletDebited, this, tellWallet(OnClanWalletDebitSuccessEvent, true));
    ListenForFailure(Groups::Wallet::OnGroupWalletDebitFailed, OnClanWalletDebitFailureEvent);
}

// --- Saved data

void QV_AsyncMultiplayer::GetClanSavedData(const Clan& clan, const std::vector<std::string>& keys, Tag tag)
{
    // Empty keys ask for everything. A call that fails these checks ends without any event, so a
    // caller mustn't wait for one.
    if (!CanAskClans() || !clan || clan->id.empty()) return;
    // Makes the record match the answer. What was asked for is erased first, so a text that the
    // backend no longer has disappears here too. With a=1 and b=2 saved, asking for "a" and
    // getting nothing leaves only b=2. Empty values aren't stored: an empty text and a missing one
    // look the same to the game.
    const auto keep = [keys](Clan& record, const VXGroupState& state) {
        if (keys.empty()) record->savedData.clear(); // the answer contains everything
        for (const std::string& key : keys) EraseAll(record->savedData, key);
        for (const VXAppStateEntry& entry : state.entries)
            if (!entry.value.empty()) record->savedData[entry.key] = entry.value;
    };
    // Looks up the members of the player's own clan if the record has none yet. It isn't forced,
    // so the pause in GetClanMembers still applies.
    const auto lookAtMembers = [this](const Clan& record) {
        if (record == PlayersClan() && record->members.empty()) GetClanMembers(false, clanTag);
    };
    const auto take = [=, this, tag = tag](GroupRef group, Text, const VXGroupState& state) {
        Clan record = RecordOf(*group);
        keep(record, state);
        OnSuccess(tag);
        OnGetClanSavedDataSuccessEvent(record, record->savedData, tag);
        lookAtMembers(record);
    };
    const auto fail = [=, this, tag = tag](const VXException& exception) {
        Clan record = RecordOf(*clan->ToBackend());
        // If none of the asked keys has a state, that is also an answer: it is treated as an empty
        // one, which erases the old texts under those keys. The failure event is still raised
        // afterwards.
        if (exception.err_str == "E_STORAGE_NO_STATE" && !keys.empty()) keep(record, {});
        lookAtMembers(record);
        Failing(OnGetClanSavedDataFailureEvent, tag)(exception);
    };
    // The gate lives until the end of the if statement, so it covers the sending; if it is false,
    // nothing is sent. No keys become nullopt rather than an empty list, which is how everything
    // is asked for.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->FetchGroupState(*currentPlayerUser, latestVersion,
                                           keys.empty() ? std::nullopt : std::optional(keys),
                                           tag.When(Groups::Storage::OnGroupStateRetrieved, Bind(this, take))
                                               .When(Groups::Storage::OnGroupStateRetrievalFailed, Bind(this, fail)));
}

void QV_AsyncMultiplayer::UpdateClanSavedData(const TextMap& dataToUpdate, Tag tag)
{
    if (!IsInClan()) return;
    TextMap states;
    // An empty value means deletion, which WriteSavedData expects as a minus before the key: {a:
    // "", b: "5"} is sent as {"-a": "", b: "5"}.
    for (const auto& [key, value] : dataToUpdate) states[(value.empty() ? "-" : "") + key] = value;
    WriteSavedData(player->clan, states, tag);
}

void QV_AsyncMultiplayer::UpdateOtherClanSaveData(const Clan& other_clan, const TextMap& dataToUpdate, Tag tag)
{
    // The player's own clan is refused here and has to go through UpdateClanSavedData. The keys
    // are passed on as they are, so a caller who wants to delete a text writes the minus himself.
    if (CanAskClans() && other_clan && other_clan->IsValid() && other_clan != player->clan)
        WriteSavedData(other_clan, dataToUpdate, tag);
}

/// A minus before its key deletes a text.
void QV_AsyncMultiplayer::WriteSavedData(const Clan& clan, const TextMap& states, Tag tag)
{
    if (states.empty()) return;
    // The states are copied into the handler because the deletions are read from them once the
    // answer is there.
    const auto take = [this, states, tag = tag](GroupRef group, Text, const VXGroupState& state) {
        const Clan record = RecordOf(*group);
        for (const VXAppStateEntry& entry : state.entries)
            if (!entry.value.empty()) record->savedData[entry.key] = entry.value;
        // The loop above only stores texts that have a value, so deletions are taken from what was
        // asked: "-a" erases "a".
        for (const auto& [key, value] : states)
            if (key.starts_with('-')) record->savedData.erase(key.substr(1));
        OnSuccess(tag);
        OnUpdateClanSavedDataSuccessEvent(record, record->savedData, tag);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->UpdateGroupState(
            *currentPlayerUser, states, latestVersion,
            tag.When(Groups::Storage::OnGroupStateUpdated, Bind(this, take))
                .When(Groups::Storage::OnGroupStateUpdateFailed, Failing(OnUpdateClanSavedDataFailureEvent, tag)));
}

// --- Locks

/// Shorter locks could expire before the protected request is answered.
static int64_t LongEnough(int64_t seconds)
{
    // A lock of 10 seconds, or of 0, becomes one of 60; 30 stays 30, and longer ones are kept as
    // asked.
    constexpr int64_t shortest = 30, usual = 60;
    return seconds < shortest ? usual : seconds;
}

void QV_AsyncMultiplayer::AcquireLock(const Clan& clan, Text key, int64_t seconds, Tag tag)
{
    // Works for any clan, not just the player's. A success goes to OnLocked; a failure goes
    // through Locking to OnLockFailed, since it may tell who holds the lock, and that is worth
    // recording too.
    if (!CanAskClans() || !clan || key.empty()) return;
    const auto take = [this, tag = tag](GroupRef group, UserRef user, Text locked, const Json& times) {
        OnLocked(group, user, locked, times, tag);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->LockStateKey(currentPlayerUser, key, LongEnough(seconds),
                                        Locking(Groups::Storage::OnGroupStateKeyLockFailed, key, tag)
                                            .When(Groups::Storage::OnGroupStateKeyLockSuccess, Bind(this, take)));
}

void QV_AsyncMultiplayer::AcquireLock(Text key, int64_t seconds, Tag tag)
{
    if (IsInClan()) AcquireLock(player->clan, key, seconds, tag);
}

void QV_AsyncMultiplayer::ReleaseLock(Text key, bool bForced, Tag tag)
{
    // Unless forced, a request is only sent for a lock that the record shows as the player's own.
    // Forcing skips that local check, for instance when another member holds the lock.
    if (!IsInClan() || key.empty() || !(bForced || player->clan->locks.IsLockedByYou(key))) return;
    const auto take = [this, tag = tag](GroupRef group, UserRef, Text unlocked) {
        RecordOf(*group)->locks.RemoveLock(unlocked);
        OnSuccess(tag);
        OnReleaseClanLockSuccessEvent(unlocked, tag);
    };
    // If the lock was gone already, the record must forget it as well, or the game would go on
    // believing that it is held. The failure event is raised all the same. The clan is kept from
    // the time of asking, because the player may have changed clans before the answer. Nothing of
    // this object is used, so the handler is passed without Bind.
    const auto fail = [clan = player->clan, key = key, tag = tag](const VXException& exception) {
        if (::Text::Contains(exception.err_msg, "Lock already removed")) clan->locks.RemoveLock(key);
        Failing(OnReleaseClanLockFailureEvent, tag)(exception);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->UnlockStateKey(
            currentPlayerUser, key,
            tag.When(Groups::Storage::OnGroupStateKeyUnlockSuccess, Bind(this, take))
                .When(Groups::Storage::OnGroupStateKeyUnlockFailed, fail));
}

void QV_AsyncMultiplayer::AcquireLock(int64_t seconds, Tag tag)
{
    if (!IsInClan()) return;
    // The empty key marks a lock on the whole clan, which Keep stores in lockData instead of among
    // the locks by key.
    const auto take = [this, tag = tag](GroupRef group, UserRef user, const Json& times) {
        OnLocked(group, user, {}, times, tag);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->Lock(
            currentPlayerUser, LongEnough(seconds),
            Locking(Groups::Lock::OnGroupLockFailed, {}, tag).When(Groups::Lock::OnGroupLockSuccess, Bind(this, take)));
}

void QV_AsyncMultiplayer::ReleaseLock(Tag tag)
{
    if (!IsInClan()) return;
    // Nothing is attached to the tag: the answer comes to the unlock handlers from
    // RegisterClanDataHandlers. Whether the player holds the lock isn't checked beforehand.
    if (const BusyCount::Gate gate = InitialCheck(tag)) player->clan->ToBackend()->Unlock(currentPlayerUser, tag);
}

/// Errors tell numbers as texts, some with a fraction.
static QV_ClanLock::Times TimesOf(const Json& told)
{
    // Read as a double and then cut to whole seconds: "12.7" gives 12. A text that isn't a number
    // gives -1, so -1 means unknown.
    const auto seconds = [&](const char* name) {
        return static_cast<int64_t>(::Text::ToDouble(Reply::Text(told[name])).value_or(-1.0));
    };
    // The times are passed by position, so their order must match the fields of
    // QV_ClanLock::Times.
    return {seconds("current_time"), seconds("start_time"), seconds("end_time"), seconds("remaining_time"),
            seconds("timeout")};
}

// Stores the lock in the clan and returns a reference to the stored one. A later change to the
// clan's locks can make that reference invalid, so callers copy it. Both a won lock and one held
// by somebody else come through here.
static const QV_ClanLock& Keep(QV_Clan& clan, const VXUser& holder, const std::string& key, const Json& times,
                               const std::string& tag)
{
    const bool isNew = times["new_lock"].Int() == 1;
    // The user object that the clan already has is preferred, so that the lock and the list of
    // members share it. A holder who isn't in the list gets a new one.
    const std::shared_ptr<QV_User> member = clan.GetMember(holder.UserName());
    const std::shared_ptr<QV_User> user = member ? member : QV_User::Create(holder);
    if (!key.empty()) return clan.locks.AddLock(user, key, isNew, TimesOf(times), tag);
    // A clan has one lock as a whole, so emplace replaces the previous one.
    return clan.lockData.emplace(QV_ClanLock::Create(user, key, isNew, TimesOf(times), tag));
}

void QV_AsyncMultiplayer::OnLocked(GroupRef group, UserRef user, Text key, const Json& times, Tag tag)
{
    const Clan clan = RecordOf(*group);
    // A copy, not the reference from Keep: a listener may release or replace the lock while the
    // event is being raised. Listeners get a pointer to this local and must not keep it.
    const QV_ClanLock lock = Keep(*clan, *user, key, times, tag);
    OnSuccess(tag);
    OnAcquireClanLockSuccessEvent(&lock, key, tag);
}

ReplyTag QV_AsyncMultiplayer::Locking(const AnswerEvent<const VXException&>& failed, Text key, Tag tag)
{
    // Both ways of locking share this failure handler and then add their own success handler to
    // the returned tag. The key is copied because the answer comes later.
    return tag.When(failed, Bind(this, [this, key = key, tag = tag](const VXException& exception) {
                        OnLockFailed(exception, key, tag);
                    }));
}

/// Usually another member holds the lock.
void QV_AsyncMultiplayer::OnLockFailed(const VXException& exception, Text key, Tag tag)
{
    const Json& extra = exception.extra_data;
    // Keep needs a clan to write into. If the failure isn't about the player's clan, an empty one
    // takes the lock and is then thrown away: the holder is still reported, but no record changes.
    const Clan clan = IsAboutHis(exception) ? player->clan : std::make_shared<QV_Clan>();
    std::optional<QV_ClanLock> lock;
    // Without an owner in the answer the lock stays empty, and listeners get a null pointer
    // instead of a lock.
    if (extra["cur_owner"].Count() > 0) {
        const std::shared_ptr<VXUser> holder = VXUser::Make();
        // Turns the owner's JSON into a user, so that Keep can treat a refused lock just like a
        // won one.
        holder->update_attribs(Json::Members{{"attribs", extra["cur_owner"]}});
        lock = Keep(*clan, *holder, key, extra["lock_time"], tag);
    }
    OnFaliure(exception, tag);
    OnAcquireClanLockFailureEvent(lock ? &*lock : nullptr, exception.err_code, exception.err_str, tag);
}

// --- Scores and wallet

void QV_AsyncMultiplayer::UpdateClanProfileScores(const Clan& clan, const TextMap& scores, Text league_id, Tag tag)
{
    if (!CanAskClans() || !clan || clan->id.empty() || scores.empty()) return;
    // A caller without a tag gets one named with the player's userName, and the events of the
    // answer carry it.
    const ReplyTag named = tag.empty() ? tag.Named(userName) : tag;
    const auto take = [this, named](GroupRef group, VXGroupProfileScores&) {
        const Clan record = TakeScores(group, named);
        // Other members are told through the chat to refresh their scores, but only if the chat is
        // connected and the clan is the player's own.
        if (QV_ChatHandler* chat = ConnectedChat(); chat && record == PlayersClan())
            chat->SendClanProfileScoresRefresh();
        OnUpdateClanProfileScoresSuccessEvent(record->profileScores, named);
    };
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->scores.UpdateScores(
            currentPlayerUser, PlainChanges(scores), LeagueOfBackend(league_id),
            named.When(Groups::Scores::OnGroupScoreUpdated, Bind(this, take))
                .When(Groups::Scores::OnGroupScoreUpdateFailed, Failing(OnUpdateClanProfileScoresFailureEvent, named)));
}

QV_AsyncMultiplayer::Clan QV_AsyncMultiplayer::TakeScores(GroupRef group, Tag tag)
{
    Clan clan = RecordOf(*group);
    // The new scores are part of the group itself, so it has to be a VXClan. For another kind of
    // group the stored scores stay as they were, and the request still counts as a success.
    if (const auto told = std::dynamic_pointer_cast<VXClan>(group)) clan->profileScores.CopyFrom(*told);
    OnSuccess(tag);
    return clan;
}

void QV_AsyncMultiplayer::UpdateClanProfileScores(const TextMap& scores, Text league_id, Tag tag)
{
    if (IsInClan()) UpdateClanProfileScores(player->clan, scores, league_id, tag);
}

/// Sends a change without content, since the backend answers each change with all scores.
void QV_AsyncMultiplayer::GetClanProfileScores(Text clan_id, Tag tag)
{
    if (!CanAskClans() || clan_id.empty()) return;
    const auto take = [this, tag = tag](GroupRef group, VXGroupProfileScores&) {
        OnGetClanProfileScoresSuccessEvent(TakeScores(group, tag)->profileScores, tag);
    };
    // The clan is built from its id alone, so it needn't be one that the game has loaded.
    // UpdateClanProfileScores waits for the same backend event; since each attaches its handler to
    // its own tag, the right success event is raised for each.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        std::make_shared<VXClan>(clan_id)->scores.UpdateScores(
            currentPlayerUser, {{"e5", "+0"}}, {},
            tag.When(Groups::Scores::OnGroupScoreUpdated, Bind(this, take))
                .When(Groups::Scores::OnGroupScoreUpdateFailed, Failing(OnGetClanProfileScoresFailureEvent, tag)));
}

void QV_AsyncMultiplayer::CreditClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag)
{
    if (!IsInClan() || currencies.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) player->clan->ToBackend()->wallet.Credit(currencies, tag);
}

void QV_AsyncMultiplayer::CreditClanWallet(Text clan_id, const OrderedMap<std::string, double>& currencies, Tag tag,
                                           Text once)
{
    if (!CanAskClans() || clan_id.empty() || currencies.empty()) return;
    // For the player's own clan the existing backend object is used, and for another clan a
    // temporary one with just the id.
    const Clan own = player->IsJoinedToClan(clan_id) ? player->clan : nullptr;
    const std::shared_ptr<VXClan> clan = own ? own->ToBackend() : std::make_shared<VXClan>(clan_id);
    if (const BusyCount::Gate gate = InitialCheck(tag)) clan->wallet.Credit(currencies, tag, once);
}

void QV_AsyncMultiplayer::DebitClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag, Text once,
                                          const TextMap& dataToUpdate)
{
    if (!IsInClan() || currencies.empty()) return;
    // The texts travel with the debit in one request. Its handler copies only the wallet, so the
    // record's savedData isn't touched by this answer.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->wallet.Debit(currencies, tag, once, dataToUpdate);
}

void QV_AsyncMultiplayer::FetchClanWallet(const Clan& clan, Tag tag)
{
    if (!CanAskClans() || !clan || !clan->IsValid()) return;
    // Answered as a retrieval, so OnClanWalletUpdatedEvent isn't raised, even if the amounts
    // differ from the stored ones.
    if (const BusyCount::Gate gate = InitialCheck(tag)) clan->ToBackend()->wallet.Refresh(tag);
}
