#include "backend/client/groups/ClanActivityManager.h"

#include "backend/client/VXManager.h"
#include "backend/client/groups/VXClan.h"
#include "game/GameManager.h"

#include <algorithm>
#include <set>

static auto& polled = *new std::shared_ptr<VXClan>;
// time of the last known activity; the next request fetches activities from this time on. 0: nothing was fetched yet.
static int64_t lastSeen = 0;
// ids of all activities that were received since the regular requests began
static auto& told = *new std::set<std::string>;
static RoutineHandle poll;

void ClanActivityManager::FetchNextActivities(const ReplyTag& tag)
{
    const VXManager* client = VXManager::instance();
    if (!polled || !client) return;
    if (lastSeen == 0) lastSeen = GameManager::TimeInSeconds();
    // if this time is in the future, it becomes the current time; otherwise, news would be missed
    lastSeen = PastMoment(lastSeen);
    // Removes activities that are known already. Each request begins at the time of the last known activity, so that
    // nothing is missing if an answer gets lost. That time comes from the server, since the game's clock may be ahead.
    const auto take = [clan = polled](std::vector<VXActivityRecord>& records) {
        if (clan != polled) return;
        std::erase_if(records, [](const auto& record) { return !told.insert(record.id).second; });
        for (const auto& record : records) lastSeen = std::max<int64_t>(lastSeen, record.creation_ts);
    };
    polled->FetchActivities(lastSeen, 0, client->clanActivityPollConfig.pollSize, tag, take);
}

static Routine Poll(ReplyTag tag)
{
    for (;;) {
        ClanActivityManager::FetchNextActivities(tag);
        co_await Seconds(static_cast<float>(VXManager::instance()->clanActivityPollConfig.pollInterval));
    }
}

void ClanActivityManager::StartActivityPoll(const std::shared_ptr<VXClan>& clan, int64_t since, const ReplyTag& tag)
{
    lastSeen = since;
    told.clear();
    ResumeActivityPoll(clan, tag);
}

void ClanActivityManager::ResumeActivityPoll(const std::shared_ptr<VXClan>& clan, const ReplyTag& tag)
{
    StopActivityPoll();
    polled = clan;
    if (VXManager* client = VXManager::instance()) poll = client->StartRoutine(Poll(tag));
}

void ClanActivityManager::StopActivityPoll() { poll.Stop(); }
