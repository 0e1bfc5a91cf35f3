#include "backend/LeagueSource.h"

#include "backend/LeagueStandings.h"
#include "backend/QV_LeagueGroup.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>

namespace {

// separates a board's id from the id of the alliance for which the player has earned the points
constexpr char allianceMark = '@';
// Keys of a league in the save. "told": the account for which the server has confirmed all of the player's scores,
// absent while it hasn't; "least": points below which no scores are sent; "begins", "ends": the league's period;
// "places": what the server has last told about each board. All other keys are ids of boards, which contain a colon.
constexpr const char *toldKey = "told", *leastKey = "least", *beginsKey = "begins", *endsKey = "ends",
                     *placesKey = "places";
constexpr std::string_view besideBoards[] = {toldKey, leastKey, beginsKey, endsKey, placesKey};

}

LeagueSource::LeagueSource()
{
    m_listening.Add(leagues.OnLeagueStatusChangedEvent, this,
                    [this](auto&&...) { // a league begins or ends, so the server may have news about leagues
                        if (!m_asksForNewsAt) m_asksForNewsAt = Time::RealSinceStart() + DelayOfThisPlayer();
                    });
    // A member of the player's alliance has won points, so the league's boards are fetched again.
    m_listening.Add(QV_AsyncMultiplayer::OnRefreshLeagueLeaderboard, this, [this](const auto& league, const auto&) {
        for (const QV_LeaderboardConfig& board : league->leaderboardConfigs) RefreshStandings(league->id, board.id);
    });
}

double LeagueSource::DelayOfThisPlayer()
{
    // longest wait in milliseconds; each player's game waits differently long, so that not all ask the servers at once
    constexpr size_t longest = 10'000;
    return static_cast<double>(std::hash<std::string>()(QV_AsyncMultiplayer::userName) % longest) / 1000.0;
}

LeagueSource& LeagueSource::Current()
{
    static LeagueSource& none = *new LeagueSource;
    auto* source = GameManager::Manager<LeagueSource>();
    return source ? *source : none;
}

// --- Finding leagues

void LeagueSource::Add(const LeagueCalendar::Round& round, int64_t now)
{
    const std::string id = round.Id();
    Period period = round.GetPeriod();
    if (const auto joined = m_joined.find(id); joined != m_joined.end()) {
        // saves of older versions lack the league's period, so it is added here
        if (joined->second.period.ends == 0) joined->second.period = period;
        period = joined->second.period;
    }
    if (!HasLeft(id, period.begins) && !leagues.GetLeague(id)) leagues.AddLeague(round.Make(period, now), now);
}

bool LeagueSource::HasLeft(const std::string& league, int64_t begins) const
{
    const auto left = m_left.find(league);
    return left != m_left.end() && (left->second == 0 || begins < left->second);
}

QV_Leagues::League LeagueSource::AddServedLeague(const VXLeague& league, int64_t now)
{
    // ignores leagues that the player has left, and those that the calendar contains already
    if (HasLeft(league.id) || calendar.Find(league.id)) return nullptr;
    m_cancelled.erase(league.id);
    const QV_Leagues::League taken = leagues.AddLeague(league, now);
    if (taken) m_served.insert(league.id);
    return taken;
}

void LeagueSource::CancelMissingLeagues(const Json& valid, int64_t now)
{
    const auto isOver = [&](const QV_League& league) {
        return league.Status() == QV_LeagueStatus::Completed || !m_served.contains(league.id) ||
               std::ranges::count(valid.AllItems(), Json(league.id)) > 0;
    };
    for (const QV_Leagues::League& league : std::vector(leagues.All())) { // a copy, since listeners may add leagues
        if (isOver(*league)) continue;
        m_cancelled.insert(league->id);
        league->LeagueHashCode.clear(); // if the operator takes it back, the server sends the league again
        league->endTimeStamp = std::min(league->endTimeStamp, now);
        const QV_LeagueStatus before = league->Status();
        if (league->SetStatus(QV_LeagueStatus::Completed)) leagues.OnLeagueStatusChangedEvent(league, before);
    }
}

