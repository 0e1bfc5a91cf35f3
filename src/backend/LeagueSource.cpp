#include "backend/LeagueSource.h"

#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace {

constexpr int64_t hour = 3600;
constexpr char numberMark = '_'; // between a league's name in the calendar and its number
constexpr size_t mostEntries = 500;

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
    using Backend = QV_AsyncMultiplayer;
    m_scores = Backend::OnGetGameScoresSuccessEvent.Connect([this](const QV_GameScores& told, const std::string& tag) {
        const auto others = m_others.find(tag);
        if (others == m_others.end()) return;
        others->second.toldAt = others->second.askedAt;
        others->second.scores = told.global;
        std::erase_if(others->second.scores, [](const auto& one) { return Backend::IsMatched(one.userName); });
        for (QV_GameScore& one : others->second.scores) one.delta.reset(); // only the player has one here
    });
    m_failures = Backend::OnGetGameScoresFailureEvent.Connect([this](int, const auto&, const std::string& tag) {
        if (const auto others = m_others.find(tag); others != m_others.end())
            others->second.toldAt = others->second.askedAt; // it has none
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
    const Result<Json> calendar = Json::Parse(PluginsManager::GetFileData("Event System/LeagueCalendar.txt"));
    if (!calendar) return GameLog::Warn("There is no calendar of leagues: " + calendar.Error());
    SetCalendar(*calendar);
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

VXLeague LeagueSource::Entry::Make(int64_t number, int64_t now) const
{
    VXLeague made{.id = id + numberMark + std::to_string(number),
                  .name = league["name"].Text(),
                  .description = league["description"].Text(),
                  .startTimeStamp = first + number * every,
                  .configs = league["configs"]};
    made.endTimeStamp = made.startTimeStamp + lasts;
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
    if (number >= 0 && !HasLeft(name) && !leagues.GetLeague(name)) leagues.AddLeague(entry.Make(number, now), now);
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
    backend.GetRunningLeagues({});
    backend.GetFutureLeagues(0, most, {});
    int64_t number = 0;
    for (const auto& [league, scores] : m_joined)
        if (!Find(league, number) && !leagues.GetLeague(league)) backend.GetLeagueInfo(league, league);
}

void LeagueSource::Update(int64_t now)
{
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
    }
    TellAllScores();
}

// --- The player

bool LeagueSource::Join(const std::string& league)
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    if (!found || !found->bIsEligible || found->Status() != QV_LeagueStatus::Started) return false;
    m_joined[league];
    leagues.existingLeagues.insert(league);
    found->IsInExisting = true;
    return true;
}

std::optional<double> LeagueSource::AddScore(const std::string& league, const std::string& board, double points)
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    const auto joined = m_joined.find(league);
    const bool isOpen = found && found->Status() == QV_LeagueStatus::Started && found->GetLeaderboard(board);
    if (!isOpen || joined == m_joined.end()) return std::nullopt;
    const double score = joined->second[board] += points;
    TellScores(league, joined->second);
    return score;
}

/// Once for each account: he may have played before he had it.
void LeagueSource::TellAllScores()
{
    const std::string& account = QV_AsyncMultiplayer::userName;
    if (!QV_AsyncMultiplayer::IsInitialized() || std::exchange(m_toldAs, account) == account) return;
    for (const auto& [league, scores] : m_joined) {
        const QV_Leagues::League known = leagues.GetLeague(league);
        if (known && known->Status() == QV_LeagueStatus::Started) TellScores(league, scores);
    }
}

/// Whole scores, not what is new: they may come twice, and what was won without a network counts, too.
void LeagueSource::TellScores(const std::string& league, const Scores& scores)
{
    if (!QV_AsyncMultiplayer::IsInitialized()) return;
    QV_AsyncMultiplayer::TextMap told;
    for (const auto& [board, score] : scores) told[board.substr(board.rfind(':') + 1)] = Text::Exact(score);
    QV_AsyncMultiplayer::Instance()->UpdateProfileScores(QV_AsyncMultiplayer::userName, told, league, league);
}

