/*
 * Keeps the feed of what happens in the player's clan and brings the clan's record up to date from
 * it. A backend record goes through AddActivity and CopyFrom to ApplyGift, which merges a request
 * for an item with its answers, or to ApplyNews, which changes members, roles and owner. Chat
 * lines enter by the other AddActivity and leave the list of members alone. Two marks in time
 * decide the effects: activities after login or joining are new to the player, and those not older
 * than the fetched list of members are applied to it. Departures are remembered to keep out old
 * requests.
 */
#include "backend/clans/QV_ClanActivities.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanActivityItemRequested.h"
#include "backend/client/Reply.h"
#include "backend/client/VXActivityRecord.h"
#include "backend/client/VXUser.h"

#include <algorithm>

using enum ActivityType;
using Manager = QV_AsyncMultiplayer;
using Activity = QV_ClanActivities::Activity;

static bool IsGift(ActivityType kind) { return kind == GIFT_REQUESTED || kind == GIFT_RECEIVED; }

template <class Data> static std::shared_ptr<QV_ClanActivityData> Make() { return std::make_shared<Data>(); }

/// Creates an empty record for the details of an activity of this kind; null for kinds without details.
static std::shared_ptr<QV_ClanActivityData> MakeData(ActivityType kind)
{
    // Holds functions instead of objects, so each call gets a record of its own. Gifts and chat
    // lines are missing because ApplyGift and the AddActivity for messages create their details
    // themselves.
    static const std::map<ActivityType, std::shared_ptr<QV_ClanActivityData> (*)()> kinds = {
        {CLAN_JOINED, Make<QV_ClanActivityJoined>},
        {CLAN_LEFT, Make<QV_ClanActivityLeft>},
        {CLAN_MEMBER_PROMOTED, Make<QV_ClanActivityMemberPromoted>},
        {CLAN_MEMBER_DEMOTED, Make<QV_ClanActivityMemberDemoted>},
        {CLAN_OWNERSHIP_TRANSFER, Make<QV_ClanActivityOwnershipTransfer>},
        {CLAN_MEMBER_REMOVED, Make<QV_ClanActivityKicked>},
        {CLAN_EVENT_START, Make<QV_ClanActivityEventStart>},
        {CLAN_EVENT_END, Make<QV_ClanActivityEventEnd>},
        {CLAN_MSG, Make<QV_ClanActivityBroadcastMessage>},
        {CLAN_INFO_UPDATED, Make<QV_ClanActivityInfoUpdated>},
        {CLAN_CUSTOM_MSG, Make<QV_ClanActivityCustomMessage>},
    };
    const auto known = kinds.find(kind);
    return known == kinds.end() ? nullptr : known->second();
}

// --- Reading activities

/// Returns when the player has logged in or joined the clan, whichever is later. Activities since then are new.
static int64_t TimeFromWhichNewsCounts()
{
    const QV_Player& player = *Manager::Instance()->player;
    return std::max<int64_t>(player.loggedInOn, player.recentClanJoinedTimestamp);
}

Activity QV_ClanActivities::AddActivity(const VXActivityRecord& record)
{
    const std::shared_ptr<QV_Clan> clan = Manager::PlayersClan();
    if (!clan) return nullptr;
    const ActivityType kind = EnumFrom<ActivityType>(record.activity_type).value_or(NONE);
    const std::string who = record.creator->UserName();
    // A request and its answers are separate records that share a request id. An answer thus finds
    // the activity of its request, which keeps the id of the record that came first.
    Activity activity =
        IsGift(kind) ? GetItemRequestActivity(Reply::Text(record.extra_data["request"]["id"])) : nullptr;
    if (!activity) activity = GetActivity(record.id);
    const bool isNew = !activity;
    // Drops a request that its sender made before leaving: with a departure at 900, one from 800
    // goes, and one from 950, after joining again, may stay.
    if (kind == GIFT_REQUESTED && HasLeftSince(who, record.creation_ts)) {
        if (!isNew) RemoveActivity(activity->id);
        return nullptr;
    }
    if (isNew) {
        // Applies to gifts alone. Other records may well be about people who aren't in the list,
        // such as those who have just joined or left.
        if (IsGift(kind) && !clan->HasMember(who)) return nullptr;
        activity = activities.emplace_back(std::make_shared<QV_ClanActivity>());
        activity->id = record.id;
    }
    // Must be set before CopyFrom, because ApplyGift and ApplyNews read it. A record that is read
    // again is no longer new.
    activity->bIsNew = isNew && record.creation_ts > TimeFromWhichNewsCounts();
    lastActivityTimeStamp = std::max(lastActivityTimeStamp, record.creation_ts);
    CopyFrom(*clan, *activity, record, kind);
    return activity;
}

