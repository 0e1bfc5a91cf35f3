#include "social/alliance/EventPhases.h"

#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "core/helpers/StringIdentifier.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"

#include <algorithm>

using Phase = eAllianceActivityCustomMessageState;

/// Its first half, the third quarter, and the last one. A season's beginning is no news after the first quarter.
static std::optional<Phase> PhaseOf(const EventData& event)
{
    const QV_League& league = *event.league;
    const auto left = static_cast<double>(league.TimeRemaining(GameManager::TimeInSeconds())) /
                      static_cast<double>(std::max<int64_t>(league.endTimeStamp - league.startTimeStamp, 1));
    const bool isSeason = event.mode == eGameMode::ALLIANCE_SEASONS;
    if (isSeason && left > 0.5 && left <= 0.75) return std::nullopt;
    if (left > 0.5) return isSeason ? Phase::SEASON_EVENT_START : Phase::NORMAL_EVENT_START;
    if (left > 0.25) return isSeason ? Phase::SEASON_EVENT_HALF : Phase::NORMAL_EVENT_HALF;
    return isSeason ? Phase::SEASON_EVENT_END_SOON : Phase::NORMAL_EVENT_END_SOON;
}

static bool IsTold(const QV_Clan& clan, Phase phase, const std::string& league)
{
    const std::string tag = AllianceMessage::TagOf(phase, league);
    return std::ranges::any_of(clan.activities.GetActivities(ActivityType::CLAN_CUSTOM_MSG), [&](const auto& activity) {
        const auto* told = activity->template As<QV_ClanActivityCustomMessage>();
        return told && told->tag == tag;
    });
}

static std::vector<std::pair<Phase, EventManager::EventPtr>> Untold(const QV_Clan& clan)
{
    const auto& shown = GameVariables::Instance().m_allianceData;
    std::vector<std::pair<Phase, EventManager::EventPtr>> untold;
    for (const auto& [mode, isShown] : {std::pair(eGameMode::ALLIANCE_SEASONS, shown.ShowSeasonActivities),
                                        {eGameMode::ALLIANCE_EVENT, shown.ShowEventActivities}})
        if (isShown)
            for (const auto& event : EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started))
                if (const auto phase = PhaseOf(*event); phase && !IsTold(clan, *phase, event->league->id))
                    untold.emplace_back(*phase, event);
    return untold;
}

/// With the lock he waits for what comes next: somebody may have told it right before.
void EventPhases::Announce()
{
    const auto clan = AllianceManager::MyClan();
    if (!clan) return m_lock.Release();
    const auto untold = Untold(*clan);
    if (m_lock.IsHeld() || untold.empty()) {
        for (const auto& [phase, event] : untold)
            AllianceMessage::Post(phase, {event->league->name}, event->league->id);
        return m_lock.Release();
    }
    constexpr int64_t seconds = 120;
    if (!m_lock.IsAsked())
        m_lock = HeldClanLock(StringIdentifier::ALLIANCE_EVENT_ACTIVITY_CLAN_LOCK, seconds, [](const auto&) {});
}
