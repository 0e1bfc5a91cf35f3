// Which clan the player is in. The backend says it by his profile; he may be let in, expelled or moved while the game
// looks elsewhere.
#include "backend/LeagueSource.h"
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/TagMarker.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Reply.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <algorithm>

static constexpr const char* miscData = "clanMiscData"; // of his profile: others see by it which clan he is in

QV_AsyncMultiplayer::Clan QV_AsyncMultiplayer::PlayersClan() const { return player ? player->clan : nullptr; }

bool QV_AsyncMultiplayer::CanAskClans() const
{
    return QV_ServerLayer::IsClanEnabled && HasPlayer() && IsLoginCreated();
}

bool QV_AsyncMultiplayer::IsInClan() const { return CanAskClans() && player->HasJoinedClan(); }

QV_AsyncMultiplayer::Clan QV_AsyncMultiplayer::RecordOf(const VXUserGroup& group) const
{
    if (player && player->IsJoinedToClan(group.id)) return player->clan;
    const auto* clan = dynamic_cast<const VXClan*>(&group);
    return clan ? QV_Clan::Create(*clan) : std::make_shared<QV_Clan>();
}

static bool IsClan(const std::shared_ptr<VXUserGroup>& group)
{
    return std::dynamic_pointer_cast<VXClan>(group) != nullptr;
}

void QV_AsyncMultiplayer::FollowProfile(const VXUser& user, Text tag)
{
    const auto group = std::ranges::find_if(user.groups, IsClan);
    constexpr int64_t slowest = 60; // seconds: it may have been on its way while he left
    auto told = group == user.groups.end() ? nullptr : std::static_pointer_cast<VXClan>(*group);
    const Clan held = player->clan;
    const bool isBack = told && (held || (tempCachedClan && tempCachedClan->id == told->id)); // he has asked since
    const int64_t left = told && !isBack ? player->clansLeftData.ClanLeftTimestamp(told->id) : 0;
    if (left > 0 && TimeInSeconds() - left < slowest) told = nullptr;
    if (held && !told) LoseClan(held->name, held->id, tag);
    if (held && told && held->id != told->id) ClearClan(held->id, false);
    told ? InitializeClan(told) : TellThatHeLeft(); // he may have been expelled while he didn't play
}

void QV_AsyncMultiplayer::InitializeClan(ClanRef vxClan)
{
    const bool isNew = !player->clan;
    player->InitializeClan(*vxClan);
    if (!player->IsJoinedToClan(vxClan->id)) return;
    KeepInProfile(vxClan);
    if (!isNew) return;
    player->clanInvites.RemoveClanInvites(vxClan->id);
    if (std::min(player->recentClanJoinedTimestamp, player->clanJoinedTimeStamp) < 1)
        player->recentClanJoinedTimestamp = player->clanJoinedTimeStamp = TimeInSeconds();
    TakeClanMiscData();
    UpdateClanMiscData();
    if (player->clan->savedData.empty()) GetClanSavedData(player->clan, {}, clanTag);
}

void QV_AsyncMultiplayer::CopyFromClan(ClanRef vxClan)
{
    if (!player || !player->IsJoinedToClan(vxClan->id)) return;
    player->clan->CopyFrom(*vxClan);
    KeepInProfile(vxClan);
}

void QV_AsyncMultiplayer::KeepInProfile(ClanRef vxClan)
{
    auto& groups = currentPlayerUser->groups;
    const auto known = std::ranges::find_if(groups, IsClan);
    if (known == groups.end())
        groups.push_back(vxClan);
    else if ((*known)->id != vxClan->id || vxClan->owner)
        *known = vxClan;
}

// --- What his profile says of it beside

/// From another start of the game, or another device. What it says of a clan that he had before counts no more.
void QV_AsyncMultiplayer::TakeClanMiscData()
{
    TextMap& told = player->clanMiscData;
    const auto number = [&](const char* key, int64_t otherwise) {
        return ::Text::ToInt64(told[key]).value_or(otherwise);
    };
    if (told["clan_id"] != player->clan->id || told["currently_joined"] != "1") return told.clear();
    int64_t& lastActivity = player->clan->activities.lastActivityTimeStamp;
    lastActivity = number("clan_last_activity_timestamp", lastActivity);
    player->clanJoinedTimeStamp = number("clan_joined_timestamp", player->clanJoinedTimeStamp);
}

void QV_AsyncMultiplayer::UpdateClanMiscData()
{
    if (!HasPlayer() || !player->HasJoinedClan()) return;
    const QV_Clan& clan = *player->clan;
    player->clanMiscData = {{"clan_id", clan.id},
                            {"clan_gui_id", Reply::DashedId(clan.id)},
                            {"clan_name", clan.name},
                            {"clan_tag", clan.tag},
                            {"clan_role", EnumText(player->clanRole)},
                            {"clan_last_activity_timestamp", std::to_string(clan.activities.lastActivityTimeStamp)},
                            {"clan_joined_timestamp", std::to_string(player->clanJoinedTimeStamp)},
                            {"currently_joined", "1"}};
    SendClanMiscData();
}

void QV_AsyncMultiplayer::SendClanMiscData()
{
    const std::string text = ToJson(player->clanMiscData).Write();
    if (currentPlayerUser->Attribute(miscData) != text) UpdateProfile({{miscData, text}}, clanTag);
}