void QV_ClanActivities::CopyFrom(QV_Clan& clan, QV_ClanActivity& activity, const VXActivityRecord& record,
                                 ActivityType kind)
{
    activity.user = clan.GetMember(record.creator->UserName());
    if (!activity.user) activity.user = QV_User::Create(*record.creator);
    // PastMoment never gives a time in the future. The servers' clock may be ahead and be put back later; an activity
    // with such a time would seem new again when the clock gets there.
    activity.creationTimeStamp = static_cast<int64_t>(record.creation_ts);
    if (kind == NONE) return;
    if (IsGift(kind)) return ApplyGift(clan, activity, record.extra_data, kind);
    activity.activityType = kind;
    activity.data = MakeData(kind);
    if (!activity.data) return;
    // A copy, so that parsing the details can't alter the member's entry. ApplyNews decides
    // whether the change applies to it.
    activity.data->user = std::make_shared<QV_User>(*activity.user);
    activity.data->role = activity.user->clanRole;
    // Comes before the check for details, since a departure without them must still remove the
    // member's requests.
    if (kind == CLAN_LEFT || kind == CLAN_MEMBER_REMOVED) RememberLeaving(activity.user->userName, record.creation_ts);
    if (record.extra_data.Count() == 0) return;
    activity.data->Parse(clan, record.extra_data);
    activity.IsMine = activity.data->user && Manager::IsMatched(activity.data->user->userName);
    ApplyNews(clan, activity);
}

/// Notes when a member has left, and removes the member's requests for items.
void QV_ClanActivities::RememberLeaving(const std::string& userName, int64_t time)
{
    // If records arrive out of order, the latest departure is kept. A name seen for the first time
    // starts at 0.
    m_leftOn[userName] = std::max<int64_t>(m_leftOn[userName], time);
    RemoveGiftingActivities(userName, time);
}

/// Merges a request for an item and all answers to it into one activity.
void QV_ClanActivities::ApplyGift(const QV_Clan& clan, QV_ClanActivity& activity, const Json& extraData,
                                  ActivityType kind)
{
    auto* request = activity.As<QV_ClanActivityItemRequested>();
    // Answers get this type too, so that searches for GIFT_REQUESTED find the merged activity
    // whichever record came first.
    activity.activityType = GIFT_REQUESTED;
    if (!request) {
        const auto made = std::make_shared<QV_ClanActivityItemRequested>();
        activity.data = made;
        request = made.get();
        // Parsed once, from whichever record is read first. Later records for this request only
        // add their answer below.
        request->Parse(clan, extraData);
        activity.IsMine = request->IsMine();
        if (request->item && request->user && !activity.IsMine && activity.bIsNew)
            Manager::OnClanDonationRequestReceived(activity, request->user, request->item->quantity, EnumText(kind));
    }
    const auto gift = request->AddAnswer(clan, extraData["response"]);
    // Notes that the clan has changed since the list of members was fetched: gifts change the members' scores.
    if (gift) UpdateLatest(clan, activity);
    // At rest: a screen on which players ask others for items. It would show what the player has received.
    if (gift && gift->isNews && activity.IsMine)
        Manager::OnClanDonationReceived(activity, gift->giver, gift->amount, EnumText(kind));
    request->Refresh();
    // With a reply at 250 this is 250; without one it is the activity's own time.
    // GetUserMissedGiftingActivities filters by it.
    activity.refreshedTimeStamp = request->replyTimeStamp > 0 ? request->replyTimeStamp : activity.creationTimeStamp;
}

// --- Updating the clan's record

/// Whether something has happened after the game fetched the list of members, which then lacks the change.
static bool IsNewsTo(const QV_Clan& clan, const QV_ClanActivity& activity)
{
    // The same second counts as news, since the change may have come just after the request: for a
    // list from 997, an activity at 997 applies and one at 996 doesn't.
    return clan.MembersRefreshTimestamp <= activity.creationTimeStamp;
}

