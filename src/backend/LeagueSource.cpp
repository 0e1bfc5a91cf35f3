#include "backend/LeagueSource.h"

#include "backend/QV_LeagueGroup.h"
#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/JsonSchema.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace {

constexpr int64_t hour = 3600;
constexpr char numberMark = '_';   // between a league's name in the calendar and its number
constexpr char allianceMark = '@'; // between a board of members and the alliance to which he has brought that
constexpr size_t mostEntries = 500;
// In the save, beside the boards, which have a colon: which account's totals the server has, what boards take, and when
// the league began and ends.
constexpr const char *toldKey = "told", *leastKey = "least", *beginsKey = "begins", *endsKey = "ends";
constexpr std::string_view besideBoards[] = {toldKey, leastKey, beginsKey, endsKey};

/// Between 0 and 1, always the same one for a rival of a league.
double Talent(const std::string& league, int rival)
{
    std::seed_seq seed(league.begin(), league.end());
    std::mt19937 dice(seed);
    dice.discard(static_cast<unsigned long long>(rival));
    return static_cast<double>(dice()) / static_cast<double>(std::mt19937::max());
}

/// In whole points. The best get near what the calendar says; some only begin late.
double RivalScore(const std::string& league, int rival, double best, double timeGone)
{
    const double talent = Talent(league, rival);
    const double late = 0.4 * Talent(league, rival + LeagueSource::rivals);
    const double part = std::clamp((timeGone - late) / (1.0 - late), 0.0, 1.0);
    return std::floor(best * talent * talent * part);
}

}

LeagueSource::LeagueSource()
{
    m_listening.Add(leagues.OnLeagueStatusChangedEvent, this, [](auto&&...) { // the server may have something to say
        if (QV_AsyncMultiplayer::IsInitialized()) QV_AsyncMultiplayer::Instance()->PollNotificationsOnce({});
    });
    // Members of his alliance have moved on a board.
    m_listening.Add(QV_AsyncMultiplayer::OnRefreshLeagueLeaderboard, this, [this](const auto& league, const auto&) {
        for (const QV_LeaderboardConfig& board : league->leaderboardConfigs) Refresh(league->id, board.id);
    });
}

LeagueSource& LeagueSource::Current()
{
    static LeagueSource& none = *new LeagueSource;
    auto* source = GameManager::Manager<LeagueSource>();
    return source ? *source : none;
}

// --- The calendar

std::optional<LeagueSource::Entry> LeagueSource::ReadEntry(const Json& json)
{
    Entry entry{.id = json["id"].Text(),
                .first = json["first"].Int64(),
                .every = json["everyHours"].Int() * hour,
                .lasts = json["lastsHours"].Int() * hour,
                .rivalScore = json["rivalScore"].Double(),
                .league = json};
    const bool isSound = !entry.id.empty() && entry.first > 0 && entry.lasts > 0 && entry.every >= entry.lasts;
    return isSound ? std::optional(std::move(entry)) : std::nullopt;
}

void LeagueSource::LoadCalendar()
{
    const std::string file = "Event System/LeagueCalendar.txt";
    const auto isRead = [&](const std::string& text) {
        const Result<Json> calendar = Json::Parse(text);
        if (calendar)
            SetCalendar(*calendar);
        else
            GameLog::Warn(file + " can't be read: " + calendar.Error());
        return static_cast<bool>(calendar);
    };
    if (!isRead(PluginsManager::GetFileData(file))) JsonSchema::AnyLocalCopy(file, isRead);
}

void LeagueSource::SetCalendar(const Json& calendar)
{
    m_calendar.clear();
    for (const Json& json : calendar.AllItems()) {
        std::optional<Entry> entry = ReadEntry(json);
        if (!entry)
            GameLog::Error("The calendar has a league that makes no sense: " + json["id"].Text());
        else if (m_calendar.size() < mostEntries)
            m_calendar.push_back(std::move(*entry));
    }
}

