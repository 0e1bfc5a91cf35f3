#include "social/season/SeasonStanding.h"

#include "backend/clans/QV_Clan.h"
#include "modes/events/EventManager.h"
#include "online/Question.h"
#include "social/alliance/AllianceManager.h"

#include <algorithm>

/// Stores the alliance's points. If it has any, the player takes part in the season automatically.
static void Note(const std::shared_ptr<EventData>& season, const QV_GameScore& own)
{
    const bool isOver = season->Status() == QV_LeagueStatus::Completed;
    if (own.score > 0.0 && (isOver ? season->bIsSelected : EventManager::Current().SelectEvent(season)))
        season->UpdateProgress(static_cast<double>(own.rank), own.score);
}

/// Returns the alliance for which the player takes part. After the season, that may be one that they have left.
static std::string AllianceOf(const EventData& season)
{
    const auto clan = AllianceManager::MyClan();
    const bool isOver = season.Status() == QV_LeagueStatus::Completed && !season.clanId.empty();
    return isOver ? season.clanId : clan ? clan->id : std::string();
}

/// Sets the entry of the player's alliance in the leaderboard `told`. After the season, newer servers send the entry of
/// the alliance for which the player took part. Older servers send the one of the player's present alliance, so the
/// right one is looked up here.
static void SetOwnAlliance(QV_GameScores& told, const std::string& id, bool isOver)
{
    const auto clan = AllianceManager::MyClan();
    if (isOver && told.you && told.you->clanId == id) return;
    if (!clan || clan->id != id) return told.you.reset();
    const auto listed = std::ranges::find(told.global, id, &QV_GameScore::clanId);
    if (listed != told.global.end()) told.you = *listed;
}

void SeasonStanding::RequestBoard(const EventData& season, const std::string& of, const BoardAnswer& answer)
{
    constexpr int most = 50;
    const QV_LeaderboardConfig* board = season.GetLeaderboardWith_lb_tag(of);
    const std::string clan = AllianceOf(season);
    if (!board || clan.empty()) return answer(nullptr);
    const bool isOver = season.Status() == QV_LeagueStatus::Completed,
               ranksClans = board->IsClanBased() && !board->IsClanUserBased();
    const auto read = [clan, isOver, ranksClans, answer](const QV_GameScores* scores) {
        if (!scores) return answer(nullptr);
        QV_GameScores told = *scores;
        if (ranksClans) SetOwnAlliance(told, clan, isOver);
        answer(&told);
    };
    QV_AsyncMultiplayer::TextMap filter;
    if (!board->extra_param.empty()) filter[board->extra_param] = clan;
    Question::Ask(
        QV_AsyncMultiplayer::OnGetGameScoresSuccessEvent,
        [&](QV_AsyncMultiplayer& backend, Question::Tag tag) { backend.GetGameScores(board->id, most, filter, tag); },
        read, true);
}

void SeasonStanding::RequestStanding(const std::shared_ptr<EventData>& season, const Answer& answer)
{
    if (!season) return;
    RequestBoard(*season, "alliance", [season, answer](const QV_GameScores* board) {
        if (!board || !board->you) return;
        Note(season, *board->you);
        if (answer) answer(*board->you);
    });
}

void SeasonStanding::AskWhetherHelped(const EventData& season, const std::function<void(std::optional<bool>)>& answer)
{
    constexpr const char* members = "ranked";
    if (!season.GetLeaderboardWith_lb_tag(members)) return answer(true);
    RequestBoard(season, members, [answer](const QV_GameScores* board) {
        answer(board ? std::optional(board->you && board->you->score > 0.0) : std::nullopt);
    });
}