/// Asks the server for running and coming leagues, and for those that ended less than `longestWait` ago, since the game
/// waits that long for a league's final results.
void LeagueSource::AskForLeagues(int64_t now)
{
    constexpr int64_t fresh = 600; // seconds for which the server's last list of leagues counts as new
    constexpr int most = 20;
    if (!QV_AsyncMultiplayer::IsInitialized() || now - m_askedAt < fresh) return;
    m_askedAt = now;
    QV_AsyncMultiplayer& backend = *QV_AsyncMultiplayer::Instance();
    const bool hasService = LeagueRequests::HasLeagueService();
    if (hasService) {
        backend.leagues.GetRunningLeagues_QV({});
        backend.leagues.GetUpcomingLeagues_QV(most, {});
        backend.leagues.GetCompletedLeagues_QV(most, longestWait, {});
    } else {
        backend.leagues.GetRunningLeagues({});
        backend.leagues.GetFutureLeagues(0, most, {});
    }
    for (const auto& [league, part] : m_joined)
        if (!calendar.Find(league) && !leagues.GetLeague(league))
            hasService ? backend.leagues.GetLeagueInfo_QV(league, league)
                       : backend.leagues.GetLeagueInfo(league, league);
}

void LeagueSource::AskForGroup(const std::string& league, Part& part)
{
    // The pause between two requests for the player's group grows up to this number of seconds.
    constexpr double longest = 3600.0;
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !found->IsGroupingBased() || found->groupInfo) return;
    if (!QV_AsyncMultiplayer::IsInitialized() || !QV_AsyncMultiplayer::IsNetworkAvailable()) return;
    if (Time::RealSinceStart() < part.nextAsking) return;
    part.nextAsking = Time::RealSinceStart() + part.pause;
    part.pause = std::min(2.0 * part.pause, longest);
    QV_AsyncMultiplayer::Instance()->leagues.GetLeagueGroup(*found, league);
}

void LeagueSource::AskForNews()
{
    if (!m_asksForNewsAt || Time::RealSinceStart() < *m_asksForNewsAt) return;
    m_asksForNewsAt.reset();
    if (QV_AsyncMultiplayer::IsInitialized()) QV_AsyncMultiplayer::Instance()->PollNotificationsOnce({});
}

void LeagueSource::CheckForNewLeagues()
{
    if (!QV_AsyncMultiplayer::IsInitialized()) return;
    if (GameManager::TimeInSeconds() - m_askedAt > RemoteSwitches::Get().EventsRefreshIntervalSec) m_askedAt = 0;
}

/// Corrects the status of leagues after the game's clock was put back: the device's clock was ahead, and now a server
/// has told the right time.
void LeagueSource::ReopenLeagues(int64_t now)
{
    for (const QV_Leagues::League& league : std::vector(leagues.All())) { // a copy, since listeners may add leagues
        const QV_LeagueStatus before = league->Status();
        const auto right = now < league->startTimeStamp ? QV_LeagueStatus::UpComing : QV_LeagueStatus::Started;
        if (now < league->endTimeStamp && league->SetStatus(right)) leagues.OnLeagueStatusChangedEvent(league, before);
    }
}

/// Removes leagues that ended long ago, unless the player takes part in them. Without this, screens would show these
/// leagues until the game is started again.
void LeagueSource::DropEnded(int64_t now)
{
    constexpr int64_t shown = int64_t{24} * 3600; // seconds for which screens show an ended league of the calendar
    leagues.Drop([&](const QV_League& league) {
        const bool isServed = m_served.contains(league.id);
        const int64_t over = now - league.endTimeStamp;
        const int64_t lasts = IsCancelled(league.id) ? 0 : isServed ? longestWait : shown;
        return league.Status() == QV_LeagueStatus::Completed && over > lasts && !m_joined.contains(league.id) &&
               (isServed || calendar.Find(league.id));
    });
}

void LeagueSource::Update(int64_t now)
{
    constexpr int64_t longSleep = 600;
    const int64_t slept = now - std::exchange(m_updatedAt, now);
    // the game has started, the device has slept, or its clock was set
    if (std::abs(slept) > longSleep) m_awakeSince = now;
    if (std::abs(slept) > int64_t{60} * RemoteSwitches::Get().MinutesToLeagueCheck) m_askedAt = 0;
    if (slept < -60) ReopenLeagues(now);
    leagues.Update(now);
    AskForNews();
    DropEnded(now);
    AskForLeagues(now);
    for (const LeagueCalendar::Round& round : calendar.RoundsAround(now)) Add(round, now);
    for (auto& [league, part] : m_joined) {
        leagues.existingLeagues.insert(league);
        if (const auto round = calendar.Find(league)) Add(*round, now);
        ReportScores(league);
        AskForGroup(league, part);
    }
}