int64_t LeagueSource::Entry::NumberAt(int64_t now) const { return now < first ? -1 : (now - first) / every; }

LeagueSource::Period LeagueSource::Entry::PeriodOf(int64_t number) const
{
    return {first + number * every, first + number * every + lasts};
}

VXLeague LeagueSource::Entry::Make(int64_t number, const Period& period, int64_t now) const
{
    VXLeague made{.id = id + numberMark + std::to_string(number),
                  .name = league["name"].Text(),
                  .description = league["description"].Text(),
                  .startTimeStamp = period.begins,
                  .endTimeStamp = period.ends,
                  .configs = league["configs"]};
    made.remaining = now < made.startTimeStamp ? VXLeague::notBegun
                     : now < made.endTimeStamp ? static_cast<double>(made.endTimeStamp - now)
                                               : VXLeague::over;
    Json boards = Json::List();
    for (Json board : league["configs"]["leaderboards"].AllItems()) {
        board.Set("lb_id", made.id + ":" + board["lb_id"].Text());
        board.Set("total_entries", rivals + 1);
        board.Set("user_rank", Json::Object()); // everybody may take part
        boards.Add(std::move(board));
    }
    made.configs.Set("leaderboards", std::move(boards));
    return made;
}

const LeagueSource::Entry* LeagueSource::Find(const std::string& league, int64_t& number) const
{
    const size_t mark = league.rfind(numberMark);
    if (mark == std::string::npos) return nullptr;
    const std::optional<int64_t> found = Text::ToInt64(std::string_view(league).substr(mark + 1));
    const auto entry = std::ranges::find(m_calendar, league.substr(0, mark), &Entry::id);
    if (!found || *found < 0 || entry == m_calendar.end()) return nullptr;
    number = *found;
    return &*entry;
}

void LeagueSource::Add(const Entry& entry, int64_t number, int64_t now)
{
    const std::string name = entry.id + numberMark + std::to_string(number);
    Period period = entry.PeriodOf(number);
    if (m_joined.contains(name)) period = m_periods.try_emplace(name, period).first->second;
    if (number >= 0 && !HasLeft(name, period.begins) && !leagues.GetLeague(name))
        leagues.AddLeague(entry.Make(number, period, now), now);
}

bool LeagueSource::HasLeft(const std::string& league, int64_t begins) const
{
    const auto period = m_periods.find(league);
    return m_left.contains(league) && (period == m_periods.end() || begins < period->second.ends);
}

QV_Leagues::League LeagueSource::Take(const VXLeague& league, int64_t now)
{
    int64_t number = 0;
    if (HasLeft(league.id) || Find(league.id, number)) return nullptr; // those of the calendar are known
    const QV_Leagues::League taken = leagues.AddLeague(league, now);
    if (taken) m_served.insert(league.id);
    return taken;
}

void LeagueSource::AskForLeagues(int64_t now)
{
    constexpr int64_t fresh = 600; // seconds
    constexpr int most = 20;
    if (!QV_AsyncMultiplayer::IsInitialized() || now - m_askedAt < fresh) return;
    m_askedAt = now;
    QV_AsyncMultiplayer& backend = *QV_AsyncMultiplayer::Instance();
    const bool hasService = QV_AsyncMultiplayer::HasLeagueService();
    if (hasService) {
        backend.GetRunningLeagues_QV({});
        backend.GetUpcomingLeagues_QV(most, {});
        backend.GetCompletedLeagues_QV(most, longestWait, {});
    } else {
        backend.GetRunningLeagues({});
        backend.GetFutureLeagues(0, most, {});
    }
    int64_t number = 0;
    for (const auto& [league, scores] : m_joined)
        if (!Find(league, number) && !leagues.GetLeague(league))
            hasService ? backend.GetLeagueInfo_QV(league, league) : backend.GetLeagueInfo(league, league);
}

