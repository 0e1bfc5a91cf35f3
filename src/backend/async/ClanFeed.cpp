/*
 * Keeps the news list of the player's clan up to date and posts new entries to it. Listen connects
 * the answers; PollClan then starts or resumes the regular requests, and each answer is merged in
 * OnClanActivityFeedRetrieved, which tells the listeners and has RefreshAfter fetch what the news
 * has made old. The open question m_newsAsked keeps extra requests from piling up, and the static
 * flag bActivityPollInProgress permits them only once polling has begun. Pausing leaves that flag
 * set, while stopping clears it.
 */
#include "backend/async/ClanFeed.h"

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

using Backend = QV_AsyncMultiplayer;
namespace Events = Vantorix::Events;

// Without a VXManager the values are dropped, not kept for later.
static void SetPoll(int interval, int size)
{
    if (VXManager* client = VXManager::instance()) client->clanActivityPollConfig = {interval, size};
}

// Replaces the values that PollClan sets for an empty list. Needed when a poll begins, when it
// pauses, and when an answer has no records.
static void SetUsualPoll()
{
    SetPoll(QV_ServerLayer::ClanActivityPollInterval, QV_ServerLayer::ClanActivityPollMsgLimit);
}

void ClanFeed::Listen(Connections& listening)
{
    listening.Add(Events::Groups::Clan::OnClanActivityFeedRetrieved, &m_backend,
                  std::bind_front(&ClanFeed::OnClanActivityFeedRetrieved, this));
    listening.Add(Events::Groups::Clan::OnClanActivityFeedFailed, &m_backend,
                  [this](const VXException& exception, Tag tag) {
                      // A failure must end the question, too, or FetchNextClanActivities would
                      // keep returning early.
                      m_newsAsked.End();
                      Backend::OnFaliure(exception, tag);
                  });
    listening.Add(Events::Groups::Clan::OnClanActivityPosted, &m_backend,
                  [this](const std::shared_ptr<VXUser>& user, const std::shared_ptr<VXClan>&, Tag tag) {
                      Backend::OnSuccess(tag);
                      if (!Backend::IsMatched(*user)) return;
                      // The new post isn't put into the list here. It arrives with this fetch,
                      // like the news of other members.
                      FetchNextClanActivities({});
                      if (m_backend.chatHandler) m_backend.chatHandler->SendActivityRefresh();
                  });
    listening.Add(Events::Groups::Clan::OnClanActivityPostFailed, &m_backend,
                  [](const VXException& exception, Tag tag) { Backend::OnFaliure(exception, tag); });
}

// --- Fetching activities

bool ClanFeed::CanPollClan() const { return m_backend.clans.IsInClan() && Backend::IsTimerInitialized(); }

void ClanFeed::StartClanActivityPolling(Tag tag)
{
    // The first request fetches the news of the last `before` seconds. If that setting is less than `shortest`, the
    // request fetches the news of the last day.
    constexpr int64_t shortest = 60, day = 86400;
    // PollClan checks this again, but the time is read before that call and needs the timer.
    if (!CanPollClan()) return;
    const int64_t before = QV_ServerLayer::ClanActivityBeforeSeconds;
    // A setting of 59 asks for the last 86400 seconds, a setting of 60 for just the last 60.
    PollClan(Backend::TimeInSeconds() - (before < shortest ? day : before), tag);
}

void ClanFeed::ResumeClanActivityPolling(Tag tag) { PollClan(std::nullopt, tag); }

/// Begins to fetch the clan's news, from this time on; without a time, from the last news that were fetched.
void ClanFeed::PollClan(std::optional<int64_t> since, Tag tag)
{
    // While the game doesn't have any of the clan's news yet: the seconds between two requests, and the entries in each
    // answer.
    constexpr int firstInterval = 20, firstSize = 15;
    if (!CanPollClan()) return;
    SetUsualPoll();
    // Must follow SetUsualPoll, which would overwrite these values. They hold until an empty
    // answer comes or the poll is paused or begun again.
    if (m_backend.player->clan->activities.Count() == 0) SetPoll(firstInterval, firstSize);
    bActivityPollInProgress = true;
    if (since)
        ClanActivityManager::StartActivityPoll(m_backend.player->clan->ToBackend(), *since, tag);
    else
        ClanActivityManager::ResumeActivityPoll(m_backend.player->clan->ToBackend(), tag);
}