// --- The player

/// For a league that the player has joined already, this changes how many points are needed.
bool LeagueSource::Join(const std::string& league, double least)
{
    if (const auto joined = m_joined.find(league); joined != m_joined.end()) joined->second.least = least;
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !found->bIsEligible || found->Status() != QV_LeagueStatus::Started) return false;
    m_joined.try_emplace(league, Part{.least = least, .period = {found->startTimeStamp, found->endTimeStamp}});
    leagues.existingLeagues.insert(league);
    found->IsInExisting = true;
    return true;
}

static std::string OwnAlliance()
{
    const auto clan = QV_AsyncMultiplayer::PlayersClan();
    return clan ? clan->id : std::string();
}

std::optional<double> LeagueSource::AddScore(const std::string& league, const std::string& board, double points)
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    const QV_LeaderboardConfig* config = found ? found->GetLeaderboard(board) : nullptr;
    const auto joined = m_joined.find(league);
    if (!config || found->Status() != QV_LeagueStatus::Started || joined == m_joined.end()) return std::nullopt;
    const std::string alliance = config->IsClanUserBased() ? OwnAlliance() : "";
    if (config->IsClanUserBased() && alliance.empty()) return std::nullopt;
    const double score = joined->second.scores[alliance.empty() ? board : board + allianceMark + alliance] += points;
    ReportScores(league);
    return score;
}

// --- Sending the player's scores

const LeagueSource::Part& LeagueSource::ParticipationIn(const std::string& league) const
{
    static const Part& none = *new Part;
    const auto joined = m_joined.find(league);
    return joined == m_joined.end() ? none : joined->second;
}

bool LeagueSource::IsBelowLeastScore(const std::string& league) const
{
    return ParticipationIn(league).IsBelowLeastScore();
}

bool LeagueSource::Part::IsBelowLeastScore() const
{
    return least > 0.0 && std::ranges::none_of(scores, [&](const auto& score) { return score.second >= least; });
}

bool LeagueSource::Part::IsReported() const
{
    return scores.empty() || IsBelowLeastScore() ||
           (telling.account == QV_AsyncMultiplayer::userName && telling.confirmed == scores);
}

/// Returns the player's scores with the server's names for them. Leaves out points that the player has won for earlier
/// alliances.
static QV_AsyncMultiplayer::TextMap Told(const QV_League& league, const std::map<std::string, double>& scores)
{
    QV_AsyncMultiplayer::TextMap told;
    for (const auto& [key, score] : scores) {
        const size_t mark = std::min(key.find(allianceMark), key.size());
        if (mark < key.size() && key.substr(mark + 1) != OwnAlliance()) continue;
        const std::string board = key.substr(0, mark);
        const QV_LeaderboardConfig* config = league.GetLeaderboard(board);
        const bool isNamed = config && config->IsLeagueBased();
        told[isNamed ? config->scoreParam() : board.substr(board.rfind(':') + 1)] = Text::Exact(score);
    }
    return told;
}

/// Sends the player's total scores to the server until it confirms them. As they are totals, it does no harm if they
/// arrive twice, and points that were won without a network count, too.
void LeagueSource::ReportScores(const std::string& league)
{
    constexpr double pause = 5.0; // seconds between two attempts to send the scores
    // null after a start of the game, until the server has sent the league
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !QV_AsyncMultiplayer::IsInitialized() || ParticipationIn(league).IsReported()) return;
    Part& part = m_joined[league];
    Telling& telling = part.telling;
    if (telling.isAwaited || Time::RealSinceStart() - telling.sentAt < pause) return;
    const QV_AsyncMultiplayer::TextMap told = Told(*found, part.scores);
    if (told.empty()) return; // nothing to send: points for another alliance wait until the player is back there
    telling = {.sent = part.scores,
               .account = QV_AsyncMultiplayer::userName,
               .sentAt = Time::RealSinceStart(),
               .isAwaited = true};
    const ReplyTag tag =
        ReplyTag(league).Either(QV_AsyncMultiplayer::OnUpdateProfileScoresSuccessEvent,
                                Bind(this, [this, league](const QV_ProfileScores&) { OnScoresReported(league, true); }),
                                Bind(this, [this, league] { OnScoresReported(league, false); }));
    QV_AsyncMultiplayer::Instance()->UpdateProfileScores(telling.account, told, league, tag);
}