void LeagueSource::AskForGroup(const std::string& league)
{
    constexpr double longest = 3600.0; // seconds
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !found->IsGroupingBased() || found->groupInfo) return;
    if (!QV_AsyncMultiplayer::IsInitialized() || !QV_AsyncMultiplayer::IsNetworkAvailable()) return;
    Patience& asked = m_groupsAsked[league];
    if (Time::RealSinceStart() < asked.next) return;
    asked.next = Time::RealSinceStart() + asked.pause;
    asked.pause = std::min(2.0 * asked.pause, longest);
    QV_AsyncMultiplayer::Instance()->GetLeagueGroup(*found, league);
}

void LeagueSource::CheckForNewLeagues()
{
    if (!QV_AsyncMultiplayer::IsInitialized()) return;
    if (GameManager::TimeInSeconds() - m_askedAt > RemoteSwitches::Get().EventsRefreshIntervalSec) m_askedAt = 0;
}

/// The device's clock was ahead until a server told the time.
void LeagueSource::TurnBack(int64_t now)
{
    for (const QV_Leagues::League& league : std::vector(leagues.All())) { // whoever hears of a change may add some
        const QV_LeagueStatus before = league->Status();
        const auto right = now < league->startTimeStamp ? QV_LeagueStatus::UpComing : QV_LeagueStatus::Started;
        if (now < league->endTimeStamp && league->SetStatus(right)) leagues.OnLeagueStatusChangedEvent(league, before);
    }
}

void LeagueSource::Update(int64_t now)
{
    constexpr int64_t longSleep = 600;
    const int64_t slept = now - std::exchange(m_updatedAt, now);
    if (std::abs(slept) > longSleep) m_awakeSince = now; // also where the game begins, or a clock is set
    if (std::abs(slept) > int64_t{60} * RemoteSwitches::Get().MinutesToLeagueCheck) m_askedAt = 0;
    if (slept < -60) TurnBack(now);
    leagues.Update(now);
    AskForLeagues(now);
    for (const Entry& entry : m_calendar) {
        const int64_t current = entry.NumberAt(now);
        if (current >= 0 && now < entry.first + current * entry.every + entry.lasts) Add(entry, current, now);
        Add(entry, current + 1, now);
    }
    for (const auto& [league, scores] : m_joined) {
        leagues.existingLeagues.insert(league);
        int64_t number = 0;
        if (const Entry* entry = Find(league, number)) Add(*entry, number, now);
        TellScores(league);
        AskForGroup(league);
    }
}

// --- The player

bool LeagueSource::Join(const std::string& league, double least)
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !found->bIsEligible || found->Status() != QV_LeagueStatus::Started) return false;
    const bool isNew = m_joined.try_emplace(league).second;
    if (isNew) m_periods[league] = {found->startTimeStamp, found->endTimeStamp};
    if (isNew && least > 0.0) m_least[league] = least;
    if (isNew) m_groupsAsked.erase(league);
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
    const double score = joined->second[alliance.empty() ? board : board + allianceMark + alliance] += points;
    TellScores(league);
    return score;
}

// --- What the server is told of him

bool LeagueSource::IsHeldBack(const std::string& league) const
{
    const auto least = m_least.find(league);
    const auto joined = m_joined.find(league);
    return least != m_least.end() && joined != m_joined.end() &&
           std::ranges::none_of(joined->second, [&](const auto& score) { return score.second >= least->second; });
}

bool LeagueSource::IsTold(const std::string& league) const
{
    const auto joined = m_joined.find(league);
    const auto telling = m_telling.find(league);
    return joined == m_joined.end() || joined->second.empty() || IsHeldBack(league) ||
           (telling != m_telling.end() && telling->second.account == QV_AsyncMultiplayer::userName &&
            telling->second.confirmed == joined->second);
}

/// By the names that the server has for them. What he has brought to another alliance is no business of his own.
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

