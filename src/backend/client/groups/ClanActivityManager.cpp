#include "backend/client/groups/ClanActivityManager.h"

#include "backend/client/VXManager.h"
#include "backend/client/groups/VXClan.h"

#include <algorithm>

static auto& polled = *new std::shared_ptr<VXClan>;
static int64_t lastSeen = 0; // what happened before has been told; 0: from now on
static RoutineHandle poll;

void ClanActivityManager::FetchNextActivities(const ReplyTag& tag)
{
    const VXManager* client = VXManager::instance();
    if (!polled || !client) return;
    const int64_t now = VXManager::TimeInSeconds;
    if (lastSeen == 0) lastSeen = now;
    // What a lost answer would have told comes with the next one.
    polled->FetchActivities(lastSeen, 0, client->clanActivityPollConfig.pollSize, tag, [clan = polled, now] {
        if (clan == polled) lastSeen = std::max(lastSeen, now);
    });
}

static Routine Poll(std::string tag)
{
    for (;;) {
        ClanActivityManager::FetchNextActivities(tag);
        co_await Seconds(static_cast<float>(VXManager::instance()->clanActivityPollConfig.pollInterval));
    }
}

void ClanActivityManager::StartActivityPoll(const std::shared_ptr<VXClan>& clan, int64_t since, const ReplyTag& tag)
{
    lastSeen = since;
    ResumeActivityPoll(clan, tag);
}

void ClanActivityManager::ResumeActivityPoll(const std::shared_ptr<VXClan>& clan, const ReplyTag& tag)
{
    StopActivityPoll();
    polled = clan;
    if (VXManager* client = VXManager::instance()) poll = client->StartRoutine(Poll(tag));
}

void ClanActivityManager::StopActivityPoll() { poll.Stop(); }
