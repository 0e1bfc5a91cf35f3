// Leaderboards: the leading players, and the player's place.
#include "backend/LeagueSource.h"
#include "backend/QV_GameScores.h"
#include "backend/QV_League.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/client/Operations.h"
#include "backend/client/Request.h"
#include "backend/client/VXLeaderboard.h"
#include "backend/client/VXUser.h"

using Vantorix::Events::Leaderboards;

/// Returns the clan's id if the entry has all attributes of a clan.
static std::string ClanOf(const VXUser& user)
{
    // All three attributes are needed: an entry with a tag and a name but no id counts as a user.
    const bool isClan = std::ranges::all_of(std::array{"tag", "name", "id"},
                                            [&](const char* key) { return user.attribs().contains(key); });
    // An empty result stands for "not a clan", and ScoreOf tests for just that. A clan whose id is
    // an empty text is therefore shown as a user too.
    return isClan ? user.Attribute("id") : "";
}

// Turns one entry into the game's record, whether a player or a clan holds the place. A clan's
// name fills both name fields, and its own id becomes `clanId`; for a player, `clanId` is the clan
// noted in the entry, and `customData` stays empty. The totals are those of the whole board, so
// each record repeats them.
static QV_GameScore ScoreOf(const LBEntry& entry, const VXLeaderboard& board, int64_t now)
{
    const std::shared_ptr<const QV_User> user = QV_User::Create(*entry.user);
    const std::string clan = ClanOf(*entry.user), clanName = clan.empty() ? "" : entry.user->Attribute("name");
    return {.id = board.lb_id,
            .userName = clan.empty() ? user->userName : clanName,
            .name = clan.empty() ? user->name : clanName,
            .country = user->country,
            .clanId = clan.empty() ? entry.clan : clan,
            .customData = clan.empty() ? "" : entry.user->Attribute("customData"),
            .user = user,
            .score = entry.score,
            .rank = entry.rank,
            .delta = entry.pos_delta,
            .totalEntries = board.total_entries,
            .totalScore = board.total_score,
            .timestamp = now,
            .isLate = entry.is_late};
}

// Keeps the order of the board's entries. The caller passes the time, so all scores of one list
// have the same timestamp.
static std::vector<QV_GameScore> ScoresOf(const VXLeaderboard& board, int64_t now)
{
    std::vector<QV_GameScore> scores;
    for (const LBEntry& entry : board.entries) scores.push_back(ScoreOf(entry, board, now));
    return scores;
}

/// Makes the game's record of a board and its scores, with the player's place if there is one.
static QV_GameScores Compose(const VXLeaderboard& board, const LBEntry* own, int64_t now)
{
    QV_GameScores scores{.id = board.lb_id,
                         .global = ScoresOf(board, now),
                         .totalEntries = board.total_entries,
                         .totalScore = board.total_score,
                         .timestamp = now,
                         .isFinal = board.is_final};
    // Without an own entry, or with a rank of 0 or less, `you` keeps its default value, so
    // listeners must not take it for a real place.
    if (own && own->rank > 0) scores.you = ScoreOf(*own, board, now);
    return scores;
}

// Connects the backend's answers with the game's events. Most requests below pass on only their
// tag; it comes back here with the answer and goes to the listeners. Each success handler calls
// OnSuccess before it raises its event, so the request is already settled when a listener starts
// another one.
void QV_AsyncMultiplayer::RegisterScoreHandlers()
{
    m_backend.Add(Leaderboards::OnUserLBRetrieved, this,
                  [](const LBEntry& own, const VXLeaderboard& global, const VXLeaderboard& friends, Tag tag) {
                      QV_GameScores scores = Compose(global, &own, TimeInSeconds());
                      scores.friends = ScoresOf(friends, TimeInSeconds());
                      OnSuccess(tag);
                      OnGetGameScoresSuccessEvent(scores, tag);
                  });
    ListenForFailure(Leaderboards::OnUserLBFailed, OnGetGameScoresFailureEvent);
    m_backend.Add(Leaderboards::OnUserLBNearbyEntriesRetrieved, this,
                  [](const LBEntry& own, const VXLeaderboard& nearby, const VXLeaderboard& top, Tag tag) {
                      // `global`, the totals and `you` are made from the top board here; the
                      // nearby board supplies only `nearBy`.
                      QV_GameScores scores = Compose(top, &own, TimeInSeconds());
                      scores.nearBy = ScoresOf(nearby, TimeInSeconds());
                      OnSuccess(tag);
                      OnGetNearByGameScoresSuccessEvent(scores, tag);
                  });
    ListenForFailure(Leaderboards::OnUserLBNearbyEntriesFailed, OnGetNearByGameScoresFailureEvent);
    m_backend.Add(Leaderboards::OnGlobalLBRetrieved, this, [](const VXLeaderboard& board, Tag tag) {
        OnSuccess(tag);
        // This board comes without the player's own entry, hence nullptr: `you` stays at its
        // default.
        OnGetGlobalGameScoresSuccessEvent(Compose(board, nullptr, TimeInSeconds()), tag);
    });
    ListenForFailure(Leaderboards::OnGlobalLBFailed, OnGetGlobalGameScoresFailureEvent);
    m_backend.Add(Leaderboards::OnUserLBEntryRetrieved, this,
                  [](const LBEntry& own, int64_t entries, double score, Text leaderboard, Tag tag) {
                      // The answer has an entry but no board, so a board with just the id and the
                      // totals is put together for ScoreOf. Unlike in Compose, the rank isn't
                      // checked: an entry with rank 0 reaches the listeners as it is.
                      const VXLeaderboard board{.lb_id = leaderboard, .total_entries = entries, .total_score = score};
                      OnSuccess(tag);
                      OnGetMyGameScoreSuccessEvent(ScoreOf(own, board, TimeInSeconds()), tag);
                  });
    ListenForFailure(Leaderboards::OnUserLBEntryFailed, OnGetMyGameScoreFailureEvent);
    m_backend.Add(Leaderboards::OnClearLBSuccess, this, [](Text leaderboard, ClearLBAction, Tag tag) {
        OnSuccess(tag);
        // The list is held in a variable because `its` points into it until the event has been
        // raised. Listeners get nullptr if the board belongs to none of the leagues.
        const std::vector<League> leagues = LeagueSource::Current().leagues.All();
        const auto its =
            std::ranges::find_if(leagues, [&](const League& one) { return one->GetLeaderboard(leaderboard); });
        OnResetGameScoresSuccessEvent(leaderboard, its == leagues.end() ? nullptr : *its, tag);
    });
    ListenForFailure(Leaderboards::OnClearLBFailed, OnResetGameScoresFailureEvent);
}

