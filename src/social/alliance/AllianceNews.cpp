// Tells the player what other members do in the alliance, and what happens to the player there.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatChannel.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"
#include "social/alliance/InviteMessages.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;
using User = std::shared_ptr<QV_User>;

static std::string ShownName(const User& user) { return user ? Markup::Escape(user->name) : ""; }

/// Shows a notification that contains names. They must be escaped, since other players choose them.
template <class... Names> static void ShowNotification(const char* key, const Names&... names)
{
    PanelNotification::AddMessage("", Texts::Get("k_NAV_ALLIANCE"), Texts::Format(key, names...)).Open = [] {
        AllianceManager::OnShowNews();
    };
}

// --- Members and their roles

/// Sends a report (for statistics, not for the player) of the player's new role. The servers number the roles,
/// beginning with the owner's.
static void ReportOwnRole(const QV_ClanActivity& activity)
{
    const ClanRole now = activity.data->role;
    const int next = static_cast<int>(now);
    const auto tell = [&](ClanRole before, const char* action) {
        Reports::Record("Alliance_PDT", {{"before", before}, {"now", now}, {"action", action}});
    };
    if (activity.activityType == ActivityType::CLAN_MEMBER_PROMOTED) tell(static_cast<ClanRole>(next + 1), "Promoted");
    if (activity.activityType == ActivityType::CLAN_MEMBER_DEMOTED) tell(static_cast<ClanRole>(next - 1), "Demoted");
    if (activity.activityType == ActivityType::CLAN_OWNERSHIP_TRANSFER) tell(ClanRole::none, "Transfer");
}

static void NotifyOfMember(const QV_ClanActivity& activity)
{
    constexpr float toRead = 4.0f;
    if (activity.IsMine) ReportOwnRole(activity);
    const std::string who = ShownName(activity.GetActivityUser());
    const auto tell = [&](const char* ofPlayer, const char* ofOther) {
        const std::string role = AsyncAlliance::RoleText(activity.data->role);
        activity.IsMine ? ShowNotification(ofPlayer, role) : ShowNotification(ofOther, who, role);
    };
    switch (activity.activityType) {
    case ActivityType::CLAN_JOINED:
        if (!activity.IsMine) ShowNotification("k_DD_JOINALLIANCE", who);
        break;
    case ActivityType::CLAN_LEFT:
        if (!activity.IsMine) ShowNotification("k_DD_LEFTALLIANCE", who);
        break;
    case ActivityType::CLAN_MEMBER_PROMOTED:
        tell("k_DD_PROMOTED_YOU", "k_DD_PROMOTED");
        break;
    case ActivityType::CLAN_MEMBER_DEMOTED:
        tell("k_DD_DEMOTED_YOU", "k_DD_DEMOTED");
        break;
    case ActivityType::CLAN_OWNERSHIP_TRANSFER:
        if (!activity.IsCreatedByMe()) tell("k_DD_ALLIANCEOWNERSHIP_YOU", "k_DD_ALLIANCEOWNERSHIP");
        break;
    case ActivityType::CLAN_MEMBER_REMOVED:
        if (const auto* told = activity.As<QV_ClanActivityKicked>();
            told && !activity.IsMine && told->kickedByUser && !Backend::IsMatched(told->kickedByUser->userName))
            ShowNotification("k_DD_KICKED", who, ShownName(told->kickedByUser));
        break;
    case ActivityType::CLAN_EVENT_START:
    case ActivityType::CLAN_EVENT_END:
        if (!activity.IsCreatedByMe())
            PanelNotification::AddMessage("", Texts::Get("k_NAV_ALLIANCE"), AllianceMessage::TextOf(activity), toRead)
                .Opens(eGameMode::ALLIANCE_EVENT);
        break;
    case ActivityType::CLAN_INFO_UPDATED:
        if (!activity.IsCreatedByMe()) ShowNotification("k_DD_ALLIANCE_INFO_UPDATED", ShownName(activity.user));
        break;
    default:
        break;
    }
}

static void NotifyOf(const QV_ClanActivity& activity)
{
    activity.activityType == ActivityType::CLAN_CUSTOM_MSG ? AllianceMessage::ShowAsNotification(activity)
                                                           : NotifyOfMember(activity);
}

