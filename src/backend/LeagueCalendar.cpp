#include "backend/LeagueCalendar.h"

#include "backend/UserNames.h"
#include "engine/data/Text.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/JsonSchema.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace {

constexpr int64_t hour = 3600;
constexpr char numberMark = '_'; // separates the league's name from the round's number in a round's id
constexpr size_t mostEntries = 500;

/// Returns how good a made-up rival is on a board, from 0 to 1; always the same for the same rival.
double Talent(const std::string& board, int rival)
{
    std::seed_seq seed(board.begin(), board.end());
    std::mt19937 dice(seed);
    dice.discard(static_cast<unsigned long long>(rival));
    return static_cast<double>(dice()) / static_cast<double>(std::mt19937::max());
}

/// Returns a rival's points as a whole number. `timeGone` goes from 0 at the league's start to 1 at its end. The best
/// rivals get nearly `best` points; some begin late.
double RivalScore(const std::string& board, int rival, double best, double timeGone)
{
    const double talent = Talent(board, rival);
    const double late = 0.4 * Talent(board, rival + LeagueCalendar::rivals);
    const double part = std::clamp((timeGone - late) / (1.0 - late), 0.0, 1.0);
    return std::floor(best * talent * talent * part);
}

}

// --- Reading the calendar

std::optional<LeagueCalendar::Entry> LeagueCalendar::Read(const Json& json)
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

bool LeagueCalendar::TryRead(const std::string& text)
{
    const Result<Json> calendar = Json::Parse(text);
    if (calendar)
        Set(*calendar);
    else
        GameLog::Warn(std::string(file) + " can't be read: " + calendar.Error());
    return static_cast<bool>(calendar);
}

void LeagueCalendar::Load()
{
    if (!TryRead(PluginsManager::GetFileData(file))) LoadPackaged();
}

void LeagueCalendar::LoadPackaged()
{
    JsonSchema::AnyLocalCopy(file, [this](const std::string& text) { return TryRead(text); });
}

void LeagueCalendar::Set(const Json& calendar)
{
    m_entries.clear();
    for (const Json& json : calendar.AllItems()) {
        std::optional<Entry> entry = Read(json);
        if (!entry)
            GameLog::Error("The calendar has a league that makes no sense: " + json["id"].Text());
        else if (m_entries.size() < mostEntries)
            m_entries.push_back(std::move(*entry));
    }
}

std::vector<LeagueCalendar::Round> LeagueCalendar::RoundsAround(int64_t now) const
{
    std::vector<Round> rounds;
    for (const Entry& entry : m_entries) {
        const int64_t current = now < entry.first ? -1 : (now - entry.first) / entry.every;
        if (current >= 0 && now < Round(entry, current).GetPeriod().ends) rounds.push_back(Round(entry, current));
        rounds.push_back(Round(entry, current + 1));
    }
    return rounds;
}

std::optional<LeagueCalendar::Round> LeagueCalendar::Find(const std::string& league) const
{
    const size_t mark = league.rfind(numberMark);
    if (mark == std::string::npos) return std::nullopt;
    const std::optional<int64_t> number = Text::ToInt64(std::string_view(league).substr(mark + 1));
    const auto entry = std::ranges::find(m_entries, league.substr(0, mark), &Entry::id);
    if (!number || *number < 0 || entry == m_entries.end()) return std::nullopt;
    const Round round(*entry, *number);
    return round.Id() == league ? std::optional(round) : std::nullopt; // "Cup_07" is no other name of "Cup_7"
}

// --- One round of a league

std::string LeagueCalendar::Round::Id() const { return m_entry->id + numberMark + std::to_string(m_number); }

LeagueCalendar::Period LeagueCalendar::Round::GetPeriod() const
{
    const int64_t begins = m_entry->first + m_number * m_entry->every;
    return {begins, begins + m_entry->lasts};
}

VXLeague LeagueCalendar::Round::Make(const Period& period, int64_t now) const
{
    const Json& league = m_entry->league;
    VXLeague made{.id = Id(),
                  .name = league["name"].Text(),
                  .description = league["description"].Text(),
                  .startTimeStamp = period.begins,
                  .endTimeStamp = period.ends,
                  .remaining = now < period.begins ? VXLeague::notBegun
                               : now < period.ends ? static_cast<double>(period.ends - now)
                                                   : VXLeague::over,
                  .configs = league["configs"]};
    Json boards = Json::List();
    for (Json board : league["configs"]["leaderboards"].AllItems()) {
        board.Set("lb_id", made.id + ":" + board["lb_id"].Text());
        board.Set("total_entries", rivals + 1);
        // adds an entry for the player, since only players with an entry can take part
        board.Set("user_rank", Json::Object());
        boards.Add(std::move(board));
    }
    made.configs.Set("leaderboards", std::move(boards));
    return made;
}

std::vector<QV_GameScore> LeagueCalendar::Round::RivalsOfBoard(const std::string& board, int64_t gone) const
{
    const double timeGone = static_cast<double>(gone) / static_cast<double>(m_entry->lasts);
    std::vector<QV_GameScore> madeUp;
    for (int rival = 0; rival < rivals; ++rival) {
        const std::string userName = Text::Format(UserNames::botName, rival);
        madeUp.push_back({.userName = userName,
                          .name = UserNames::NameOfBot(userName),
                          .score = RivalScore(board, rival, m_entry->rivalScore, timeGone)});
    }
    return madeUp;
}
