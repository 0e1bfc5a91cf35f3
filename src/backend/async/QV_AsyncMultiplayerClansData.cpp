// What the members of a clan share: texts by their keys, its scores and its wallet. Two may want to change the same at
// once: whoever gets its lock reads it, writes it and gives the lock back; the other one learns who has it.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/TagMarker.h"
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

static constexpr const char* latestVersion = "latestVersion";

// Which keys a request is about stands in its tag, before the caller's.

static std::string Marked(const std::vector<std::string>& keys, const TagMarker& marker, const std::string& tag)
{
    std::string marked;
    for (const std::string& key : keys) marked += key + std::string(TagMarkers::ClanSaveDataKeysSep.text);
    return marked + marker.Before(tag);
}

static std::vector<std::string> KeysBefore(const TagMarker& marker, std::string& tag)
{
    std::string keys = std::move(tag);
    tag = marker.CutFrom(keys);
    return ::Text::SplitWithoutEmpty(keys, TagMarkers::ClanSaveDataKeysSep.text);
}

/// A league stands for all that its members keep about it.
static void EraseAll(QV_Clan::Texts& saved, const std::string& asked)
{
    std::vector<std::string> keys;
    for (const auto& [key, text] : saved)
        if (key == asked || key.starts_with(asked + ":")) keys.push_back(key);
    for (const std::string& key : keys) saved.erase(key);
}

bool QV_AsyncMultiplayer::IsAboutHis(const VXException& exception) const
{
    return player && player->HasJoinedClan() && ::Text::Contains(exception.path, player->clan->id);
}