void QV_AsyncMultiplayer::GetGameScores(Text leaderboardId, int max, const TextMap& extra_params, Tag tag)
{
    if (!HasPlayer()) return;
    // The gate lives until the end of this statement, so it covers the start of the request, not
    // the wait for the answer. If it is refused, nothing is sent.
    if (const BusyCount::Gate gate = InitialCheck(tag))
        currentPlayerUser->FetchLeaderboards(0, max, leaderboardId, extra_params, tag);
}

// `score` is the name of a request parameter, not a number: with "wins" and `shouldSubmitScore`
// true, the request has wins = "+1". With false it is sent all the same, with "+0".
void QV_AsyncMultiplayer::UpdateProfileScoresVexhold(Text winnerName, Text score, Text leagueID, bool shouldSubmitScore,
                                                     Tag tag)
{
    if (!HasPlayer()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    // The lambda below holds its own pointer to this user, so the user still exists when the
    // answer comes. That matters because std::tie returns references to the pointer and to
    // `profile_scores`, not copies.
    const std::shared_ptr<VXUser> superstar = GetUser(winnerName);
    Request(Vantorix::Events::Scores::update, superstar->Path(), tag)
        .Once(tag)
        .Add("league_id", leagueID)
        .Add(score, shouldSubmitScore ? "+1" : "+0")
        .Execute([superstar](const Json&) { return std::tie(superstar, superstar->profile_scores); });
}

void QV_AsyncMultiplayer::GetGlobalGameScores(Text leaderboardId, int max, const TextMap& extra_params, Tag tag)
{
    // `player` alone is checked, since this request doesn't go through currentPlayerUser as the
    // others do.
    if (!player) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXLeaderboard::FetchGlobalLeaderboards(0, max, leaderboardId, extra_params, tag);
}

void QV_AsyncMultiplayer::GetMyGameScores(Text leaderboardId, const TextMap& extra_params, Tag tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        currentPlayerUser->FetchMyLBEntry(leaderboardId, extra_params, tag);
}

void QV_AsyncMultiplayer::GetNearByGameScores(Text leaderboardId, int top, int higher, int lower,
                                              const TextMap& extra_params, Tag tag)
{
    if (!HasPlayer()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    // Negative counts are taken as 0 here. With higher = 3 and lower = 2 the span is 5, and 6
    // entries are asked for, one more for the player. With top = 20 and no neighbours, the call
    // gets 20, 0, -1, -1; with all three at 0 it gets 10, 5, -1, -1.
    const int span = std::max(higher, 0) + std::max(lower, 0);
    const bool isPlain = top == 0 && span == 0; // true for the default: the best ten, and those around the player
    currentPlayerUser->FetchMyLBNearbyEntries(leaderboardId, isPlain ? 10 : top,
                                              isPlain    ? 5
                                              : span > 0 ? span + 1
                                                         : 0,
                                              span > 0 ? higher : -1, span > 0 ? lower : -1, extra_params, tag);
}

void QV_AsyncMultiplayer::ResetGameScores(Text leaderboardId, std::optional<double> reset_score,
                                          const TextMap& extra_params, Tag tag)
{
    if (!HasPlayer() || leaderboardId.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXLeaderboard::ClearLeaderboards(leaderboardId, reset_score, extra_params, tag);
}