void QV_ClanActivities::UpdateLatest(const QV_Clan& clan, const QV_ClanActivity& activity)
{
    // Of several activities in the same second, the first one stays. CopyMembersFrom resets the
    // mark once the list has caught up.
    if (!IsNewsTo(clan, activity) || latestActivityTimeStamp >= activity.creationTimeStamp) return;
    latestActivityTimeStamp = activity.creationTimeStamp;
    latestActivityTag = EnumText(activity.activityType);
}

static void ChangeOwner(QV_Clan& clan, const QV_ClanActivityOwnershipTransfer& transfer)
{
    if (!transfer.user) return;
    clan.owner = transfer.user;
    for (const auto& now : {transfer.user, transfer.oldOwner}) {
        const auto member = now ? clan.GetMember(now->userName) : nullptr;
        if (!member) continue;
        member->clanRole = now->clanRole;
        // Compares pointers: true for the new owner's record, so the old owner loses the flag.
        member->bIsClanOwner = now == transfer.user;
    }
}

void QV_ClanActivities::ApplyNews(QV_Clan& clan, QV_ClanActivity& activity)
{
    Manager& backend = *Manager::Instance();
    const bool isNews = IsNewsTo(clan, activity);
    const auto about = activity.data->user;
    const std::string who = about ? about->userName : "";
    // Looked up before anything changes, so for a join it tells whether the list had the user
    // already.
    const auto member = clan.GetMember(who);
    switch (activity.activityType) {
    case CLAN_JOINED:
        if (!member) UpdateLatest(clan, activity);
        // a copy, since AddMember changes the record, which the activity keeps
        if (isNews) clan.AddMember(std::make_shared<QV_User>(*about), activity.data->role);
        // Needed even if AddMember does nothing because the fetched list has the user already.
        if (activity.bIsNew && !activity.IsMine) clan.requests.RemoveRequests(who);
        return;
    case CLAN_LEFT:
    case CLAN_MEMBER_REMOVED:
        // Someone who left at 900 and is in a list from 950 has come back, so the older departure
        // must not remove them.
        if (isNews) clan.RemoveMember(who);
        return;
    case CLAN_MEMBER_PROMOTED:
    case CLAN_MEMBER_DEMOTED:
        if (isNews && member && activity.data->role != ClanRole::none) member->clanRole = activity.data->role;
        break;
    case CLAN_OWNERSHIP_TRANSFER:
        if (isNews) ChangeOwner(clan, *activity.As<QV_ClanActivityOwnershipTransfer>());
        break;
    case CLAN_INFO_UPDATED:
        // Once set, the flag stays true here; records from before login or joining don't set it.
        isInfoOld |= activity.creationTimeStamp >= TimeFromWhichNewsCounts();
        break;
    default:
        break;
    }
    UpdateLatest(clan, activity);
    // Runs before bIsClanOwner is read below, since the changes above may concern the player's own
    // entry.
    backend.player->UpdateClanRole();
    if (activity.activityType != CLAN_OWNERSHIP_TRANSFER || !activity.bIsNew) return;
    if (backend.player->bIsClanOwner)
        backend.clans.GetClanJoinRequests({});
    else
        clan.requests.Empty();
}

// --- The chat

Activity QV_ClanActivities::AddActivity(const QV_ChatMessage& message)
{
    const std::shared_ptr<QV_Clan> clan = Manager::PlayersClan();
    if (!clan || !message.IsValid()) return nullptr;
    // A message that arrives again updates its activity instead of adding a second one.
    Activity activity = GetActivity(message.id);
    const bool isNew = !activity;
    if (isNew) activity = activities.emplace_back(std::make_shared<QV_ClanActivity>());
    const auto line = std::make_shared<QV_ClanActivityMessage>();
    activity->id = message.id;
    activity->activityType = CLAN_USER_MSG;
    activity->user = clan->GetMember(message.fromName);
    if (!activity->user) activity->user = QV_User::Create(message.fromName);
    activity->creationTimeStamp = message.timeStampSec;
    activity->IsMine = activity->IsCreatedByMe();
    activity->bIsNew = isNew && message.bIsNew;
    // A line from the history is judged by the latest backend record instead of its own flag:
    // after a record at 500, a line from 480 is old and one from 520 is new.
    if (isNew && message.bHistory && lastActivityTimeStamp > 0)
        activity->bIsNew = lastActivityTimeStamp < message.timeStampSec;
    line->user = activity->user;
    line->role = activity->user->clanRole;
    line->message = message.message;
    activity->data = line;
    return activity;
}