/// Whole scores, not what is new: they may come twice, and what was won without a network counts, too. Again and again
/// until the server says that it has them.
void LeagueSource::TellScores(const std::string& league)
{
    constexpr double pause = 5.0; // seconds
    // After a start, the server tells of it first.
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !QV_AsyncMultiplayer::IsInitialized() || IsTold(league)) return;
    Telling& telling = m_telling[league];
    if (telling.isAwaited || Time::RealSinceStart() - telling.sentAt < pause) return;
    const QV_AsyncMultiplayer::TextMap told = Told(*found, m_joined[league]);
    if (told.empty()) return; // until he is back there
    telling = {.sent = m_joined[league],
               .account = QV_AsyncMultiplayer::userName,
               .sentAt = Time::RealSinceStart(),
               .isAwaited = true};
    const ReplyTag tag =
        ReplyTag(league).Either(QV_AsyncMultiplayer::OnUpdateProfileScoresSuccessEvent,
                                Bind(this, [this, league](const QV_ProfileScores&) { EndTelling(league, true); }),
                                Bind(this, [this, league] { EndTelling(league, false); }));
    QV_AsyncMultiplayer::Instance()->UpdateProfileScores(telling.account, told, league, tag);
}

/// One board is enough: they ask for all.
void LeagueSource::TellMembers(const std::string& league) const
{
    const auto clan = QV_AsyncMultiplayer::PlayersClan();
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !clan || !clan->IsChatConnected()) return;
    const auto& boards = found->leaderboardConfigs;
    const auto board = std::ranges::find_if(boards, &QV_LeaderboardConfig::IsClanBased);
    if (board != boards.end())
        clan->chatHandler->SendLeaderboardRefresh(league, GameManager::TimeInSeconds(), board->id, league);
}

/// What he has won meanwhile follows at once.
void LeagueSource::EndTelling(const std::string& league, bool isConfirmed)
{
    const auto telling = m_telling.find(league);
    if (telling == m_telling.end() || !std::exchange(telling->second.isAwaited, false) || !isConfirmed) return;
    telling->second.confirmed = std::exchange(telling->second.sent, {});
    telling->second.sentAt = Telling().sentAt;
    TellMembers(league);
}

// --- What the server tells of others

std::optional<std::string> LeagueSource::GroupOn(const QV_LeaderboardConfig& board, const QV_League& league) const
{
    if (!board.IsUserGroupBased() && !board.IsClanGroupBased()) return std::string();
    if (league.groupInfo) return league.groupInfo->id;
    const auto before = m_groups.find(league.id);
    return before == m_groups.end() ? std::nullopt : std::optional(before->second);
}

LeagueSource::Board& LeagueSource::Ask(const std::string& league, const std::string& board, int64_t fresh)
{
    const int64_t now = GameManager::TimeInSeconds();
    const auto count = [](const char* variable, int usual) {
        const int asked = PluginsManager::GetVariableValue<int>(variable);
        return asked > 0 ? asked : usual;
    };
    Board& known = m_boards[board];
    const QV_Leagues::League found = leagues.GetLeague(league);
    const QV_LeaderboardConfig* config = found ? found->GetLeaderboard(board) : nullptr;
    const std::optional<std::string> group = config ? GroupOn(*config, *found) : std::nullopt;
    const bool isFresh = known.isAwaited || std::abs(now - known.askedAt) < fresh;
    if (!QV_AsyncMultiplayer::IsInitialized() || !group || isFresh) return known;
    QV_AsyncMultiplayer::TextMap among;
    if (!group->empty()) among[config->extra_param] = *group;
    known.askedAt = now;
    known.isAwaited = true;
    known.holdsTotals = IsTold(league);
    const int near = count("LB_NEAR_BY_COUNT", 5);
    using Backend = QV_AsyncMultiplayer;
    const auto fail = Bind(this, [this, board] { EndAsking(board, nullptr); });
    const auto refuse = [this, board] {
        static const QV_GameScores none{.totalEntries = 0, .totalScore = 0.0};
        EndAsking(board, &none); // it has no such board
    };
    const ReplyTag tag =
        ReplyTag(board)
            .Either(Backend::OnGetNearByGameScoresSuccessEvent,
                    Bind(this, [this, board](const QV_GameScores& told) { EndAsking(board, &told); }), fail)
            .When(Backend::OnGetNearByGameScoresFailureEvent, Bind(this, [refuse](int, const auto&) { refuse(); }))
            .When(Backend::OnServerErrorEvent, [fail](int, const auto&) { fail(); }); // may come before a failure
    Backend::Instance()->GetNearByGameScores(board, std::max(count("LB_TOP_COUNT", 10), known.best), near, near, among,
                                             tag);
    return known;
}

