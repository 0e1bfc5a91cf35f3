// The feed of the player's clan: fetched regularly, and written to.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanActivityItemRequested.h"
#include "backend/client/Operations.h"
#include "backend/client/Reply.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/ClanActivityManager.h"
#include "backend/client/groups/VXClan.h"
#include "services/platform/Device.h"

#include <algorithm>

namespace Events = Vantorix::Events;

// News arrives through a poll that PollClan starts or resumes, and its records reach
// OnClanActivityFeedRetrieved. There they are merged into the clan's activities, data the news
// made stale is requested, and listeners are told. `bActivityPollInProgress` marks that polling
// was begun and `m_newsAsked` that an extra fetch is under way; FetchNextClanActivities needs the
// first set and the second clear. Posts go out through PostClanActivity, and the player's own post
// triggers such a fetch.
static void SetPoll(int interval, int size)
{
    if (VXManager* client = VXManager::instance()) client->clanActivityPollConfig = {interval, size};
}

static void SetUsualPoll()
{
    SetPoll(QV_ServerLayer::ClanActivityPollInterval, QV_ServerLayer::ClanActivityPollMsgLimit);
}

void QV_AsyncMultiplayer::RegisterClanFeedHandlers()
{
    m_backend.Add(Events::Groups::Clan::OnClanActivityFeedRetrieved, this,
                  &QV_AsyncMultiplayer::OnClanActivityFeedRetrieved);
    m_backend.Add(Events::Groups::Clan::OnClanActivityFeedFailed, this, [this](const VXException& exception, Tag tag) {
        // A failed fetch must clear this too, or FetchNextClanActivities would keep returning
        // early.
        m_newsAsked.End();
        OnFaliure(exception, tag);
    });
    m_backend.Add(Events::Groups::Clan::OnClanActivityPosted, this,
                  [this](const std::shared_ptr<VXUser>& user, const std::shared_ptr<VXClan>&, Tag tag) {
                      OnSuccess(tag);
                      if (!IsMatched(*user)) return;
                      FetchNextClanActivities({});
                      if (chatHandler) chatHandler->SendActivityRefresh();
                  });
    m_backend.Add(Events::Groups::Clan::OnClanActivityPostFailed, this,
                  [](const VXException& exception, Tag tag) { OnFaliure(exception, tag); });
}

// --- Fetching activities

bool QV_AsyncMultiplayer::CanPollClan() const { return IsInClan() && IsTimerInitialized(); }

// A setting under 60 seconds, zero and negative ones included, is replaced by a whole day. At time
// 1000000, a setting of 3600 starts the news at 996400, while 30 starts it at 913600.
void QV_AsyncMultiplayer::StartClanActivityPolling(Tag tag)
{
    constexpr int64_t shortest = 60, day = 86400; // seconds
    if (!CanPollClan()) return;
    const int64_t before = QV_ServerLayer::ClanActivityBeforeSeconds;
    PollClan(TimeInSeconds() - (before < shortest ? day : before), tag);
}

void QV_AsyncMultiplayer::ResumeClanActivityPolling(Tag tag) { PollClan(std::nullopt, tag); }

/// Fetches news from this time on, or from where it was paused.
void QV_AsyncMultiplayer::PollClan(std::optional<int64_t> since, Tag tag)
{
    constexpr int firstInterval = 20, firstSize = 15; // used until all existing news have been fetched
    if (!CanPollClan()) return;
    SetUsualPoll();
    // The usual values are written first, so a filled list doesn't keep the 20 and 15 of an
    // earlier poll. With an empty list these replace them until an answer without records arrives.
    if (player->clan->activities.Count() == 0) SetPoll(firstInterval, firstSize);
    bActivityPollInProgress = true;
    if (since)
        ClanActivityManager::StartActivityPoll(player->clan->ToBackend(), *since, tag);
    else
        ClanActivityManager::ResumeActivityPoll(player->clan->ToBackend(), tag);
}

void QV_AsyncMultiplayer::PauseClanActivityPolling()
{
    SetUsualPoll();
    // A fetch still unanswered at the pause must not block later ones. `bActivityPollInProgress`
    // stays set here; StopClanActivityPolling clears it.
    m_newsAsked.End();
    ClanActivityManager::StopActivityPoll();
}

void QV_AsyncMultiplayer::StopClanActivityPolling()
{
    PauseClanActivityPolling();
    bActivityPollInProgress = false;
}

void QV_AsyncMultiplayer::FetchNextClanActivities(Tag tag)
{
    if (!CanPollClan() || m_newsAsked || !bActivityPollInProgress) return;
    ClanActivityManager::FetchNextActivities(m_newsAsked.Begin(tag));
}

/// Feeds begin with the newest. What happened last must have the last word.
static std::vector<VXActivityRecord> InOrder(const std::vector<VXActivityRecord>& records)
{
    // Reversing first matters for equal times, whose order the stable sort keeps. A feed of C at
    // 20, B at 10 and A at 10 becomes A, B, C; sorting alone would give B, A, C.
    std::vector<VXActivityRecord> told(records.rbegin(), records.rend());
    std::ranges::stable_sort(told, {}, &VXActivityRecord::creation_ts);
    return told;
}