/// Tells the games of the alliance's members that its points have changed. The message names one board, but these games
/// then fetch all boards of the league.
void LeagueSource::NotifyMembers(const std::string& league) const
{
    const auto clan = QV_AsyncMultiplayer::PlayersClan();
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !clan || !clan->IsChatConnected()) return;
    const auto& boards = found->leaderboardConfigs;
    const auto board = std::ranges::find_if(boards, &QV_LeaderboardConfig::IsClanBased);
    if (board != boards.end())
        clan->chatHandler->SendLeaderboardRefresh(league, GameManager::TimeInSeconds(), board->id, league);
}

/// Called when the server has answered the player's scores, or can't be reached. If the player has won points in the
/// meantime, they are sent next.
void LeagueSource::OnScoresReported(const std::string& league, bool isConfirmed)
{
    const auto joined = m_joined.find(league);
    if (joined == m_joined.end()) return;
    Telling& telling = joined->second.telling;
    if (!std::exchange(telling.isAwaited, false) || !isConfirmed) return;
    telling.confirmed = std::exchange(telling.sent, {});
    telling.sentAt = Telling().sentAt;
    NotifyMembers(league);
}

// --- Fetching boards

std::optional<std::string> LeagueSource::GroupOfBoard(const QV_LeaderboardConfig& board, const QV_League& league) const
{
    if (!board.IsUserGroupBased() && !board.IsClanGroupBased()) return std::string();
    if (league.groupInfo) return league.groupInfo->id;
    const auto before = m_groups.find(league.id);
    return before == m_groups.end() ? std::nullopt : std::optional(before->second);
}

LeagueSource::Board& LeagueSource::RequestStandings(const std::string& league, const std::string& board, int64_t fresh)
{
    const int64_t now = GameManager::TimeInSeconds();
    const auto count = [](const char* variable, int usual) {
        const int asked = PluginsManager::GetVariableValue<int>(variable);
        return asked > 0 ? asked : usual;
    };
    Board& known = m_boards[board];
    const QV_Leagues::League found = leagues.GetLeague(league);
    const QV_LeaderboardConfig* config = found ? found->GetLeaderboard(board) : nullptr;
    const std::optional<std::string> group = config ? GroupOfBoard(*config, *found) : std::nullopt;
    const bool isFresh = known.isAwaited || std::abs(now - known.askedAt) < fresh;
    if (!QV_AsyncMultiplayer::IsInitialized() || !group || isFresh) return known;
    QV_AsyncMultiplayer::TextMap among;
    if (!group->empty()) among[config->extra_param] = *group;
    known.askedAt = now;
    known.isAwaited = true;
    known.holdsTotals = ParticipationIn(league).IsReported();
    const int near = count("LB_NEAR_BY_COUNT", 5);
    using Backend = QV_AsyncMultiplayer;
    const auto fail = Bind(this, [this, league, board] { ReceiveStandings(league, board, nullptr); });
    const auto refuse = [this, league, board](int, const std::string& why) {
        // If the refusal is about the board, the server has no such board, and its answer counts as empty. Otherwise,
        // the answer says nothing about places, for example while the server is being serviced.
        static const QV_GameScores none{.totalEntries = 0, .totalScore = 0.0};
        ReceiveStandings(league, board, why.starts_with("E_LB_") ? &none : nullptr);
    };
    const ReplyTag tag =
        ReplyTag(board)
            .Either(Backend::OnGetNearByGameScoresSuccessEvent,
                    Bind(this,
                         [this, league, board](const QV_GameScores& told) { ReceiveStandings(league, board, &told); }),
                    fail)
            .When(Backend::OnGetNearByGameScoresFailureEvent, Bind(this, refuse))
            // an error of the server may raise this event before the request's own failure event
            .When(Backend::OnServerErrorEvent, [fail](int, const auto&) { fail(); });
    Backend::Instance()->GetNearByGameScores(board, std::max(count("LB_TOP_COUNT", 10), known.best), near, near, among,
                                             tag);
    return known;
}

void LeagueSource::ResendLostScores(const std::string& league, const std::string& board, const QV_GameScores& told)
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    const QV_LeaderboardConfig* config = found ? found->GetLeaderboard(board) : nullptr;
    const auto joined = m_joined.find(league);
    // If the server has a lower score than this device, it has lost points, and gets the scores again. On a board of
    // alliances, a lower score is normal, since it may start from 0 again.
    if (!config || config->IsClanBased() || joined == m_joined.end()) return;
    const double there = told.you ? told.you->score : 0.0;
    const auto own = joined->second.scores.find(board);
    if (own != joined->second.scores.end() && there < own->second) joined->second.telling.confirmed.clear();
}