/// Tells the player of an alliance's message if it still applies. When the game has just started, the event that the
/// message is about may not have arrived yet, so the function waits a little.
static Routine NotifyIfStillTrue(std::shared_ptr<const QV_ClanActivity> activity)
{
    constexpr float untilEventsCome = 20.0f; // longest wait for the message's event, in seconds
    co_await Until([&, left = untilEventsCome]() mutable {
        left -= Time::UnscaledDelta();
        return left <= 0.0f || !AllianceMessage::IsOver(*activity);
    });
    if (!AllianceMessage::IsOver(*activity)) NotifyOf(*activity);
}

void AllianceManager::OnActivities(const QV_ClanActivities& all, const Activities& recent)
{
    if (recent.empty() || !Backend::Instance()->player) return;
    PlayerData& player = PlayerData::Current();
    const PastMoment seen =
        std::max(Backend::Instance()->player->clanJoinedTimeStamp, PastMoment(player.m_lastAllianceActivityViewed));
    player.m_lastAllianceActivityViewed = GameManager::TimeInSeconds();
    PlayerSaveData::MarkDirty(eSave::ALLIANCE | eSave::MY_PLAYER);
    Activities unseen;
    for (const auto& activity : recent) {
        const User member = activity->GetActivityUser();
        if (activity->activityType == ActivityType::CLAN_JOINED && member) lists.AttemptRemoveInvite(member->userName);
        if (activity->creationTimeStamp <= seen) continue;
        unseen.push_back(activity);
        if (!activity->data) continue;
        AllianceMessage::IsOver(*activity) ? (void)StartRoutine(NotifyIfStillTrue(activity)) : NotifyOf(*activity);
    }
    OnClanActivity(all, unseen);
}

// --- The player's membership

/// Whether the message is about the player's present alliance, since the player may have changed to another one.
static bool IsOwnAlliance(Message clanId)
{
    return Backend::IsInitialized() && Backend::Instance()->player->IsJoinedToClan(clanId);
}

/// Tells the player that they are no longer in the alliance, as soon as a menu can show it. Otherwise a player who
/// returns from a fight would find another screen than before without knowing why.
static Routine ShowRemoval(std::string clanName)
{
    co_await Until([] { return AllianceManager::OnSucceeded.Any() && !UIManager::IsCovered(); });
    AllianceManager::OnSucceeded({.api = AllianceManager::API::RemoveMember, .about = clanName, .isMine = true});
}

static void OnKicked(Message clanName, Message clanId, Message userName, Message byUserName)
{
    if (clanName.empty() || !Backend::IsMatched(userName)) return;
    const auto write = [&] {
        return Inbox::Words{Texts::Get("k_DD_KICKED_YOU_NO_USER_TITLE"),
                            Texts::Format("k_DD_KICKED_YOU_NO_USER", Markup::Escape(byUserName),
                                          Markup::Escape(ClanTitle::NameOf(clanName)))};
    };
    PlayerInbox::Current().AddNews(write);
    Reports::Record("Alliance_Player_Kick", {{"name", clanName}});
    if (!IsOwnAlliance(clanId)) AllianceManager::Instance()->StartRoutine(ShowRemoval(clanName));
}

/// Does what follows from joining an alliance, such as deleting requests and invitations that aren't needed any more.
void AllianceManager::FinishJoining()
{
    const auto clan = MyClan();
    // if the new alliance was only made for an event in which strangers play together, the player's requests to join
    // other alliances stay open
    if (!clan || !clan->isOfStrangers) lists.ResetRequestsInvites();
    if (clan) InviteMessages::RemoveMessagesFrom(clan->id);
    PlayerSaveData::RefreshProfile();
    Happening::OnDone({.type = eQuestTaskTypes::JOIN_ALLIANCE});
}

