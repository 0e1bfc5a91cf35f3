/*
 * Does the alliance's background work and keeps its settings. Once the game is initialized, the
 * polling intervals from the rules are handed to the network classes; from then on OnFrame, at
 * short intervals, updates the action lock and lets Poll send what is due. The alliance's scores
 * are sent under a lock shared with other members. The player's choice about invitations reaches
 * the servers as a number of open invitations, and is stored with the lists in one text for the
 * save.
 */
#include "social/alliance/AllianceManager.h"

#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/ScoreNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/VXManager.h"
#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "player/AllianceAccess.h"
#include "player/profile/ProfileSelectData.h"
#include "player/save/PlayerSaveData.h"
#include "services/remotedata/PluginsManager.h"

using Backend = QV_AsyncMultiplayer;

AllianceManager::Clan AllianceManager::MyClan() { return Backend::PlayersClan(); }
AllianceManager::User AllianceManager::CurrentRecordOf(const User& user)
{
    const Clan clan = MyClan();
    // Without an alliance, or if the user isn't a member, the caller gets back the record that it
    // passed in, which may be null.
    const User member = clan && user ? clan->GetMember(user->userName) : nullptr;
    return member ? member : user;
}

void AllianceManager::Describe(Fields& f)
{
    SKIPPED(f, lists, wallet, inviteID, m_phases, m_paid, m_actionLock, receiveInvites, lastInviteTime,
            timeRefreshInviteReceive);
    SKIPPED(f, timeRefreshInventory, timeRefreshJoin, timeRefreshInvite, prevUpdateTime, m_scoresLock);
    SKIPPED(f, m_rules, m_donations, m_listening);
}

void AllianceManager::OnCreated()
{
    m_instance = this;
    // The flag is static and outlives the manager, so a new manager must reset it.
    AllianceChatNotify = true; // the default, until a save with another value is loaded
    m_listening.Add(KeptRequests::OnAnswered, this, &AllianceManager::OnPaid);
    ListenToNews();
    m_listening.Add(GameManager::OnGameInitializationCompleted, this, [this] {
        const std::string locks = PluginsManager::GetVariableValue("RESTRICTED_CLAN_ACTIONS");
        // An empty variable leaves the lock's own setting alone; any other text than "1" switches
        // it off.
        if (!locks.empty()) m_actionLock.IsRCAEnabled = locks == "1";
        QV_ServerLayer::ClanActivityPollInterval = ClanRules().activity_refresh_time_sec;
        QV_ServerLayer::ClanActivityPollMsgLimit = ClanRules().activity_poll_size;
        if (VXManager* client = VXManager::instance())
            client->notification_poll_interval = ClanRules().notifications_poll_time_sec;
        // Polling starts last, after its interval and message limit have been set above.
        if (MyClan()) Backend::Instance()->clanFeed.StartClanActivityPolling({});
    });
}

// --- Settings from data files

const ClanRulesData& AllianceManager::ClanRules()
{
    if (!m_rules) m_rules = ClanRulesData::Load();
    return *m_rules;
}

const Donations& AllianceManager::DonationData()
{
    if (!m_donations) m_donations = Donations::Load();
    return *m_donations;
}

// --- Regular requests to the servers

void AllianceManager::OnFrame()
{
    constexpr double pause = 0.3;
    const double now = Time::RealSinceStart();
    if (now - prevUpdateTime < pause) return;
    prevUpdateTime = now;
    m_actionLock.Update();
    // Only the requests wait for the menu; the action lock above is updated in every game state.
    const bool isAtLeisure = GameManager::m_state == eGameState::MENU && GameManager::IsInitializationComplete();
    if (isAtLeisure && Backend::IsInitialized() && AllianceAccess::IsAllowed()) Poll();
}

bool AllianceManager::IsDue(double& next, int ClanRulesData::* seconds)
{
    const double now = Time::RealSinceStart();
    if (now < next) return false;
    // The next time is set before the request is sent, so a failed request also waits for the
    // whole interval. With an interval of 60 seconds, a call at second 100 sets 160. The times
    // start at 0, which makes the first call due at once.
    next = now + ClanRules().*seconds;
    return true;
}