void LeagueSource::ReceiveStandings(const std::string& league, const std::string& board, const QV_GameScores* told)
{
    const auto known = m_boards.find(board);
    if (known == m_boards.end() || !std::exchange(known->second.isAwaited, false)) return;
    if (told) {
        known->second.told = *told;
        known->second.toldAt = known->second.holdsTotals && told->isFinal ? known->second.askedAt : 0;
        if (known->second.holdsTotals) ResendLostScores(league, board, *told);
        if (const auto joined = m_joined.find(league); joined != m_joined.end())
            joined->second.places[board] = {.rank = told->you ? told->you->rank : 0,
                                            .entries = told->totalEntries,
                                            .score = told->you ? told->you->score : 0.0};
    }
    OnBoardEvent(board, told != nullptr);
}

bool LeagueSource::RefreshStandings(const std::string& league, const std::string& board, int best)
{
    m_boards[board].best = best;
    constexpr int64_t fresh = 3; // seconds for which the server's last answer about the board counts as new
    return RequestStandings(league, board, fresh).isAwaited;
}

bool LeagueSource::IsKnown(const std::string& board) const
{
    const auto known = m_boards.find(board);
    return known != m_boards.end() && known->second.told.totalEntries >= 0;
}

bool LeagueSource::MayCloseWithoutServer(const std::string& league, const std::string& ranked) const
{
    const Part& part = ParticipationIn(league);
    const bool hadNoServer = part.places.empty() && part.telling.confirmed.empty() && !m_served.contains(league);
    return IsKnown(ranked) || hadNoServer;
}

bool LeagueSource::IsFinal(const QV_League& league, const std::string& ranked, int64_t now)
{
    // `fresh`: seconds for which the server's last answer about a board counts as new. `answers`: seconds that the game
    // gives the server to answer after the device has slept or was off.
    constexpr int64_t fresh = 10, answers = 60;
    // seconds after a league's end in which the last results arrive and the server settles the league
    constexpr int64_t onItsWay = 20;
    const int64_t over = now - league.endTimeStamp;
    const bool ranksAlliances =
        std::ranges::any_of(league.leaderboardConfigs, [](const auto& board) { return board.IsClanBased(); });
    // true if the server no longer knows the final place of the player's alliance
    const bool isForgotten = ranksAlliances && over > kept;
    const bool isGivenUp =
        isForgotten || (over > longestWait && now > m_awakeSince + answers && MayCloseWithoutServer(league.id, ranked));
    if (!QV_AsyncMultiplayer::HasAccount() || isGivenUp) return true;
    const int64_t allIsTold = league.EndTime() + onItsWay + static_cast<int64_t>(DelayOfThisPlayer());
    if (!QV_AsyncMultiplayer::IsInitialized() || !ParticipationIn(league.id).IsReported() || now <= allIsTold)
        return false;
    return std::ranges::all_of(league.leaderboardConfigs, [&](const QV_LeaderboardConfig& board) {
        return m_boards[board.id].toldAt > allIsTold || RequestStandings(league.id, board.id, fresh).toldAt > allIsTold;
    });
}

// --- Merged boards

std::vector<QV_GameScore> LeagueSource::RivalsOfBoard(const std::string& league, const std::string& board,
                                                      int64_t now) const
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    const auto round = calendar.Find(league);
    return found && round ? round->RivalsOfBoard(board, now - found->startTimeStamp) : std::vector<QV_GameScore>();
}