void ClanFeed::PauseClanActivityPolling()
{
    SetUsualPoll();
    // Forgets a request whose answer may not come any more, so that it can't block the fetches
    // after the pause.
    m_newsAsked.End();
    ClanActivityManager::StopActivityPoll();
}

void ClanFeed::StopClanActivityPolling()
{
    PauseClanActivityPolling();
    bActivityPollInProgress = false;
}

void ClanFeed::FetchNextClanActivities(Tag tag)
{
    // A call while another request is open is dropped, not queued. An answer of the regular poll
    // ends the open question as well.
    if (!CanPollClan() || m_newsAsked || !bActivityPollInProgress) return;
    ClanActivityManager::FetchNextActivities(m_newsAsked.Begin(tag));
}

/// Returns the news with the oldest first, so that the latest change is applied last. The server sends the newest
/// first.
static std::vector<VXActivityRecord> InOrder(const std::vector<VXActivityRecord>& records)
{
    // Reversing comes first because the stable sort keeps the order of equal times. C at 20, B at
    // 10 and A at 10 become A, B, C; without the reversal, B would come before A.
    std::vector<VXActivityRecord> told(records.rbegin(), records.rend());
    std::ranges::stable_sort(told, {}, &VXActivityRecord::creation_ts);
    return told;
}

void ClanFeed::OnClanActivityFeedRetrieved(const std::shared_ptr<VXClan>& polled,
                                           const std::vector<VXActivityRecord>& records, Tag tag)
{
    // Done before the early returns, and before listeners run, so that they can already fetch
    // again.
    m_newsAsked.End();
    Backend::OnSuccess(tag);
    if (records.empty()) SetUsualPoll();
    const Clan clan =
        m_backend.clans.IsInClan() && m_backend.player->IsJoinedToClan(polled->id) ? m_backend.player->clan : nullptr;
    if (!clan) return; // ignores the answer if the player has left the clan since the request
    IsActivitiesPolledOnce = true;
    QV_ClanActivities& list = clan->activities;
    // Read before the list changes, since the check for missed gifts below needs the time of the
    // news known before this answer. Zero means that there was none.
    const int64_t before = list.lastActivityTimeStamp;
    std::vector<Activity> added;
    // Answers may overlap, so a record whose id is already in the list is skipped. Records for
    // which AddActivity returns nothing aren't reported as added.
    for (const VXActivityRecord& record : InOrder(records))
        if (!list.GetActivity(record.id))
            if (const Activity activity = list.AddActivity(record)) added.push_back(activity);
    // Cleans up after adding, so that new entries are covered, and sorts before the listeners get
    // the list.
    list.ClearUserLeftGiftingActivities();
    list.ClearDisabledActivities();
    list.Sort();
    if (list.lastActivityTimeStamp == 0) list.lastActivityTimeStamp = Backend::TimeInSeconds();
    RefreshAfter(*clan);
    OnClanActivitiesReceived(list, added, tag);
    if (clan != Backend::PlayersClan()) return; // stops if a listener has made the player leave the clan
    const std::vector<Activity> missed = list.GetUserMissedGiftingActivities(before);
    // Tells of missed gifts only if the last known news is older than this login. With a login at
    // 1500, a `before` of 1000 qualifies, but 1600 doesn't.
    if (before != 0 && before < m_backend.player->loggedInOn && !missed.empty())
        OnClanMissedDonationNotification(missed);
    // Compares the clan again, because listeners to the missed gifts may have changed it, too.
    if (!added.empty() && clan == Backend::PlayersClan()) m_backend.clans.WriteClanToProfile();
}

