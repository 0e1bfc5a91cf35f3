#include "social/season/SeasonStanding.h"

#include "backend/clans/QV_Clan.h"
#include "modes/events/EventManager.h"
#include "online/Question.h"
#include "social/alliance/AllianceManager.h"

#include <algorithm>

/// Whoever belongs to an alliance with points takes part. What it has reached counts after the end, too.
static void Note(const std::shared_ptr<EventData>& season, const QV_GameScore& own)
{
    const bool isOver = season->Status() == QV_LeagueStatus::Completed;
    if (own.score > 0.0 && (isOver ? season->bIsSelected : EventManager::Current().SelectEvent(season)))
        season->UpdateProgress(static_cast<double>(own.rank), own.score);
}

void SeasonStanding::AskBoard(const EventData& season, const std::string& of, const BoardAnswer& answer)
{
    constexpr int most = 50;
    const QV_LeaderboardConfig* board = season.GetLeaderboardWith_lb_tag(of);
    const auto clan = AllianceManager::MyClan();
    if (!board || !clan) return answer(nullptr);
    const auto read = [clan, answer](const QV_GameScores* scores) {
        if (!scores) return answer(nullptr);
        QV_GameScores told = *scores;
        const auto listed = std::ranges::find(told.global, clan->id, &QV_GameScore::clanId);
        if (listed != told.global.end()) told.you = *listed;
        answer(&told);
    };
    QV_AsyncMultiplayer::TextMap whose;
    if (!board->extra_param.empty()) whose[board->extra_param] = clan->id;
    Question::Ask(
        QV_AsyncMultiplayer::OnGetGameScoresSuccessEvent,
        [&](QV_AsyncMultiplayer& backend, Question::Tag tag) { backend.GetGameScores(board->id, most, whose, tag); },
        read, true);
}

void SeasonStanding::Ask(const std::shared_ptr<EventData>& season, const Answer& answer)
{
    if (!season) return;
    AskBoard(*season, "alliance", [season, answer](const QV_GameScores* board) {
        if (!board || !board->you) return;
        Note(season, *board->you);
        if (answer) answer(*board->you);
    });
}

void SeasonStanding::AskWhetherHelped(const EventData& season, const std::function<void(std::optional<bool>)>& answer)
{
    constexpr const char* members = "ranked";
    if (!season.GetLeaderboardWith_lb_tag(members)) return answer(true);
    AskBoard(season, members, [answer](const QV_GameScores* board) {
        answer(board ? std::optional(board->you && board->you->score > 0.0) : std::nullopt);
    });
}