// --- The list

void QV_ClanActivities::Sort()
{
    // Adding only appends, so the order by time needs this call. Activities of the same second
    // keep the order in which they came.
    std::ranges::stable_sort(activities, {}, [](const Activity& activity) { return activity->creationTimeStamp; });
}

void QV_ClanActivities::Update()
{
    for (const Activity& activity : activities)
        if (auto* request = activity->As<QV_ClanActivityItemRequested>()) request->Update();
}

// Resets everything at once, including the remembered departures and the marks in time.
void QV_ClanActivities::Clear() { *this = {}; }

template <class Condition> QV_ClanActivities::Activities QV_ClanActivities::ActivitiesWhere(Condition condition) const
{
    // The result is a separate list that shares the activities, so callers can erase from the feed
    // while they go through it, as RemoveActivities does.
    Activities found;
    std::ranges::copy_if(activities, std::back_inserter(found), condition);
    return found;
}

Activity QV_ClanActivities::GetActivity(const std::string& id) const
{
    const auto found = std::ranges::find(activities, id, [](const Activity& activity) { return activity->id; });
    return found == activities.end() ? nullptr : *found;
}

Activity QV_ClanActivities::GetItemRequestActivity(const std::string& requestId) const
{
    const auto found = std::ranges::find_if(activities, [&](const Activity& activity) {
        const auto* request = activity->As<QV_ClanActivityItemRequested>();
        // An empty id matches nothing, so gift records without one are looked up by their record's
        // id.
        return request && !requestId.empty() && request->id == requestId;
    });
    return found == activities.end() ? nullptr : *found;
}

QV_ClanActivities::Activities QV_ClanActivities::GetActivities(ActivityType type, const std::string& userName) const
{
    return ActivitiesWhere([&](const Activity& activity) {
        return activity->activityType == type && (userName.empty() || activity->IsActivityUser(userName));
    });
}

QV_ClanActivities::Activities QV_ClanActivities::FindActivities(ActivityType type, int64_t afterTimeStamp) const
{
    return ActivitiesWhere([&](const Activity& activity) {
        return activity->creationTimeStamp > afterTimeStamp && (type == NONE || activity->activityType == type);
    });
}

QV_ClanActivities::Activities QV_ClanActivities::GetUserMissedGiftingActivities(int64_t afterTimeStamp) const
{
    return ActivitiesWhere([&](const Activity& activity) {
        return activity->activityType == GIFT_REQUESTED && activity->IsMine &&
               activity->refreshedTimeStamp > afterTimeStamp;
    });
}

bool QV_ClanActivities::RemoveActivity(const std::string& id)
{
    return std::erase_if(activities, [&](const Activity& activity) { return activity->id == id; }) > 0;
}

void QV_ClanActivities::RemoveActivities(ActivityType type, const std::string& userName)
{
    for (const Activity& activity : GetActivities(type, userName)) std::erase(activities, activity);
}

void QV_ClanActivities::RemoveGiftingActivities(const std::string& userName, int64_t beforeTimeStamp)
{
    std::erase_if(activities, [&](const Activity& activity) {
        // Includes the given second, so a request made in the second of the departure goes too.
        return activity->activityType == GIFT_REQUESTED && activity->IsActivityUser(userName) &&
               activity->creationTimeStamp <= beforeTimeStamp;
    });
}

bool QV_ClanActivities::HasLeftSince(const std::string& userName, int64_t time) const
{
    const auto left = m_leftOn.find(userName);
    return left != m_leftOn.end() && left->second > time;
}

void QV_ClanActivities::ClearUserLeftGiftingActivities()
{
    // The departures stay remembered, so AddActivity can still turn away older requests that
    // arrive later.
    for (const auto& [userName, time] : m_leftOn) RemoveGiftingActivities(userName, time);
}

void QV_ClanActivities::ClearDisabledActivities()
{
    std::erase_if(activities, [](const Activity& activity) { return !activity->IsEnabled; });
}
