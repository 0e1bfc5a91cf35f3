/*
 * Asks the backend for the season's leaderboard of alliances and picks the player's own alliance
 * from the reply. A usable entry first goes to Note, which records rank and score as the season's
 * progress, and then to the caller.
 */
#include "social/war/WarSeason.h"

#include "backend/clans/QV_Clan.h"
#include "modes/events/EventManager.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/Question.h"
#include "social/war/AllianceWarManager.h"

#include <algorithm>

/// Whoever belongs to an alliance with points takes part.
static void Note(const std::shared_ptr<EventData>& season, const QV_GameScore& own)
{
    if (own.score > 0.0 && EventManager::Current().SelectEvent(season))
        season->UpdateProgress(static_cast<double>(own.rank), own.score);
}

void WarSeason::AskStanding(const Answer& answer)
{
    constexpr int most = 50;
    const std::shared_ptr<EventData> season = AllianceWarManager::CurrentSeasonEventData();
    const QV_LeaderboardConfig* board = season ? season->GetLeaderboardWith_lb_tag("alliance") : nullptr;
    if (!board || !QV_AsyncMultiplayer::IsInitialized()) return;
    // Copies the season and the callback, since the reply may come after AskStanding has returned.
    const auto read = [season, answer](const QV_GameScores* scores) {
        const auto clan = AllianceManager::MyClan();
        if (!scores || !clan) return;
        const auto listed = std::ranges::find(scores->global, clan->id, &QV_GameScore::clanId);
        // An alliance that isn't among the entries received is taken from `you` instead. Without
        // either, nothing is noted or answered.
        const std::optional<QV_GameScore> own = listed == scores->global.end() ? scores->you : *listed;
        if (!own) return;
        Note(season, *own);
        // The callback may be empty; the progress is noted all the same.
        if (answer) answer(*own);
    };
    Question::Ask(
        QV_AsyncMultiplayer::OnGetGameScoresSuccessEvent, QV_AsyncMultiplayer::OnGetGameScoresFailureEvent,
        [&](QV_AsyncMultiplayer& backend, const std::string& tag) { backend.GetGameScores(board->id, most, {}, tag); },
        read, true);
}