/// Asks the servers for what is due: the player's inventory, requests to join the alliance, or invitations. Sends at
/// most one request at a time.
void AllianceManager::Poll()
{
    Backend& backend = *Backend::Instance();
    const bool isMember = MyClan() && ClanFeed::IsActivitiesPolledOnce;
    // IsDue must come last in each condition, because it moves the time on: if it ran while the
    // request can't be sent, a turn would be lost. A request that is due returns at once; the
    // others keep their times and get their chance at a later call.
    if (isMember && IsDue(timeRefreshInventory, &ClanRulesData::InventoryRefreshUpdateTime))
        return backend.LoadUserInventory({});
    if (isMember && AsyncAlliance::CanAcceptClanJoinRequest() &&
        IsDue(timeRefreshJoin, &ClanRulesData::join_req_refresh_time_sec))
        return backend.clans.GetClanJoinRequests("Join Requests");
    const bool wantsInvites =
        GameVariables::Instance().m_allianceData.EnableInvites && receiveInvites && AllianceAccess::HasViewed();
    if (wantsInvites && IsDue(timeRefreshInvite, &ClanRulesData::InviteRefreshTime))
        backend.clans.GetPendingClanInvites({});
}

// --- The alliance's scores, which every member's game calculates from all members' records

/// Returns the alliance's scores that have changed: its rating is the sum of its members' ratings, its prestige the
/// average rating of their best wrestlers.
static Backend::TextMap ScoresOf(const QV_Clan& clan)
{
    double rating = 0.0;
    int64_t sum = 0, count = 0;
    for (const auto& member : clan.members) {
        if (member->profileScores) rating += member->profileScores->hp;
        ProfileSelectData summary;
        summary.Load(member->customData);
        // Sums and counts are added up separately, so that each wrestler weighs the same: a member
        // with 900 from 3 wrestlers and one with 500 from 1 give 1400 / 4 = 350, not the 400 that
        // averaging the two averages would give.
        sum += summary.m_sumCharacterRatingForPrestige;
        count += summary.m_numCharactersUsedForPrestige;
    }
    // Both sides are compared as whole numbers, so a fraction alone is no change: a sum of 1200.7
    // equals a stored 1200. A result of 0, as when no member has data, is never sent.
    const auto changed = [](int64_t now, double before) { return now > 0 && now != static_cast<int64_t>(before); };
    const auto hp = static_cast<int64_t>(rating), prestige = count > 0 ? sum / count : 0;
    Backend::TextMap scores;
    if (changed(hp, clan.profileScores.hp)) scores[ScoreNames::rating] = std::to_string(hp);
    if (changed(prestige, clan.profileScores.Prestige())) scores[ScoreNames::prestige] = std::to_string(prestige);
    return scores;
}

void AllianceManager::RefreshScores()
{
    constexpr int64_t seconds = 40;
    const auto clan = MyClan();
    // The lock is asked for only if there is something to send, and not again while an earlier
    // request for it is open.
    if (!clan || m_scoresLock.IsAsked() || ScoresOf(*clan).empty()) return;
    const auto end = Bind(this, [this](const auto&...) { m_scoresLock.Release(); });
    m_scoresLock = HeldClanLock("##UAR##", seconds, [clan, end](const HeldClanLock::Answer& answer) {
        // The scores are calculated again once the lock has been answered, since another member's
        // game may have sent them in the meantime, or the player may have changed alliances.
        // Whether the update is skipped here or sent, `end` has to run, so that the lock is
        // released.
        const Backend::TextMap scores = ScoresOf(*clan);
        if (answer.result != HeldClanLock::Result::Held || clan != MyClan() || scores.empty()) return end();
        Backend::Instance()->clanData.UpdateClanProfileScores(
            scores, {}, ReplyTag("SCORES").Either(Backend::OnUpdateClanProfileScoresSuccessEvent, end, end));
    });
}

// --- Whether others may invite the player. The servers limit the number of open invitations

/// Returns the number of unanswered invitations. If the player wants no invitations, returns the highest allowed
/// number, which keeps others from sending any.
int AllianceManager::InviteCount() const
{
    return receiveInvites ? Backend::Instance()->player->clanInvites.PendingReplies()
                          : GameVariables::Instance().m_allianceData.m_MaxInviteLimitPerPlayer;
}