void QV_AsyncMultiplayer::RegisterClanDataHandlers()
{
    m_backend.Add(Groups::Storage::OnGroupStateRetrieved, this, &QV_AsyncMultiplayer::OnClanSavedDataRetrievedEvent);
    m_backend.Add(Groups::Storage::OnGroupStateRetrievalFailed, this,
                  [this](const VXException& exception, std::string tag) {
                      const bool isGone = exception.err_str == "E_STORAGE_NO_STATE" && IsAboutHis(exception);
                      for (const std::string& key : KeysBefore(TagMarkers::ClanSaveDataKeysPrefix, tag))
                          if (isGone) EraseAll(player->clan->savedData, key);
                      if (IsInClan() && player->clan->members.empty()) GetClanMembers(false, clanTag);
                  });
    ListenForFailure(Groups::Storage::OnGroupStateRetrievalFailed, OnGetClanSavedDataFailureEvent);
    m_backend.Add(Groups::Storage::OnGroupStateUpdated, this, &QV_AsyncMultiplayer::OnClanSavedDataUpdated);
    ListenForFailure(Groups::Storage::OnGroupStateUpdateFailed, OnUpdateClanSavedDataFailureEvent);

    m_backend.Add(Groups::Storage::OnGroupStateKeyLockSuccess, this, &QV_AsyncMultiplayer::OnLocked);
    m_backend.Add(
        Groups::Lock::OnGroupLockSuccess, this,
        [this](GroupRef group, UserRef user, const Json& times, Text tag) { OnLocked(group, user, {}, times, tag); });
    for (auto* failed : {&Groups::Storage::OnGroupStateKeyLockFailed, &Groups::Lock::OnGroupLockFailed})
        m_backend.Add(*failed, this, &QV_AsyncMultiplayer::OnLockFailed);
    m_backend.Add(Groups::Storage::OnGroupStateKeyUnlockSuccess, this,
                  [this](GroupRef group, UserRef, Text key, std::string tag) {
                      RecordOf(*group)->locks.RemoveLock(key);
                      tag = TagMarkers::ClanLockKey.CutFrom(tag);
                      OnSuccess(tag);
                      OnReleaseClanLockSuccessEvent(key, tag);
                  });
    m_backend.Add(Groups::Lock::OnGroupUnlockSuccess, this, [this](GroupRef group, UserRef, Text tag) {
        RecordOf(*group)->lockData.reset();
        OnSuccess(tag);
        OnReleaseClanLockSuccessEvent({}, tag);
    });
    m_backend.Add(Groups::Storage::OnGroupStateKeyUnlockFailed, this, [this](const VXException& exception, Text sent) {
        std::string key = sent;
        (void)TagMarkers::ClanLockKey.CutFrom(key);
        if (IsAboutHis(exception) && ::Text::Contains(exception.err_msg, "Lock already removed"))
            player->clan->locks.RemoveLock(key);
    });
    for (auto* failed : {&Groups::Storage::OnGroupStateKeyUnlockFailed, &Groups::Lock::OnGroupUnlockFailed})
        ListenForFailure(*failed, OnReleaseClanLockFailureEvent);

    m_backend.Add(Groups::Scores::OnGroupScoreUpdated, this,
                  [this](GroupRef group, VXGroupProfileScores&, std::string tag) {
                      const bool wasAsked = TagMarkers::ClanProfileScores.TakeFrom(tag);
                      const Clan clan = RecordOf(*group);
                      if (const auto told = std::dynamic_pointer_cast<VXClan>(group))
                          clan->profileScores.CopyFrom(*told);
                      OnSuccess(tag);
                      QV_ChatHandler* chat = ConnectedChat();
                      if (!wasAsked && chat && clan == PlayersClan()) chat->SendClanProfileScoresRefresh();
                      (wasAsked ? OnGetClanProfileScoresSuccessEvent
                                : OnUpdateClanProfileScoresSuccessEvent)(clan->profileScores, tag);
                  });
    m_backend.Add(Groups::Scores::OnGroupScoreUpdateFailed, this, [this](const VXException& exception, Text sent) {
        const bool wasAsked = TagMarkers::ClanProfileScores.IsIn(sent);
        const std::string tag = ResetOnError(sent);
        OnFaliure(exception, tag);
        (wasAsked ? OnGetClanProfileScoresFailureEvent : OnUpdateClanProfileScoresFailureEvent)(exception.err_code,
                                                                                                exception.err_str, tag);
    });

    const auto tellWallet = [this](auto& event, bool hasChanged) {
        return [this, &event, hasChanged](VXGroupWallet& wallet, Text tag) {
            const Clan clan = RecordOf(*wallet.parent);
            clan->wallet.CopyFrom(wallet);
            OnSuccess(tag);
            event(clan->wallet, tag);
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

void QV_AsyncMultiplayer::GetClanSavedData(const Clan& clan, const std::vector<std::string>& keys, Text tag)
{
    if (!CanAskClans() || !clan || clan->id.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->FetchGroupState(*currentPlayerUser, latestVersion,
                                           keys.empty() ? std::nullopt : std::optional(keys),
                                           Marked(keys, TagMarkers::ClanSaveDataKeysPrefix, tag));
}

void QV_AsyncMultiplayer::OnClanSavedDataRetrievedEvent(GroupRef group, Text, const VXGroupState& state,
                                                        std::string tag)
{
    const std::vector<std::string> asked = KeysBefore(TagMarkers::ClanSaveDataKeysPrefix, tag);
    const Clan clan = RecordOf(*group);
    if (asked.empty()) clan->savedData.clear(); // that was all
    for (const std::string& key : asked) EraseAll(clan->savedData, key);
    for (const VXAppStateEntry& entry : state.entries)
        if (!entry.value.empty()) clan->savedData[entry.key] = entry.value;
    OnSuccess(tag);
    OnGetClanSavedDataSuccessEvent(clan, clan->savedData, tag);
    if (clan == PlayersClan() && clan->members.empty()) GetClanMembers(false, clanTag);
}

void QV_AsyncMultiplayer::UpdateClanSavedData(const TextMap& dataToUpdate, Text tag)
{
    if (!IsInClan() || dataToUpdate.empty()) return;
    TextMap states;
    std::vector<std::string> deleted;
    for (const auto& [key, value] : dataToUpdate) {
        states[(value.empty() ? "-" : "") + key] = value;
        if (value.empty()) deleted.push_back(key);
    }
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->UpdateGroupState(*currentPlayerUser, states, latestVersion,
                                                    Marked(deleted, TagMarkers::ClanUpdateSaveDataKeysPrefix, tag));
}

void QV_AsyncMultiplayer::UpdateOtherClanSaveData(const Clan& other_clan, const TextMap& dataToUpdate, Text tag)
{
    if (!CanAskClans() || !other_clan || !other_clan->IsValid() || other_clan == player->clan || dataToUpdate.empty())
        return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        other_clan->ToBackend()->UpdateGroupState(*currentPlayerUser, dataToUpdate, latestVersion,
                                                  TagMarkers::ClanUpdateSaveDataKeysPrefix.Before(tag));
}

void QV_AsyncMultiplayer::OnClanSavedDataUpdated(GroupRef group, Text, const VXGroupState& state, std::string tag)
{
    const std::vector<std::string> deleted = KeysBefore(TagMarkers::ClanUpdateSaveDataKeysPrefix, tag);
    const Clan clan = RecordOf(*group);
    for (const VXAppStateEntry& entry : state.entries)
        if (!entry.value.empty()) clan->savedData[entry.key] = entry.value;
    for (const std::string& key : deleted) clan->savedData.erase(key);
    OnSuccess(tag);
    OnUpdateClanSavedDataSuccessEvent(clan, clan->savedData, tag);
}

// --- Locks

/// Shorter ones run out before the answer to what they are for has come.
static int64_t LongEnough(int64_t seconds)
{
    constexpr int64_t shortest = 30, usual = 60;
    return seconds < shortest ? usual : seconds;
}

void QV_AsyncMultiplayer::AcquireLock(const Clan& clan, Text key, int64_t seconds, Text tag)
{
    if (!CanAskClans() || !clan || key.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->LockStateKey(currentPlayerUser, key, LongEnough(seconds),
                                        key + TagMarkers::ClanLockKey.Before(tag));
}

void QV_AsyncMultiplayer::AcquireLock(Text key, int64_t seconds, Text tag)
{
    if (IsInClan()) AcquireLock(player->clan, key, seconds, tag);
}

void QV_AsyncMultiplayer::ReleaseLock(Text key, bool bForced, Text tag)
{
    if (!IsInClan() || key.empty() || !(bForced || player->clan->locks.IsLockedByYou(key))) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->UnlockStateKey(currentPlayerUser, key, key + TagMarkers::ClanLockKey.Before(tag));
}

void QV_AsyncMultiplayer::AcquireLock(int64_t seconds, Text tag)
{
    if (!IsInClan()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->Lock(currentPlayerUser, LongEnough(seconds), tag);
}

void QV_AsyncMultiplayer::ReleaseLock(Text tag)
{
    if (!IsInClan()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) player->clan->ToBackend()->Unlock(currentPlayerUser, tag);
}

/// Errors tell numbers as texts, some with a fraction.
static QV_ClanLock::Times TimesOf(const Json& told)
{
    const auto seconds = [&](const char* name) {
        return static_cast<int64_t>(::Text::ToDouble(Reply::Text(told[name])).value_or(-1.0));
    };
    return {seconds("current_time"), seconds("start_time"), seconds("end_time"), seconds("remaining_time"),
            seconds("timeout")};
}

static const QV_ClanLock& Keep(QV_Clan& clan, const VXUser& holder, const std::string& key, const Json& times,
                               const std::string& tag)
{
    const bool isNew = times["new_lock"].Int() == 1;
    const std::shared_ptr<QV_User> member = clan.GetMember(holder.UserName());
    const std::shared_ptr<QV_User> user = member ? member : QV_User::Create(holder);
    if (!key.empty()) return clan.locks.AddLock(user, key, isNew, TimesOf(times), tag);
    return clan.lockData.emplace(QV_ClanLock::Create(user, key, isNew, TimesOf(times), tag));
}

void QV_AsyncMultiplayer::OnLocked(GroupRef group, UserRef user, Text key, const Json& times, Text sent)
{
    std::string tag = sent;
    if (!key.empty()) tag = TagMarkers::ClanLockKey.CutFrom(tag);
    const Clan clan = RecordOf(*group);
    const QV_ClanLock lock = Keep(*clan, *user, key, times, tag);
    OnSuccess(tag);
    OnAcquireClanLockSuccessEvent(&lock, key, tag);
}

/// Mostly, somebody else has it.
void QV_AsyncMultiplayer::OnLockFailed(const VXException& exception, Text sent)
{
    const std::string tag = ResetOnError(sent);
    const Json& extra = exception.extra_data;
    const Clan clan = IsAboutHis(exception) ? player->clan : std::make_shared<QV_Clan>();
    std::optional<QV_ClanLock> lock;
    if (extra["cur_owner"].Count() > 0) {
        const std::shared_ptr<VXUser> holder = VXUser::Make();
        holder->update_attribs(Json::Members{{"attribs", extra["cur_owner"]}});
        std::string key = sent; // stands before the caller's tag
        if (!TagMarkers::ClanLockKey.IsIn(sent)) key.clear();
        (void)TagMarkers::ClanLockKey.CutFrom(key);
        lock = Keep(*clan, *holder, key, extra["lock_time"], tag);
    }
    OnFaliure(exception, tag);
    OnAcquireClanLockFailureEvent(lock ? &*lock : nullptr, exception.err_code, exception.err_str, tag);
}

// --- Scores and wallet

void QV_AsyncMultiplayer::UpdateClanProfileScores(const Clan& clan, const TextMap& scores, Text league_id, Text tag)
{
    if (!CanAskClans() || !clan || clan->id.empty() || scores.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        clan->ToBackend()->scores.UpdateScores(currentPlayerUser, PlainChanges(scores), LeagueOfBackend(league_id),
                                               tag.empty() ? userName : tag);
}

void QV_AsyncMultiplayer::UpdateClanProfileScores(const TextMap& scores, Text league_id, Text tag)
{
    if (IsInClan()) UpdateClanProfileScores(player->clan, scores, league_id, tag);
}

/// The backend answers every change with all of them, and this one changes nothing.
void QV_AsyncMultiplayer::GetClanProfileScores(Text clan_id, Text tag)
{
    if (!CanAskClans() || clan_id.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        std::make_shared<VXClan>(clan_id)->scores.UpdateScores(currentPlayerUser, {{"e5", "+0"}}, {},
                                                               TagMarkers::ClanProfileScores.Before(tag));
}

void QV_AsyncMultiplayer::CreditClanWallet(const OrderedMap<std::string, double>& currencies, Text tag)
{
    if (!IsInClan() || currencies.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) player->clan->ToBackend()->wallet.Credit(currencies, tag);
}

void QV_AsyncMultiplayer::CreditClanWallet(Text clan_id, const OrderedMap<std::string, double>& currencies, Text tag,
                                           Text once)
{
    if (!CanAskClans() || clan_id.empty() || currencies.empty()) return;
    const Clan own = player->IsJoinedToClan(clan_id) ? player->clan : nullptr;
    const std::shared_ptr<VXClan> clan = own ? own->ToBackend() : std::make_shared<VXClan>(clan_id);
    if (const BusyCount::Gate gate = InitialCheck(tag)) clan->wallet.Credit(currencies, tag, once);
}

void QV_AsyncMultiplayer::DebitClanWallet(const OrderedMap<std::string, double>& currencies, Text tag, Text once)
{
    if (!IsInClan() || currencies.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) player->clan->ToBackend()->wallet.Debit(currencies, tag, once);
}

void QV_AsyncMultiplayer::FetchClanWallet(const Clan& clan, Text tag)
{
    if (!CanAskClans() || !clan || !clan->IsValid()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) clan->ToBackend()->wallet.Refresh(tag);
}