void LeagueSource::EndAsking(const std::string& board, const QV_GameScores* told)
{
    const auto known = m_boards.find(board);
    if (known == m_boards.end() || !std::exchange(known->second.isAwaited, false)) return;
    if (told) {
        known->second.told = *told;
        known->second.toldAt = known->second.holdsTotals ? known->second.askedAt : 0;
    }
    OnBoardEvent(board, told != nullptr);
}

bool LeagueSource::Refresh(const std::string& league, const std::string& board, int best)
{
    m_boards[board].best = best;
    constexpr int64_t fresh = 3; // seconds
    return Ask(league, board, fresh).isAwaited;
}

bool LeagueSource::IsFinal(const QV_League& league, int64_t now)
{
    constexpr int64_t fresh = 10, answers = 60; // seconds; whoever comes back late still hears of it
    constexpr int64_t onItsWay = 20;            // what others have won at the last moment, and the server's settling
    const int64_t over = now - league.endTimeStamp;
    const bool ranksAlliances =
        std::ranges::any_of(league.leaderboardConfigs, [](const auto& board) { return board.IsClanBased(); });
    const bool isForgotten = ranksAlliances && over > kept; // he may belong to another one by now
    const bool isGivenUp = isForgotten || (over > longestWait && now > m_awakeSince + answers);
    if (!QV_AsyncMultiplayer::HasAccount() || isGivenUp) return true;
    const int64_t allIsTold = league.EndTime() + onItsWay;
    if (!QV_AsyncMultiplayer::IsInitialized() || !IsTold(league.id) || now <= allIsTold) return false;
    return std::ranges::all_of(league.leaderboardConfigs, [&](const QV_LeaderboardConfig& board) {
        return m_boards[board.id].toldAt > allIsTold || Ask(league.id, board.id, fresh).toldAt > allIsTold;
    });
}

// --- A board of all: the server's players, the made-up ones, and himself

namespace {

/// All whose places are known. What lies between the best and those around him isn't.
class Standings
{
public:
    Standings(const QV_GameScores& told, std::vector<QV_GameScore> rivals, std::optional<double> score)
        : m_rivals(std::move(rivals)), m_others(std::max<int64_t>(told.totalEntries, 0) - (told.you ? 1 : 0))
    {
        std::ranges::stable_sort(m_rivals, std::greater(), &QV_GameScore::score);
        const int64_t place = score ? PlaceOf(*score, told) : 0;
        for (const auto* list : {&told.global, &told.nearBy})
            for (const QV_GameScore& each : *list)
                if (!QV_AsyncMultiplayer::IsMatched(each.userName)) Add(each, told, place);
        for (size_t i = 0; i < m_rivals.size(); ++i) AddRival(i, told, score, place);
        if (score) m_rows[place + RivalsAhead(*score)] = {.score = *score, .delta = 0};
        m_total = m_others + std::ssize(m_rivals) + (score ? 1 : 0);
    }