const LeagueSource::Others& LeagueSource::AskForOthers(const std::string& board, int64_t now)
{
    constexpr int64_t fresh = 30; // seconds
    constexpr int most = 100;
    Others& others = m_others[board];
    if (QV_AsyncMultiplayer::IsInitialized() && now - others.askedAt >= fresh) {
        others.askedAt = now;
        QV_AsyncMultiplayer::Instance()->GetGameScores(board, most, {}, board);
    }
    return others;
}

bool LeagueSource::HasScoresSince(const std::string& board, int64_t time, int64_t now)
{
    return !QV_AsyncMultiplayer::IsInitialized() || AskForOthers(board, now).toldAt > time;
}

const QV_GameScores* LeagueSource::FetchScores(const std::string& league, const std::string& board, int64_t now)
{
    const QV_Leagues::League found = leagues.GetLeague(league);
    QV_LeaderboardConfig* config = found ? found->GetLeaderboard(board) : nullptr;
    int64_t number = 0;
    const Entry* entry = Find(league, number);
    if (!config || (!entry && !m_served.contains(league))) return nullptr;

    QV_GameScores scores{.id = board, .totalEntries = 0, .totalScore = 0.0, .timestamp = now};
    for (int rival = 0; entry && rival < rivals; ++rival) {
        const double timeGone = static_cast<double>(now - found->startTimeStamp) / static_cast<double>(entry->lasts);
        const std::string userName = Text::Format(UserNames::botName, rival);
        scores.global.push_back({.userName = userName,
                                 .name = UserNames::NameOfBot(userName),
                                 .score = RivalScore(board, rival, entry->rivalScore, timeGone)});
    }
    const Others& others = AskForOthers(board, now);
    scores.global.insert(scores.global.end(), others.scores.begin(), others.scores.end());
    if (const auto joined = m_joined.find(league); joined != m_joined.end())
        if (const auto mine = joined->second.find(board); mine != joined->second.end())
            scores.you = scores.global.emplace_back(QV_GameScore{.score = mine->second, .delta = 0});
    std::ranges::stable_sort(scores.global, std::greater(), &QV_GameScore::score);
    for (QV_GameScore& each : scores.global) {
        each.id = board;
        each.rank = ++scores.totalEntries;
        each.timestamp = now;
        scores.totalScore += each.score;
    }
    for (QV_GameScore& each : scores.global) {
        each.totalEntries = scores.totalEntries;
        each.totalScore = scores.totalScore;
        if (each.DidPlayed()) scores.you = each;
    }
    if (scores.you) config->you = scores.you;
    config->totalEntries = scores.totalEntries;
    config->gameScores = std::move(scores);
    return &*config->gameScores;
}

void LeagueSource::Leave(const std::string& league)
{
    m_joined.erase(league);
    m_left.insert(league);
}

// --- Saves

Json LeagueSource::Pack() const
{
    Json saved = Json::Object();
    for (const std::string& league : m_left) saved.Set(league, 0);
    for (const auto& [league, scores] : m_joined) {
        Json& boards = saved.Set(league, Json::Object());
        for (const auto& [board, score] : scores) boards.Set(board, score);
    }
    return saved;
}

bool LeagueSource::Load(const Json& saved)
{
    m_joined.clear();
    m_left.clear();
    bool isSound = saved.IsObject();
    for (const auto& [league, boards] : saved.AllMembers()) {
        if (boards.IsInt()) {
            m_left.insert(league);
            continue;
        }
        isSound &= boards.IsObject();
        Scores& scores = m_joined[league];
        for (const auto& [board, score] : boards.AllMembers()) scores[board] = score.Double();
    }
    return isSound;
}

void LeagueSource::Forget(int64_t before)
{
    constexpr int64_t kept = 30 * 24 * hour; // after its end
    const auto isLongOver = [&](const std::string& league) {
        int64_t number = 0;
        const Entry* entry = Find(league, number);
        const QV_Leagues::League known = m_served.contains(league) ? leagues.GetLeague(league) : nullptr;
        const int64_t end = entry   ? entry->first + number * entry->every + entry->lasts
                            : known ? known->endTimeStamp
                                    : before;
        return end + kept < before;
    };
    std::erase_if(m_joined, [&](const auto& joined) { return isLongOver(joined.first); });
    std::erase_if(m_left, isLongOver);
}