/// Fetches those parts of the clan that have changed according to the news. If an answer gets lost, they are requested
/// again with the next news.
void ClanFeed::RefreshAfter(const QV_Clan& clan)
{
    const QV_ClanActivities& list = clan.activities;
    // Forced, because GetClanMembers would otherwise skip the request if the last list is less
    // than five seconds old.
    if (list.latestActivityTimeStamp > 0) m_backend.clans.GetClanMembers(true, list.latestActivityTag);
    if (list.isInfoOld) m_backend.clans.GetClanInfo(clan.id, false, EnumText(ActivityType::CLAN_INFO_UPDATED));
    // A gift refreshed at 500 counts as news while the inventory's time is 400. Once that time
    // reaches 500, the gift causes no more loading.
    const auto isNews = [this](const Activity& gift) {
        return gift->refreshedTimeStamp > m_backend.userInv->lastTimestamp;
    };
    if (std::ranges::any_of(list.GetActivities(ActivityType::GIFT_REQUESTED), isNews))
        m_backend.LoadUserInventory(EnumText(ActivityType::GIFT_REQUESTED));
}

// --- Posting activities

void ClanFeed::PostClanActivity(ActivityType activityType, Json extraData, Tag tag)
{
    if (!m_backend.clans.IsInClan() || activityType == ActivityType::NONE || extraData.Count() == 0) return;
    // Puts the tag into the activity itself, so that it is stored with the post. The data were
    // passed by value, so the caller's copy stays unchanged.
    if (!tag.empty()) extraData.Set("tag", tag.Words());
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        m_backend.player->clan->ToBackend()->PostActivity(m_backend.currentPlayerUser, EnumText(activityType), {},
                                                          extraData, tag);
}

void ClanFeed::PostClanActivity(ActivityType activityType, Text customData, Tag tag)
{
    if (!customData.empty()) PostClanActivity(activityType, Json(Json::Members{{"customData", customData}}), tag);
}

static Json UserToJson(const QV_Account& user)
{
    return Json::Members{{"attribs", Json::Members{{"username", user.userName},
                                                   {"first_name", user.firstName},
                                                   {"last_name", user.lastName},
                                                   {"country", user.country},
                                                   {"picture_url", user.picUrl}}}};
}

static Json At(int64_t seconds) { return Json::Members{{"timestamp", seconds}}; }

// Wraps the item in a list of one: three of "x" become [{"item": {"item": "x", "quantity": 3}}].
static Json ItemToJson(const QV_Item& item)
{
    const Json told = Json::Members{{"item", item.id}, {"quantity", item.quantity}};
    return Json::Items{Json::Members{{"item", told}}};
}

void ClanFeed::PostClanReplyItemRequestActivity(const QV_ClanActivity& activity, const QV_Item& item, Text customData,
                                                Tag tag)
{
    const auto* request = activity.As<QV_ClanActivityItemRequested>();
    // The user and the item of the request are dereferenced below, so a request without either
    // can't be answered.
    if (!m_backend.player || !request || !request->item || !request->user || item.quantity < 1) return;
    // Repeats the whole request beside the response, so that a reader of the entry doesn't need
    // the earlier one. The response gets an id of its own.
    Json told = Json::Members{{"request", Json::Members{{"id", request->id},
                                                        {"expiry_time", At(request->expiryTimeStamp)},
                                                        {"req_time", At(request->requestTimeStamp)},
                                                        {"sender", UserToJson(*request->user)},
                                                        {"extra", ItemToJson(*request->item)}}},
                              {"response", Json::Members{{"id", Device::NewId()},
                                                         {"reply_time", At(Backend::TimeInSeconds())},
                                                         {"respondent", UserToJson(*m_backend.player)},
                                                         {"extra", ItemToJson(item)}}}};
    if (!customData.empty()) told.Set("customData", customData);
    PostClanActivity(ActivityType::GIFT_RECEIVED, std::move(told), tag);
}
