// Reports for developers only: refused scores, rewards that nobody received, and fights that were refused because
// another device had the lock on the player's account. Failed logins and corrected memberships in alliances aren't
// reported: the game tells the player of them or sorts them out itself. Points refused in wars and seasons of alliances
// aren't reported either, nor are locks that failed because of the servers. Reports on locks and boosts leave out
// players' names: the ids are enough to find the case.
#include "backend/QV_League.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_ClanLocks.h"
#include "modes/events/EventData.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/platform/Device.h"
#include "social/season/AllianceSeason.h"

#include <fmt/format.h>

using namespace Reports;

static std::string LockText(const QV_ClanLock& lock)
{
    return fmt::format("TR {} DUR {} CT {} ST {} ET {}", lock.cachedTimeRemaining, lock.duration,
                       lock.cachedCurrentTimeStamp, lock.startTimeStamp, lock.expiryTimeStamp);
}

/// The name and the id of the running season.
static std::string SeasonText()
{
    const auto season = AllianceSeason::activeSeason();
    const bool isRunning = season && season->Status() == QV_LeagueStatus::Started;
    return isRunning ? WithoutSemicolons(season->league->name) + ";" + season->league->id : ";";
}

void DeveloperReports()
{
    AddValue("runningSeason", SeasonText);
    AddValue("device", [] { return Device::IdForLogs(); });
    AddWriter<EventData>("leagueId", [](const EventData& event) { return event.league ? event.league->id : ""; });
    AddWriter<EventData>("clan", [](const EventData& event) { return event.clanId; });
    AddWriter<EventData>("maxDelta", [](const EventData& event) { return std::to_string(event.maxDeltaScore); });
    AddWriter<QV_ClanLock>("times", LockText);
    AddWriter<QV_ClanLock>("key", [](const QV_ClanLock& lock) { return WithoutSemicolons(lock.key); });
    AddRows({
        {"ScoreSubmitMaxDelta", "MAX_DELTA", 26, "0 event:league, 1 event:leagueId, 2 points, 3 event:maxDelta",
         Switch::Developers},
        {"SubmitZero", "SUBMIT_ZERO", 26, "0 event:league, 1 event:leagueId, 2 event:clan, 3 @allianceId",
         Switch::Developers},
        {"RewardDebugQVA", "AS_REWARDS_DEBUG", 26,
         "0 event:league, 1 event:leagueId, 2 event:clan, 3 @allianceId, 4 board, 5 trace", Switch::Developers},
        {"DisqualifiedForRewards", "DISQUALIFIED_REWARDS", 26,
         "0 event:league, 1 event:leagueId, 2 event:clan, 3 @allianceId, 4 memberPlayed?1:0, 5 alliancePlayed?1:0, "
         "6 score, 7 rank",
         Switch::Developers},
        {"MultiplerDebugQVA", "PT_MULTIPLIER_DEBUG", 26,
         "0 @runningSeason, 2 @allianceId, 5 boost, 6 tag, 7 state, 8 what", Switch::Developers},
        {"AccessFailureQVA", "ACCESS_FAILURE", 26, "1 @device, 2 lock:times, 4 lock:key, 5 code, 6 error"},
        {"FirstLaunchEventDebug", "EVENT_RESET_DEBUG", 26, "0 events, 1 expired, 2 time, 6 @level", Switch::Developers},
    });
}
