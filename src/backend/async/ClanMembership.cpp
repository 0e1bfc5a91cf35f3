#include "backend/async/ClanMembership.h"

#include "backend/LeagueSource.h"
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Reply.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <algorithm>

// name of the profile's attribute in which the game keeps notes about the player's clan
static constexpr const char* miscData = "clanMiscData";

static bool IsClan(const std::shared_ptr<VXUserGroup>& group)
{
    return std::dynamic_pointer_cast<VXClan>(group) != nullptr;
}

/// Whether the player has left the clan on another device: the game there has written this into the profile.
static bool HasLeftSinceNoted(const VXUser& user, const QV_Clan& clan)
{
    auto noted = QV_User::Create(user)->clanMiscData;
    return noted["clan_id"] == clan.id && noted["currently_joined"] == "0";
}

void ClanMembership::UpdateFromProfile(const VXUser& user, Tag tag)
{
    const auto group = std::ranges::find_if(user.groups, IsClan);
    constexpr int64_t slowest = 60; // seconds for which the profile may still name a clan that the player has left
    auto told = group == user.groups.end() ? nullptr : std::static_pointer_cast<VXClan>(*group);
    const Clan held = m_backend.player->clan;
    // true if the player was a member all the time, or has asked to join the clan again
    const bool isBack = told && (held || (asked && asked->id == told->id));
    QV_ClansLeft& clansLeft = m_backend.player->clansLeftData;
    const int64_t left = told && !isBack ? clansLeft.ClanLeftTimestamp(QV_ClansLeft::KeyOf(told->id, told->name)) : 0;
    if (left > 0 && m_backend.TimeInSeconds() - left < slowest) told = nullptr;
    if (held && !told && HasLeftSinceNoted(user, *held))
        clansLeft.Add(QV_ClansLeft::KeyOf(held->id, held->name), m_backend.TimeInSeconds());
    if (held && !told) EndMembership(held->name, held->id, tag);
    if (held && told && held->id != told->id) Clear(held->id, false);
    // if the profile names no clan, the player has left it, or was expelled while the game was closed
    told ? SetClan(told) : MarkAsLeft();
}

void ClanMembership::SetClan(ClanRef vxClan)
{
    const Player player = m_backend.player;
    const bool isNew = !player->clan;
    player->InitializeClan(*vxClan);
    if (!player->IsJoinedToClan(vxClan->id)) return;
    StoreClanInUser(vxClan);
    if (!isNew) return;
    player->clanInvites.RemoveClanInvites(vxClan->id);
    if (std::min(player->recentClanJoinedTimestamp, player->clanJoinedTimeStamp) < 1)
        player->recentClanJoinedTimestamp = player->clanJoinedTimeStamp = m_backend.TimeInSeconds();
    ReadClanFromProfile();
    WriteClanToProfile();
    if (player->clan->savedData.empty()) m_backend.clanData.GetClanSavedData(player->clan, {}, m_backend.clans.clanTag);
}

void ClanMembership::CopyFrom(ClanRef vxClan)
{
    if (!m_backend.player || !m_backend.player->IsJoinedToClan(vxClan->id)) return;
    m_backend.player->clan->CopyFrom(*vxClan);
    StoreClanInUser(vxClan);
}

void ClanMembership::StoreClanInUser(ClanRef vxClan)
{
    auto& groups = m_backend.currentPlayerUser->groups;
    const auto known = std::ranges::find_if(groups, IsClan);
    if (known == groups.end())
        groups.push_back(vxClan);
    else if ((*known)->id != vxClan->id || vxClan->owner)
        *known = vxClan;
}

// --- Notes in the player's profile

/// Reads the notes about the player's clan that this game or another device has left in the profile. Notes about an
/// earlier clan are ignored.
void ClanMembership::ReadClanFromProfile()
{
    const Player player = m_backend.player;
    TextMap& told = player->clanMiscData;
    const auto moment = [&](const char* key, PastMoment otherwise) {
        return PastMoment(::Text::ToInt64(told[key]).value_or(otherwise));
    };
    if (told["clan_id"] != player->clan->id || told["currently_joined"] != "1") return told.clear();
    PastMoment& lastActivity = player->clan->activities.lastActivityTimeStamp;
    lastActivity = moment("clan_last_activity_timestamp", lastActivity);
    player->clanJoinedTimeStamp = moment("clan_joined_timestamp", player->clanJoinedTimeStamp);
}

void ClanMembership::WriteClanToProfile()
{
    if (!m_backend.HasPlayer() || !m_backend.player->HasJoinedClan()) return;
    const Player player = m_backend.player;
    const QV_Clan& clan = *player->clan;
    player->clanMiscData = {{"clan_id", clan.id},
                            {"clan_gui_id", Reply::DashedId(clan.id)},
                            {"clan_name", clan.name},
                            {"clan_tag", clan.tag},
                            {"clan_role", EnumText(player->clanRole)},
                            {"clan_last_activity_timestamp", std::to_string(clan.activities.lastActivityTimeStamp)},
                            {"clan_joined_timestamp", std::to_string(player->clanJoinedTimeStamp)},
                            {"currently_joined", "1"}};
    SendMiscData();
}

void ClanMembership::SendMiscData()
{
    const std::string text = ToJson(m_backend.player->clanMiscData).Write();
    if (m_backend.currentPlayerUser->Attribute(miscData) != text)
        m_backend.UpdateProfile({{miscData, text}}, m_backend.clans.clanTag);
}