void AllianceManager::ListenToNews()
{
    m_listening.Add(Backend::OnClanActivitiesReceived, this,
                    [this](const QV_ClanActivities& all, const Activities& recent, Message) {
                        OnActivities(all, recent);
                        m_phases.Announce();
                    });

    // New lines in the chat cause a sound and a badge, but no notification, since a talk has many of them.
    m_listening.Add(Backend::OnChatMessageReceivedEvent, this, [](const Backend::ChatChannel& channel) {
        const bool isElsewhere = GameManager::m_state == eGameState::MENU && !isChatShown;
        if (AllianceChatNotify && isElsewhere && !channel->messages.empty() && channel->messages.back()->bIsNew)
            AudioManager::Instance().PlayAudio(eAudioSource::UI, "Chat_Notify");
    });

    // The next listeners post the player's successes to the alliance's feed, such as a higher rank of a wrestler.
    const auto numberOf = [](auto value) { return std::to_string(static_cast<int>(value)); };
    m_listening.Add(CharacterDetails::OnRankUp, this, [=](const CharacterDetails& who) {
        AllianceMessage::Post(
            eAllianceActivityCustomMessageState::RANK_UP,
            {numberOf(who.m_eNames), numberOf(who.m_characterRarity), std::to_string(who.m_currentRank + 1)});
    });
    m_listening.Add(COwnedCharacter::OnReceived, this, [=](const CharacterDetails& who) {
        AllianceMessage::Post(eAllianceActivityCustomMessageState::SUPERSTAR_LOOTCASE_DROP,
                              {numberOf(who.m_eNames), numberOf(who.m_characterRarity)});
    });

    // What the game does when somebody joins or leaves an alliance.
    m_listening.Add(Backend::OnClanAutoJoinedSuccessEvent, this, [this](const Clan& clan, Message) {
        if (!clan) return;
        if (clan->privacy == ClanPrivacy::closed) ShowNotification("k_DD_JOINREQUEST", Markup::Escape(clan->name));
        FinishJoining();
        Reports::Record("Alliance_Join");
        OnJoinedClan(clan);
    });
    m_listening.Add(Backend::OnClanAutoJoinedFailureEvent, this, [](int code, Message message, Message) {
        OnFailed({.api = API::AutoJoined, .code = code, .message = message});
    });
    m_listening.Add(Backend::OnPlayerLeftClanEvent, this, [this](Message, Message id, Message) {
        lists.AttemptRemoveJoinRequest(id, false);
        m_scoresLock.Release();
        PlayerSaveData::RefreshProfile();
        OnAllianceLeave();
    });
    m_listening.Add(Backend::OnClanMemberKickedEvent, this, OnKicked);
    m_listening.Add(Backend::OnClanDissolvedEvent, this, [](Message name, Message, Message owner) {
        if (!name.empty() && !Backend::IsMatched(owner))
            ShowNotification("k_DD_ALLIANCE_DISSOLVED", Markup::Escape(name));
    });

    // What the game does about requests to join: the player's, and those of others.
    m_listening.Add(Backend::OnClanJoinRequestSuccessEvent, this,
                    [this](const Backend::User&, const Clan& clan, Message) {
                        if (!clan) return;
                        if (clan->privacy == ClanPrivacy::open)
                            return void(lists.AttemptRemoveJoinRequest(clan->id, true));
                        lists.AttemptAddJoinRequest(clan->id);
                        OnUpdateJoinStateEvent(false);
                    });
    m_listening.Add(Backend::OnClanJoinRequestRejected, this, [this](const Clan& clan) {
        if (!clan || clan->name.empty()) return;
        ShowNotification("k_DD_JOINREQUEST_REJECTED", Markup::Escape(clan->name));
        if (lists.AttemptRemoveJoinRequest(clan->id, true)) OnUpdateJoinStateEvent(true);
    });
    m_listening.Add(Backend::OnClanListJoinRequestsSuccessEvent, this,
                    [](const QV_ClanJoinRequests& requests, const std::vector<QV_ClanJoinRequest>& added, Message) {
                        if (!added.empty() && AsyncAlliance::CanAcceptClanJoinRequest())
                            ShowNotification("k_DD_ALLJOINREQUEST");
                        OnJoinRequests(requests);
                    });

    m_listening.Add(Backend::OnGetPendingClanInvitesSuccessEvent, this,
                    [this](const QV_ClanInvites& invites, const std::vector<QV_ClanInvite>&, Message) {
                        if (!GameManager::IsInitializationComplete()) return;
                        InviteMessages::AddToInbox(invites);
                        CorrectInviteCount();
                    });

    // What the game does when the alliance's members or description have changed.
    const auto refresh = [this](const Clan& clan, Message) {
        if (!clan || !IsOwnAlliance(clan->id)) return;
        RefreshScores();
        OnClanRefreshed(clan);
    };
    m_listening.Add(Backend::OnClanListMembersSuccessEvent, this, refresh);
    m_listening.Add(Backend::OnClanUpdateSuccessEvent, this, refresh);
    m_listening.Add(Backend::OnUpdateClanProfileScoresSuccessEvent, this, [](const QV_ClanProfileScores&, Message) {
        if (const Clan clan = MyClan()) OnClanRefreshed(clan);
    });
}