void QV_AsyncMultiplayer::OnClanActivityFeedRetrieved(const std::shared_ptr<VXClan>& polled,
                                                      const std::vector<VXActivityRecord>& records, Tag tag)
{
    m_newsAsked.End();
    OnSuccess(tag);
    if (records.empty()) SetUsualPoll();
    // The answer may belong to a clan the player was in before, so the ids are compared. The
    // shared pointer also keeps `list` alive if a listener makes the player leave.
    const Clan clan = IsInClan() && player->IsJoinedToClan(polled->id) ? player->clan : nullptr;
    if (!clan) return; // the player has left the clan since
    IsActivitiesPolledOnce = true;
    QV_ClanActivities& list = clan->activities;
    const int64_t before = list.lastActivityTimeStamp;
    std::vector<Activity> added;
    // Polls can overlap, so records whose id is already listed are skipped. `added` gets just
    // those that AddActivity turned into an activity.
    for (const VXActivityRecord& record : InOrder(records))
        if (!list.GetActivity(record.id))
            if (const Activity activity = list.AddActivity(record)) added.push_back(activity);
    list.ClearUserLeftGiftingActivities();
    list.ClearDisabledActivities();
    list.Sort();
    // Zero means no activity time is known yet. With the current time in its place, the next
    // answer has a `before` to compare with.
    if (list.lastActivityTimeStamp == 0) list.lastActivityTimeStamp = TimeInSeconds();
    RefreshAfter(*clan);
    OnClanActivitiesReceived(list, added, tag);
    if (clan != PlayersClan()) return; // a listener may have made the player leave
    const std::vector<Activity> missed = list.GetUserMissedGiftingActivities(before);
    // Reports gifts missed while the player was away. With a login at 800, a `before` of 500 leads
    // to a report, but 900 doesn't, and neither does 0, which stands for no earlier time.
    if (before != 0 && before < player->loggedInOn && !missed.empty()) OnClanMissedDonationNotification(missed);
    if (!added.empty() && clan == PlayersClan()) m_membership.TellInProfile();
}

/// Fetches what has changed according to the news. If an answer gets lost, it is requested again with the next news.
void QV_AsyncMultiplayer::RefreshAfter(const QV_Clan& clan)
{
    const QV_ClanActivities& list = clan.activities;
    if (list.latestActivityTimeStamp > 0) GetClanMembers(true, list.latestActivityTag);
    // The flag stays set until OnClanDetailsSuccessEvent clears it, which is how a lost answer
    // leads to another request.
    if (list.isInfoOld) GetClanInfo(clan.id, false, EnumText(ActivityType::CLAN_INFO_UPDATED));
    // A gift refreshed at 700 makes an inventory from 650 stale, but not one from 700 or later.
    const auto isNews = [this](const Activity& gift) { return gift->refreshedTimeStamp > userInv->lastTimestamp; };
    if (std::ranges::any_of(list.GetActivities(ActivityType::GIFT_REQUESTED), isNews))
        LoadUserInventory(EnumText(ActivityType::GIFT_REQUESTED));
}

// --- Posting activities

void QV_AsyncMultiplayer::PostClanActivity(ActivityType activityType, Json extraData, Tag tag)
{
    if (!IsInClan() || activityType == ActivityType::NONE || extraData.Count() == 0) return;
    // `extraData` is the method's own copy, so the caller's data doesn't get the tag.
    if (!tag.empty()) extraData.Set("tag", tag.Words());
    if (const BusyCount::Gate gate = InitialCheck(tag))
        player->clan->ToBackend()->PostActivity(currentPlayerUser, EnumText(activityType), {}, extraData, tag);
}

void QV_AsyncMultiplayer::PostClanActivity(ActivityType activityType, Text customData, Tag tag)
{
    if (!customData.empty()) PostClanActivity(activityType, Json(Json::Members{{"customData", customData}}), tag);
}

static Json Person(const QV_Account& user)
{
    return Json::Members{{"attribs", Json::Members{{"username", user.userName},
                                                   {"first_name", user.firstName},
                                                   {"last_name", user.lastName},
                                                   {"country", user.country},
                                                   {"picture_url", user.picUrl}}}};
}

static Json At(int64_t seconds) { return Json::Members{{"timestamp", seconds}}; }

static Json OneItem(const QV_Item& item)
{
    const Json told = Json::Members{{"item", item.id}, {"quantity", item.quantity}};
    return Json::Items{Json::Members{{"item", told}}};
}

void QV_AsyncMultiplayer::PostClanReplyItemRequestActivity(const QV_ClanActivity& activity, const QV_Item& item,
                                                           Text customData, Tag tag)
{
    // Yields null for another kind of activity, and then nothing is posted.
    const auto* request = activity.As<QV_ClanActivityItemRequested>();
    if (!player || !request || !request->item || !request->user || item.quantity < 1) return;
    // The reply repeats the request with its sender and item, so it can be read without looking up
    // the original activity. The item in the response may differ in quantity from the one
    // requested.
    Json told = Json::Members{{"request", Json::Members{{"id", request->id},
                                                        {"expiry_time", At(request->expiryTimeStamp)},
                                                        {"req_time", At(request->requestTimeStamp)},
                                                        {"sender", Person(*request->user)},
                                                        {"extra", OneItem(*request->item)}}},
                              {"response", Json::Members{{"id", Device::NewId()},
                                                         {"reply_time", At(TimeInSeconds())},
                                                         {"respondent", Person(*player)},
                                                         {"extra", OneItem(item)}}}};
    if (!customData.empty()) told.Set("customData", customData);
    // Membership and the tag are handled by PostClanActivity, so they aren't checked or added
    // here.
    PostClanActivity(ActivityType::GIFT_RECEIVED, std::move(told), tag);
}