    /// The places of the best that follow each other, and whoever is known further down.
    void Fill(QV_GameScores& scores)
    {
        for (auto& [rank, row] : m_rows) {
            row.id = scores.id;
            row.rank = rank;
            row.timestamp = scores.timestamp;
            row.totalEntries = m_total;
            if (row.DidPlayed()) scores.you = row;
            const bool isNext = rank == std::ssize(scores.global) + 1;
            (isNext ? scores.global : scores.nearBy).push_back(std::move(row));
        }
        scores.totalEntries = m_total;
    }

private:
    /// Without himself among them.
    static int64_t RankAmongOthers(const QV_GameScore& each, const QV_GameScores& told)
    {
        return each.rank - (told.you && each.rank > told.you->rank ? 1 : 0);
    }
    /// Where the server has his total, as it says. With another one he is before the first who has less.
    int64_t PlaceOf(double score, const QV_GameScores& told) const
    {
        if (told.you && told.you->score == score) return told.you->rank;
        int64_t place = m_others + 1;
        for (const auto* list : {&told.global, &told.nearBy})
            for (const QV_GameScore& each : *list)
                if (each.score < score && !QV_AsyncMultiplayer::IsMatched(each.userName))
                    place = std::min(place, RankAmongOthers(each, told));
        return place;
    }
    int64_t RivalsAhead(double score) const
    {
        return std::ranges::count_if(m_rivals, [&](const QV_GameScore& rival) { return rival.score >= score; });
    }
    void Add(QV_GameScore each, const QV_GameScores& told, int64_t place)
    {
        const int64_t rank = RankAmongOthers(each, told);
        each.delta.reset(); // only the player has one here
        m_rows[rank + (place > 0 && rank >= place ? 1 : 0) + RivalsAhead(each.score)] = std::move(each);
    }
    /// He is left out where nobody knows how many are before him.
    void AddRival(size_t rival, const QV_GameScores& told, std::optional<double> score, int64_t place)
    {
        int64_t ahead = 0, behind = m_others + 1;
        for (const auto* list : {&told.global, &told.nearBy})
            for (const QV_GameScore& each : *list) {
                if (QV_AsyncMultiplayer::IsMatched(each.userName)) continue;
                const int64_t rank = RankAmongOthers(each, told);
                if (each.score > m_rivals[rival].score)
                    ahead = std::max(ahead, rank);
                else
                    behind = std::min(behind, rank);
            }
        if (behind != ahead + 1) return;
        const bool isBehindHim = score && *score > m_rivals[rival].score;
        m_rows[ahead + static_cast<int64_t>(rival) + 1 + (isBehindHim ? 1 : 0)] = m_rivals[rival];
    }

    std::vector<QV_GameScore> m_rivals;
    int64_t m_others, m_total = 0;
    std::map<int64_t, QV_GameScore> m_rows; // by their places
};

}

std::vector<QV_GameScore> LeagueSource::RivalsOn(const std::string& league, const std::string& board, int64_t now) const
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    int64_t number = 0;
    const Entry* entry = found ? Find(league, number) : nullptr;
    std::vector<QV_GameScore> madeUp;
    for (int rival = 0; entry && rival < rivals; ++rival) {
        const double timeGone = static_cast<double>(now - found->startTimeStamp) / static_cast<double>(entry->lasts);
        const std::string userName = Text::Format(UserNames::botName, rival);
        madeUp.push_back({.userName = userName,
                          .name = UserNames::NameOfBot(userName),
                          .score = RivalScore(board, rival, entry->rivalScore, timeGone)});
    }
    return madeUp;
}