// --- Leaving

/// Removes the clan from the game's record of the player. With `bLeft`, also writes into the profile that the player
/// has left it.
void ClanMembership::Clear(Text clan_id, bool bLeft)
{
    if (!m_backend.HasPlayer() || !m_backend.PlayersClan() || m_backend.PlayersClan()->id != clan_id) return;
    QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    m_backend.player->ClearClan();
    std::erase_if(m_backend.currentPlayerUser->groups, IsClan);
    m_backend.DisconnectChatServer();
    m_backend.clanFeed.StopClanActivityPolling();
    m_backend.clanFeed.IsActivitiesPolledOnce = false;
    if (bLeft) MarkAsLeft();
}

/// Writes into the player's profile that the player has left the clan, unless that is noted there already.
void ClanMembership::MarkAsLeft()
{
    if (!m_backend.HasPlayer()) return;
    TextMap& told = m_backend.player->clanMiscData;
    if (told.empty() || told["currently_joined"] == "0") return;
    told["currently_joined"] = "0";
    SendMiscData();
}

void ClanMembership::EndMembership(std::string clan_name, std::string clan_id, Text why)
{
    Clear(clan_id, true);
    asked = nullptr;
    OnPlayerLeftClanEvent(clan_name, clan_id, why);
}

// --- Notifications

namespace {

/// A message that a member has left or was expelled.
struct Notice
{
    std::string clan_id, clan_name, initiator, initiatorName;
    PastMoment time;

    explicit Notice(const Json& told)
        : clan_id(Reply::Id(told["clan_id"].Text())), clan_name(told["clan_name"].Text()),
          initiator(told["initiator"]["id"].Text()), initiatorName(told["initiator"]["name"].Text(initiator)),
          time(told["timestamp"].Int64())
    {}
};

}

void ClanMembership::ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag)
{
    using enum VXMsgType;
    for (const VXNotificationMessage& message : messages) {
        const auto* group = std::any_cast<std::shared_ptr<VXUserGroup>>(&message.data);
        const auto clan = group ? std::dynamic_pointer_cast<VXClan>(*group) : nullptr;
        const bool isFree = m_backend.player->IsFreeToJoin();
        if (clan && message.type == MSG_TYPE_GROUP_MEMB_REQ_ACCEPTED && isFree) OnAccepted(tag);
        if (clan && message.type == MSG_TYPE_GROUP_MEMB_REQ_REJECTED && isFree)
            OnClanJoinRequestRejected(QV_Clan::Create(*clan));
        if (clan && message.type == MSG_TYPE_GROUP_DISSOLVED) OnDissolved(*clan);
        if (message.type == MSG_TYPE_EVENT_JOINED) OnEventJoined(message.raw_msg["custom"]);
        if (message.type == MSG_TYPE_GROUP_MEMBER_LEFT || message.type == MSG_TYPE_GROUP_MEMBER_REMOVED)
            OnMemberGone(message.custom_attrs, message.type == MSG_TYPE_GROUP_MEMBER_REMOVED);
    }
}

void ClanMembership::OnEventJoined(const Json& told)
{
    const bool isLeague = ::Text::Contains(told["event_type"].Text(), "league");
    const League league = isLeague ? LeagueSource::Current().leagues.GetLeague(told["event_id"].Text()) : nullptr;
    const bool isOwnClan = m_backend.player->IsJoinedToClan(Reply::Id(told["group"]["group_id"].Text()));
    if (league && isOwnClan) OnClanJoinedLeagueGroup(league);
}

void ClanMembership::OnMemberGone(const Json& told, bool isExpelled)
{
    const Player player = m_backend.player;
    const Notice notice(told);
    const bool isOwnClan = player->IsJoinedToClan(notice.clan_id);
    if (!isExpelled && isOwnClan) m_backend.clanFeed.FetchNextClanActivities({});
    if (!isExpelled && !m_backend.IsMatched(notice.initiator)) return;
    player->clansLeftData.Add(notice.clan_id, notice.time);
    player->clansLeftData.Update();
    if (!isExpelled) return;
    if (isOwnClan && player->clanJoinedTimeStamp <= notice.time) {
        EndMembership(notice.clan_name, notice.clan_id, "Notify_Kicked");
        OnRemoveClanMemberSuccessEvent(player->CreateUser(), "CLAN_MEMBER_REMOVED");
    } else if (isOwnClan) {
        // this message may be old; the profile tells in which clan the player really is
        m_backend.GetProfile({}, {});
    }
    OnClanMemberKickedEvent(notice.clan_name, notice.clan_id, m_backend.userName, notice.initiatorName);
}

void ClanMembership::OnDissolved(const VXClan& clan)
{
    if (m_backend.player->IsJoinedToClan(clan.id)) {
        EndMembership(clan.name, clan.id, "Notify_Dissolved");
        OnDeleteClanSuccessEvent(clan.name, clan.id, clan.name);
    }
    OnClanDissolvedEvent(clan.name, clan.id, clan.owner ? clan.owner->UserName() : "");
}

void ClanMembership::OnAccepted(Tag tag)
{
    const Player player = m_backend.player;
    player->recentClanJoinedTimestamp = player->clanJoinedTimeStamp = m_backend.TimeInSeconds();
    m_backend.clans.ConfirmJoining(tag);
}