// --- He isn't in it any more

void QV_AsyncMultiplayer::ClearClan(Text clan_id, bool bLeft)
{
    if (!HasPlayer() || !player->clan || player->clan->id != clan_id) return;
    QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    getClanMembersTimestamp = 0.0;
    player->ClearClan();
    std::erase_if(currentPlayerUser->groups, IsClan);
    DisconnectChatServer();
    StopClanActivityPolling();
    IsActivitiesPolledOnce = false;
    if (bLeft) TellThatHeLeft();
}

void QV_AsyncMultiplayer::TellThatHeLeft()
{
    if (!HasPlayer() || player->clanMiscData.empty() || player->clanMiscData["currently_joined"] == "0") return;
    player->clanMiscData["currently_joined"] = "0";
    SendClanMiscData();
}

void QV_AsyncMultiplayer::LoseClan(std::string clan_name, std::string clan_id, Text why)
{
    ClearClan(clan_id, true);
    tempCachedClan = nullptr;
    OnPlayerLeftClanEvent(clan_name, clan_id, why);
}

// --- What he is told of it

namespace {

/// Somebody has left or was expelled.
struct Notice
{
    std::string clan_id, clan_name, initiator;
    int64_t time = 0;

    explicit Notice(const Json& told)
        : clan_id(Reply::Id(told["clan_id"].Text())), clan_name(told["clan_name"].Text()),
          initiator(told["initiator"]["id"].Text()), time(told["timestamp"].Int64())
    {}
};

}

void QV_AsyncMultiplayer::TakeClanNews(const std::vector<VXNotificationMessage>& messages, Text tag)
{
    using enum VXMsgType;
    std::vector<VXGroupInvite> invites;
    for (const VXNotificationMessage& message : messages) {
        if (const auto* invite = std::any_cast<VXGroupInvite>(&message.data)) invites.push_back(*invite);
        const auto* group = std::any_cast<std::shared_ptr<VXUserGroup>>(&message.data);
        const auto clan = group ? std::dynamic_pointer_cast<VXClan>(*group) : nullptr;
        if (clan && message.type == MSG_TYPE_GROUP_MEMB_REQ_ACCEPTED && !player->HasJoinedClan()) OnLetIn(tag);
        if (clan && message.type == MSG_TYPE_GROUP_MEMB_REQ_REJECTED && !player->HasJoinedClan())
            OnClanJoinRequestRejected(QV_Clan::Create(*clan));
        if (clan && message.type == MSG_TYPE_GROUP_DISSOLVED) OnDissolved(*clan);
        if (message.type == MSG_TYPE_EVENT_JOINED) OnEventJoined(message.raw_msg["custom"]);
        if (message.type == MSG_TYPE_GROUP_MEMBER_LEFT || message.type == MSG_TYPE_GROUP_MEMBER_REMOVED)
            OnMemberGone(message.custom_attrs, message.type == MSG_TYPE_GROUP_MEMBER_REMOVED);
    }
    if (!invites.empty()) TakeInvites(invites, tag);
}

void QV_AsyncMultiplayer::OnEventJoined(const Json& told)
{
    const bool isLeague = ::Text::Contains(told["event_type"].Text(), "league");
    const League league = isLeague ? LeagueSource::Current().leagues.GetLeague(told["event_id"].Text()) : nullptr;
    if (league && player->IsJoinedToClan(Reply::Id(told["group"]["group_id"].Text()))) OnClanJoinedLeagueGroup(league);
}

void QV_AsyncMultiplayer::OnMemberGone(const Json& told, bool isExpelled)
{
    const Notice notice(told);
    const bool isHis = player->IsJoinedToClan(notice.clan_id);
    if (!isExpelled && isHis) FetchNextClanActivities({});
    if (!isExpelled && !IsMatched(notice.initiator)) return;
    player->clansLeftData.Add(notice.clan_id, notice.time);
    player->clansLeftData.Update();
    if (!isExpelled) return;
    if (isHis && player->clanJoinedTimeStamp <= notice.time) { // else he is in it again
        LoseClan(notice.clan_name, notice.clan_id, "Notify_Kicked");
        OnRemoveClanMemberSuccessEvent(player->CreateUser(), "CLAN_MEMBER_REMOVED");
    }
    OnClanMemberKickedEvent(notice.clan_name, notice.clan_id, userName, notice.initiator);
}

void QV_AsyncMultiplayer::OnDissolved(const VXClan& clan)
{
    if (player->IsJoinedToClan(clan.id)) {
        LoseClan(clan.name, clan.id, "Notify_Dissolved");
        OnDeleteClanSuccessEvent(clan.name, clan.id, clan.name);
    }
    OnClanDissolvedEvent(clan.name, clan.id, clan.owner ? clan.owner->UserName() : "");
}

/// The backend has him in a clan since now; the rest comes with his profile.
void QV_AsyncMultiplayer::OnLetIn(Text tag)
{
    player->recentClanJoinedTimestamp = player->clanJoinedTimeStamp = TimeInSeconds();
    GetProfile({}, TagMarkers::AutoJoinProfile.Before(tag));
}
