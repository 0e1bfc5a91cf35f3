// The times of the servers' leagues. People write the table and may change it at any time: running leagues are finished
// with their old settings, and the new ones hold from the next time on.
#include "backend/LeagueCalendar.h"
#include "engine/data/Text.h"
#include "server/boards/Leagues.h"

#include <algorithm>
#include <set>

namespace Servers {

/// Returns a duration from a league's entry, in seconds: "lasts", or "every" for the interval of a recurring league.
/// Each occurrence ("turn") of a recurring league is a league of its own: "War" becomes "Warx17".
static int64_t SecondsOf(const Json& entry, const std::string& what)
{
    return entry[what + "Hours"].Int64() * 3600 + entry[what + "Minutes"].Int64() * 60 +
           entry[what + "Seconds"].Int64();
}

static bool Returns(const Json& entry) { return SecondsOf(entry, "every") > 0; }

static constexpr char beforeNumber = 'x';

// Members that the servers add to the entries of recurring leagues. Each occurrence of such a league is a turn, counted
// from 0, and its id ends with a number. `countedFrom` is the number in the id of turn 0.
static constexpr const char* countedFrom = "countedFrom";
static constexpr const char* notBefore = "notBefore"; // time until which an earlier entry with this name was running

/// Returns the id of the league's occurrence with this number, from 0.
static std::string IdOfTurn(const Json& entry, int64_t turn)
{
    const std::string& name = entry["id"].Text();
    return Returns(entry) ? name + beforeNumber + std::to_string(entry[countedFrom].Int64() + turn) : name;
}

/// Returns when a league runs; `turn` is the number of its occurrence, from 0. If an earlier entry with the same name
/// is still running when the league should start, the league starts later. Then it is left out (absent) if it is a war,
/// or if less than half of its duration would remain.
static std::optional<LeagueCalendar::Period> PeriodOf(const Json& entry, int64_t turn)
{
    const int64_t planned = entry["first"].Int64() + turn * SecondsOf(entry, "every");
    const int64_t begins = std::max(planned, entry[notBefore].Int64());
    const int64_t lasts = SecondsOf(entry, "lasts"), ends = planned + lasts, left = ends - begins;
    const bool isThere = left == lasts || (left >= lasts / 2 && entry["phases"].Count() == 0);
    return isThere && !entry["cancelled"].Bool() ? std::optional(LeagueCalendar::Period{begins, ends}) : std::nullopt;
}

/// Returns the league's occurrence with this number, from 0, with its own id and times; null if it doesn't take place.
static Json TurnOf(const Json& entry, int64_t turn)
{
    const auto period = PeriodOf(entry, turn);
    if (!period) return {};
    Json league = entry;
    if (Returns(entry)) {
        league.Set("id", IdOfTurn(entry, turn));
        for (const char* ofAll : {"everyHours", "everyMinutes", countedFrom, notBefore}) league.Remove(ofAll);
    }
    for (const char* planned : {"lastsHours", "lastsMinutes"}) league.Remove(planned);
    league.Set("first", period->begins);
    league.Set("lastsSeconds", period->ends - period->begins);
    // Converts the phases from minutes after the start to times, as games read them.
    Json times = Json::Object();
    for (const auto& [phase, minutes] : entry["phases"].AllMembers())
        times.Set(phase, league["first"].Int64() + minutes.Int64() * 60);
    if (times.Count() > 0) Member(league, "configs").Set("extras", Json::Items{times});
    return league;
}

static constexpr const char* table = "leagues";

static const Json::Items& Entries(Documents& documents)
{
    const Json* entries = documents.Find("shared", table);
    return (entries ? *entries : Call::nobody).AllItems();
}

/// Returns the number of the league's latest occurrence that has begun, from 0; always 0 for leagues that take place
/// once.
static int64_t TurnAt(const Json& entry, int64_t time)
{
    const int64_t every = SecondsOf(entry, "every");
    return every > 0 ? std::max<int64_t>(0, (time - entry["first"].Int64()) / every) : 0;
}

/// Returns the number of the last occurrence that games are told of. It may lie in the future, since games ask only
/// from time to time.
static int64_t LastTurn(const Json& entry)
{
    constexpr int64_t ahead = 3;
    return Returns(entry) ? TurnAt(entry, Now()) + ahead : 0;
}

std::vector<Json> Leagues::All(Documents& documents, int64_t since)
{
    std::vector<Json> leagues;
    // ids of the leagues that are listed already: a running league with its old settings is listed first, so its new
    // entry is skipped
    std::set<std::string> known;
    for (const Json& entry : Entries(documents))
        for (int64_t turn = std::max<int64_t>(0, TurnAt(entry, since) - 1); turn <= LastTurn(entry); ++turn)
            if (Json league = TurnOf(entry, turn); !league.IsNull() && known.insert(league["id"].Text()).second)
                leagues.push_back(std::move(league));
    return leagues;
}

/// Finds the league with this id: returns its entry in the table and the number of its occurrence, from 0. The entry is
/// null if there is no such league, or if it isn't announced yet and `isAnnounced` asks for that.
static std::pair<const Json*, int64_t> EntryOf(const Json::Items& entries, const std::string& id,
                                               bool isAnnounced = true)
{
    constexpr int64_t farthest = 1'000'000; // limits the number of an occurrence, so that its time can be computed
    const size_t mark = std::min(id.rfind(beforeNumber), id.size());
    const std::string returning = id.substr(0, mark);
    const std::optional<int64_t> number = Text::ToInt64(std::string_view(id).substr(std::min(mark + 1, id.size())));
    for (const Json& entry : entries) {
        const bool returns = Returns(entry);
        if (entry["id"].Text() != (returns ? returning : id) || (returns && !number)) continue;
        const int64_t turn = returns ? *number - entry[countedFrom].Int64() : 0;
        const int64_t last = isAnnounced ? LastTurn(entry) : farthest;
        // "Warx017" is no other name of "Warx17", in which its points would count once more
        const bool isIt = turn >= 0 && turn <= last && IdOfTurn(entry, turn) == id;
        if (isIt && PeriodOf(entry, turn)) return {&entry, turn};
    }
    return {};
}

static Json FindIn(const Json::Items& entries, const std::string& id)
{
    const auto [entry, turn] = EntryOf(entries, id);
    return entry ? TurnOf(*entry, turn) : Json();
}

const Json& Leagues::BoardsOf(Documents& documents, const std::string& league)
{
    const Json* entry = EntryOf(Entries(documents), league).first;
    return entry ? (*entry)["configs"]["leaderboards"] : Call::nobody;
}

Json Leagues::Find(Documents& documents, const std::string& id) { return FindIn(Entries(documents), id); }

/// Returns what a league's settings say about its mode.
static const Json& SettingsIn(const Json& configs) { return configs["custom"][0]; }
static const std::string& ModeIn(const Json& configs) { return SettingsIn(configs)["mode"].Text(); }

std::vector<Json> Leagues::OfMode(Documents& documents, const std::string& mode, int64_t time)
{
    std::vector<Json> leagues = All(documents, time);
    std::erase_if(leagues,
                  [&](const Json& league) { return ModeIn(league["configs"]) != mode || !Runs(league, time); });
    return leagues;
}

int64_t Leagues::EndOf(const Json& league) { return league["first"].Int64() + SecondsOf(league, "lasts"); }

bool Leagues::Runs(const Json& league, int64_t time) { return time >= league["first"].Int64() && time < EndOf(league); }

static constexpr const char* calendarOfPacks = "calendar of packs";

/// Returns the calendar that games use: that of the newest pack with one, or the packaged one.
static const LeagueCalendar& CalendarOfGames(Documents& documents)
{
    static const LeagueCalendar packaged = [] {
        LeagueCalendar calendar;
        calendar.LoadPackaged();
        return calendar;
    }();
    static thread_local std::pair<Json, LeagueCalendar> known; // the calendar that was read last, and its text
    const Json* changed = documents.Find("shared", calendarOfPacks);
    if (!changed) return packaged;
    if (known.first != *changed) {
        known.first = *changed;
        known.second.Set(*changed);
    }
    return known.second;
}

void Leagues::SetCalendar(Documents& documents, const std::string& text)
{
    Json times = Json::List();
    const Json leagues = Json::Parse(text).ValueOr(Json());
    for (const Json& league : leagues.AllItems()) {
        Json& kept = times.Add(Pick(league, {"id", "first", "everyHours", "lastsHours"}));
        const Json settings = Pick(SettingsIn(league["configs"]), {"mode", "extra"});
        kept.Set("configs", Json::Members{{"custom", Json::Items{settings}}});
    }
    if (times.Count() > 0)
        documents.Make("shared", calendarOfPacks) = std::move(times);
    else
        documents.Remove("shared", calendarOfPacks);
}

std::optional<LeagueCalendar::Period> Leagues::When(Documents& documents, const std::string& id)
{
    if (const auto [entry, turn] = EntryOf(Entries(documents), id, false); entry) {
        const auto period = PeriodOf(*entry, turn);
        // a league whose end comes before its start never runs
        return period->begins < period->ends ? period : std::nullopt;
    }
    const auto round = CalendarOfGames(documents).Find(id);
    return round ? std::optional(round->GetPeriod()) : std::nullopt;
}

bool Leagues::IsCancelled(Documents& documents, const std::string& id)
{
    const std::string returning = id.substr(0, id.rfind(beforeNumber));
    return !When(documents, id) && std::ranges::any_of(Entries(documents), [&](const Json& entry) {
        return entry["cancelled"].Bool() && entry["id"].Text() == (Returns(entry) ? returning : id);
    });
}

Json Leagues::SettingsOf(Documents& documents, const std::string& id)
{
    if (const Json* entry = EntryOf(Entries(documents), id).first) return SettingsIn((*entry)["configs"]);
    const auto round = CalendarOfGames(documents).Find(id);
    return round ? SettingsIn(round->Make(round->GetPeriod(), Now()).configs) : Json();
}

// --- Replacing the table

/// Lets a changed entry of a recurring league continue the former entry with the same name. Its occurrences are counted
/// on, so that no id is used twice. If its times have changed, it waits until the running league has ended. A cancelled
/// league goes on if the operator takes that back before its end. But a cancelled war is gone for good, since its
/// record is deleted.
static void GoOn(Json& entry, const Json& before)
{
    if (before.IsNull()) return;
    const bool isTimedAlike =
        entry["first"] == before["first"] && SecondsOf(entry, "every") == SecondsOf(before, "every");
    int64_t from = before[countedFrom].Int64(), until = before[notBefore].Int64();
    const int64_t last = std::max(TurnAt(before, Now()), TurnAt(before, until));
    const Json running = TurnOf(before, last);
    const bool hasBegun = !running.IsNull() && running["first"].Int64() <= Now();
    const bool isLostWar = entry["cancelled"].Bool() && entry["phases"].Count() > 0;
    if (hasBegun && (!isTimedAlike || isLostWar)) until = Leagues::EndOf(running);
    if (!isTimedAlike) {
        until = std::max(until, Now());
        from += last + (hasBegun ? 1 : 0) - TurnAt(entry, until);
    }
    if (from != 0) entry.Set(countedFrom, from);
    if (until != 0) entry.Set(notBefore, until);
}

/// Returns leagues that have begun and for which games may still ask.
static std::vector<Json> BegunOf(const Json& entry)
{
    constexpr int64_t most = 40;
    const int64_t last = TurnAt(entry, Now()), count = entry["phases"].Count() > 0 ? 2 : most;
    std::vector<Json> leagues;
    for (int64_t turn = std::max<int64_t>(0, last - count + 1); turn <= last; ++turn) {
        Json league = TurnOf(entry, turn);
        if (league["first"].Int64() <= Now() && Now() < Leagues::EndOf(league) + Leagues::askedFor)
            leagues.push_back(std::move(league));
    }
    return leagues;
}

/// Adds the members that `to` lacks, at any depth.
static void AddMissing(Json& to, const Json& from)
{
    for (const auto& [name, value] : from.AllMembers()) {
        if (!to.Has(name))
            to.Set(name, value);
        else if (value.IsObject())
            AddMissing(Member(to, name), value);
    }
}

void Leagues::Replace(Documents& documents, const Json& written)
{
    const Json::Items before = Entries(documents);
    // start and end of each league, by its name; also of leagues that are no longer in the table
    Json& times = documents.Make("shared", "times of leagues");
    for (const Json& entry : before)
        if (Returns(entry))
            times.Set(entry["id"].Text(), Pick(entry, {"first", "everyHours", "everyMinutes", "lastsHours",
                                                       "lastsMinutes", "phases", countedFrom, notBefore}));
    Json::Items entries, begun;
    std::set<std::string> cancelled;
    for (Json entry : written.AllItems()) {
        const std::string id = entry["id"].Text();
        if (entry["cancelled"].Bool()) cancelled.insert(id);
        if (Returns(entry)) GoOn(entry, times[id]);
        entries.push_back(std::move(entry));
    }
    std::set<std::string> known;
    for (const Json& entry : before)
        for (Json& league : BegunOf(entry)) {
            const std::string id = league["id"].Text();
            const bool isCancelled =
                Runs(league) && (cancelled.contains(id) || cancelled.contains(id.substr(0, id.rfind(beforeNumber))));
            const Json now = FindIn(entries, id);
            const bool isAnother = !now.IsNull() && now["first"] != league["first"] && !Runs(league);
            if (isCancelled || isAnother || !known.insert(id).second) continue;
            AddMissing(league, now);
            if (league != now) begun.push_back(std::move(league));
        }
    begun.insert(begun.end(), entries.begin(), entries.end());
    documents.Make("shared", table) = std::move(begun);
    ++timesReplaced;
}

}