const QV_GameScores* LeagueSource::FetchScores(const std::string& league, const std::string& board, int64_t now)
{
    constexpr int64_t fresh = 30; // seconds for which the server's last answer about the board counts as new
    const QV_Leagues::League found = leagues.GetLeague(league);
    QV_LeaderboardConfig* config = found ? found->GetLeaderboard(board) : nullptr;
    const bool isRun = calendar.Find(league) || m_served.contains(league);
    if (!config || !isRun || !GroupOfBoard(*config, *found)) return nullptr;
    // a board of alliances shows what the server has sent: no made-up rivals, and no entry for the player
    if (config->IsClanBased()) {
        config->gameScores = RequestStandings(league, board, fresh).told;
        config->totalEntries = config->gameScores->totalEntries;
        return &*config->gameScores;
    }

    std::vector<QV_GameScore> madeUp = RivalsOfBoard(league, board, now);
    std::optional<double> mine;
    if (const Part& part = ParticipationIn(league); !part.IsBelowLeastScore())
        if (const auto score = part.scores.find(board); score != part.scores.end()) mine = score->second;
    const QV_GameScores& told = RequestStandings(league, board, fresh).told;
    QV_GameScores scores{.id = board, .timestamp = now};
    scores.totalScore = std::max(told.totalScore, 0.0) + mine.value_or(0.0) - (told.you ? told.you->score : 0.0);
    for (const QV_GameScore& rival : madeUp) scores.totalScore += rival.score;
    LeagueStandings::Fill(scores, told, std::move(madeUp), mine);
    if (scores.you) config->you = scores.you;
    config->totalEntries = scores.totalEntries;
    config->gameScores = std::move(scores);
    return &*config->gameScores;
}

void LeagueSource::Leave(const std::string& league)
{
    const auto joined = m_joined.find(league);
    if (joined == m_joined.end()) {
        m_left.try_emplace(league, 0);
        return;
    }
    m_left[league] = joined->second.period.ends;
    m_joined.erase(joined);
}

// --- Saves

Json LeagueSource::Part::Pack() const
{
    Json boards = Json::Object();
    for (const auto& [board, score] : scores) boards.Set(board, score);
    if (telling.confirmed == scores && !telling.account.empty()) boards.Set(toldKey, telling.account);
    if (least > 0.0) boards.Set(leastKey, least);
    if (period.ends > 0) {
        boards.Set(beginsKey, period.begins);
        boards.Set(endsKey, period.ends);
    }
    Json seen = Json::Object();
    for (const auto& [board, place] : places) seen.Set(board, Json::Items{place.rank, place.score, place.entries});
    if (seen.Count() > 0) boards.Set(placesKey, std::move(seen));
    return boards;
}

LeagueSource::Part LeagueSource::Part::From(const Json& boards)
{
    Part part{.least = boards[leastKey].Double(), .period = {boards[beginsKey].Int64(), boards[endsKey].Int64()}};
    for (const auto& [board, score] : boards.AllMembers())
        if (std::ranges::find(besideBoards, board) == std::end(besideBoards)) part.scores[board] = score.Double();
    if (const std::string& account = boards[toldKey].Text(); !account.empty())
        part.telling = {.confirmed = part.scores, .account = account};
    for (const auto& [board, place] : boards[placesKey].AllMembers())
        part.places[board] = {.rank = place[0].Int64(), .entries = place[2].Int64(), .score = place[1].Double()};
    return part;
}

Json LeagueSource::Pack() const
{
    Json saved = Json::Object();
    for (const auto& [league, ends] : m_left) saved.Set(league, ends);
    for (const auto& [league, part] : m_joined) saved.Set(league, part.Pack());
    return saved;
}

bool LeagueSource::Load(const Json& saved)
{
    m_joined.clear();
    m_left.clear();
    bool isSound = saved.IsObject();
    for (const auto& [league, boards] : saved.AllMembers()) {
        if (boards.IsInt()) {
            m_left[league] = boards.Int64();
            continue;
        }
        isSound &= boards.IsObject();
        const Part& part = m_joined[league] = Part::From(boards);
        for (const auto& [board, place] : part.places) {
            if (IsKnown(board)) continue;
            QV_GameScores& told = m_boards[board].told;
            told.totalEntries = place.entries;
            if (place.rank > 0) told.you = QV_GameScore{.id = board, .score = place.score, .rank = place.rank};
        }
    }
    return isSound;
}

void LeagueSource::ForgetOldLeagues(int64_t before, const std::set<std::string>& awaited)
{
    const auto isLongOver = [&](const std::string& league, int64_t ends) {
        if (awaited.contains(league)) return false;
        const auto round = calendar.Find(league);
        const QV_Leagues::League known = m_served.contains(league) ? leagues.GetLeague(league) : nullptr;
        if (ends == 0)
            // older saves don't contain the league's end
            ends = round ? round->GetPeriod().ends : known ? known->endTimeStamp : before;
        return ends + kept < before;
    };
    std::erase_if(m_joined, [&](const auto& joined) { return isLongOver(joined.first, joined.second.period.ends); });
    std::erase_if(m_left, [&](const auto& left) { return isLongOver(left.first, left.second); });
}