const QV_GameScores* LeagueSource::FetchScores(const std::string& league, const std::string& board, int64_t now)
{
    constexpr int64_t fresh = 30; // seconds
    const QV_Leagues::League found = leagues.GetLeague(league);
    QV_LeaderboardConfig* config = found ? found->GetLeaderboard(board) : nullptr;
    int64_t number = 0;
    const Entry* entry = Find(league, number);
    if (!config || (!entry && !m_served.contains(league)) || !GroupOn(*config, *found)) return nullptr;
    if (config->IsClanBased()) { // he is no alliance: they stand as the server has them
        config->gameScores = Ask(league, board, fresh).told;
        config->totalEntries = config->gameScores->totalEntries;
        return &*config->gameScores;
    }

    std::vector<QV_GameScore> madeUp = RivalsOn(league, board, now);
    std::optional<double> mine;
    if (const auto joined = m_joined.find(league); joined != m_joined.end() && !IsHeldBack(league))
        if (const auto score = joined->second.find(board); score != joined->second.end()) mine = score->second;
    const QV_GameScores& told = Ask(league, board, fresh).told;
    QV_GameScores scores{.id = board, .timestamp = now};
    scores.totalScore = std::max(told.totalScore, 0.0) + mine.value_or(0.0) - (told.you ? told.you->score : 0.0);
    for (const QV_GameScore& rival : madeUp) scores.totalScore += rival.score;
    Standings(told, std::move(madeUp), mine).Fill(scores);
    if (scores.you) config->you = scores.you;
    config->totalEntries = scores.totalEntries;
    config->gameScores = std::move(scores);
    return &*config->gameScores;
}

void LeagueSource::Leave(const std::string& league)
{
    m_joined.erase(league);
    m_telling.erase(league);
    m_least.erase(league);
    m_left.insert(league);
}

// --- Saves

Json LeagueSource::Pack() const
{
    Json saved = Json::Object();
    for (const std::string& league : m_left) {
        const auto period = m_periods.find(league);
        saved.Set(league, period == m_periods.end() ? 0 : period->second.ends);
    }
    for (const auto& [league, scores] : m_joined) {
        Json& boards = saved.Set(league, Json::Object());
        for (const auto& [board, score] : scores) boards.Set(board, score);
        if (const auto told = m_telling.find(league); told != m_telling.end() && told->second.confirmed == scores)
            boards.Set(toldKey, told->second.account);
        if (const auto least = m_least.find(league); least != m_least.end()) boards.Set(leastKey, least->second);
        if (const auto period = m_periods.find(league); period != m_periods.end()) {
            boards.Set(beginsKey, period->second.begins);
            boards.Set(endsKey, period->second.ends);
        }
    }
    return saved;
}

bool LeagueSource::Load(const Json& saved)
{
    m_joined.clear();
    m_telling.clear();
    m_left.clear();
    m_least.clear();
    m_periods.clear();
    bool isSound = saved.IsObject();
    for (const auto& [league, boards] : saved.AllMembers()) {
        const Period period = boards.IsInt() ? Period{.ends = boards.Int64()}
                                             : Period{boards[beginsKey].Int64(), boards[endsKey].Int64()};
        if (period.ends > 0) m_periods[league] = period; // older saves have none
        if (boards.IsInt()) {
            m_left.insert(league);
            continue;
        }
        isSound &= boards.IsObject();
        Scores& scores = m_joined[league];
        for (const auto& [board, score] : boards.AllMembers())
            if (std::ranges::find(besideBoards, board) == std::end(besideBoards)) scores[board] = score.Double();
        if (const double least = boards[leastKey].Double(); least > 0.0) m_least[league] = least;
        if (const std::string& account = boards[toldKey].Text(); !account.empty())
            m_telling[league] = {.confirmed = scores, .account = account};
    }
    return isSound;
}

void LeagueSource::Forget(int64_t before, const std::set<std::string>& awaited)
{
    const auto isLongOver = [&](const std::string& league) {
        if (awaited.contains(league)) return false;
        int64_t number = 0;
        const Entry* entry = Find(league, number);
        const QV_Leagues::League known = m_served.contains(league) ? leagues.GetLeague(league) : nullptr;
        const auto period = m_periods.find(league);
        const int64_t end = period != m_periods.end() ? period->second.ends
                            : entry                   ? entry->PeriodOf(number).ends
                            : known                   ? known->endTimeStamp
                                                      : before;
        return end + kept < before;
    };
    std::erase_if(m_joined, [&](const auto& joined) { return isLongOver(joined.first); });
    std::erase_if(m_left, isLongOver);
    std::erase_if(m_periods, [&](const auto& period) { return isLongOver(period.first); });
}