void AllianceManager::SetReceiveInvites(bool receives)
{
    const int64_t now = GameManager::TimeInSeconds();
    // Until the waiting time is over, the call does nothing and raises no event.
    if (now <= timeRefreshInviteReceive) return;
    receiveInvites = receives;
    PlayerSaveData::MarkDirty(eSave::ALLIANCE);
    // Offline, the choice is only kept in the save; the waiting time starts only when a request is
    // sent.
    if (!Backend::IsInitialized()) return;
    timeRefreshInviteReceive = now + ClanRules().InviteReceiveRefreshTime;
    // The old value is taken to be the opposite of the new one, so callers should pass a real
    // change.
    const auto takeBack = [this, receives](int, Text) { RestoreReceiveInvites(!receives); };
    const auto tellLater = [this] {
        VXManager::instance()->WhenAnswered("invites", Bind(this, [this] { CorrectInviteCount(); }));
    };
    // A refusal by the servers takes the choice back. After the other kind of failure the choice
    // stands, and CorrectInviteCount sends the number later if it still differs.
    SendInviteCount(ReplyTag("INVITES")
                        .Either(
                            Backend::OnUpdateProfileScoresSuccessEvent, [](const auto&) {}, Bind(this, tellLater))
                        .When(Backend::OnUpdateProfileScoresFailureEvent, Bind(this, takeBack)));
}

/// Restores whether the player receives invitations, after the servers have refused to change it.
void AllianceManager::RestoreReceiveInvites(bool before)
{
    receiveInvites = before;
    // Ends the waiting time, so that the player can try again at once. The value is restored
    // before the events are raised, so listeners that read it get the right one.
    timeRefreshInviteReceive = 0;
    PlayerSaveData::MarkDirty(eSave::ALLIANCE);
    OnUpdateReceiveInvitesToggleEvent();
    OnFailed({.api = API::ServerError});
}

void AllianceManager::SendInviteCount(Tag tag)
{
    Backend::Instance()->UpdateProfileScores(Backend::userName,
                                             {{ScoreNames::invitations, std::to_string(InviteCount())}}, {}, tag);
}

/// Corrects the number of invitations at the servers, which never lower it by themselves.
void AllianceManager::CorrectInviteCount()
{
    if (!Backend::IsInitialized()) return;
    // The number is calculated anew here, so it includes what has changed since the failed
    // request.
    if (static_cast<int>(Backend::Instance()->player->profileScores->Invitations()) != InviteCount())
        SendInviteCount("UpdatePendingInvites");
}

int64_t AllianceManager::ReceiveInviteToggleRemainingTime() const
{
    // Falls below zero once the waiting time is over.
    return timeRefreshInviteReceive - GameManager::TimeInSeconds();
}

// --- Saves

static constexpr const char* betweenParts = "|ALD|";

std::string AllianceManager::Pack() const
{
    // Load reads these parts by position, so their order must stay as it is, and a new part
    // belongs at the end.
    const std::string parts[] = {
        lists.PackAllianceJoinRequests(), lists.PackAllianceInvites(), AllianceChatNotify ? "True" : "False",
        std::to_string(lastInviteTime),   lists.PackInvalidInvites(),  receiveInvites ? "True" : "False",
        lists.PackChatBlockedUsers()};
    // The leading "::" is needed, since inside this class Text is a name for a string reference.
    return ::Text::Join(parts, betweenParts);
}

void AllianceManager::Load(const std::string& text)
{
    std::vector<std::string> parts = ::Text::Split(text, betweenParts);
    const bool isWhole = parts.size() >= 6;
    // Fills missing parts with empty text, so that the indices below exist even for an empty save.
    // Six parts count as whole: a text without muted users keeps its other values, while with
    // fewer parts the player receives invitations.
    parts.resize(7);
    lists.LoadAllianceJoinRequests(parts[0]);
    lists.LoadAllianceInvites(parts[1]);
    AllianceChatNotify = ::Text::ToBool(parts[2]).value_or(true);
    lastInviteTime = ::Text::ToInt64(parts[3]).value_or(0);
    lists.LoadInvalidInvites(parts[4]);
    receiveInvites = !isWhole || ::Text::ToBool(parts[5]).value_or(true);
    lists.LoadChatBlockedUsers(parts[6]);
}
