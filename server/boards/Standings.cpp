#include "server/boards/Standings.h"

#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <limits>

namespace Servers {

static constexpr const char *part = "standings", *endedLeagues = "ended leagues";

/// Returns the full name of the league's board for alliances; empty if there is none.
static std::string BoardOfAlliances(const Json& league)
{
    for (const Json& board : league["configs"]["leaderboards"].AllItems())
        if (board["lb_target"].Text() == "groups:clan") return league["id"].Text() + ":" + board["lb_id"].Text();
    return {};
}

/// Whether the league has ended. Returns false if it was settled too early because the clock was ahead.
static bool HasEnded(const Json& one) { return one["ended"].Int64() <= Now(); }

// Members in the record of a league that has ended: how often it was settled, which is more than once if the clock was
// ahead; how many alliances don't have their place yet; and the alliances that players have left since the end.
static constexpr const char *settling = "settling", *unnoted = "unnoted", *leftSince = "left since";

/// Whether all alliances have their places. Earlier versions listed those that had none.
static bool IsNoted(const Json& one)
{
    return one.Has(unnoted) && one[unnoted].Count() == 0 && one[unnoted].Int64() == 0;
}

/// Returns the league's entry in the record of ended leagues, so that it can be changed. Adds the entry if it is
/// missing.
static Json& RecordOf(Json& ended, const Json& league)
{
    Json& one = Member(ended, league["id"].Text());
    one.Set("ended", Leagues::EndOf(league));
    if (!one.Has(settling)) one.Set(settling, NewId());
    return one;
}

/// Removes leagues that ended before this time, and those that are running again. `leagues` contains the end of each.
static void DropEndedBefore(Json& leagues, int64_t time)
{
    RemoveIf(leagues, [time](const auto&, const Json& one) { return one["ended"].Int64() < time || !HasEnded(one); });
}

/// Shortens the list of ended leagues. Removes leagues that haven't ended after all: they were entered too early,
/// because the clock was ahead. Removes old ones only while there are more than 150: their age alone doesn't decide,
/// since the clock may be ahead by months for a moment.
static void DropOldest(Json& leagues)
{
    constexpr ptrdiff_t fewest = 150;
    Json::Members all = leagues.AllMembers();
    std::erase_if(all,
                  [](const Json::Member& league) { return !HasEnded(league.second) && !league.second.Has(leftSince); });
    // If a league hasn't ended after all, keeps only the list of players who have left their alliance since its
    // supposed end: they still get that alliance's place.
    for (auto& [league, one] : all)
        if (!HasEnded(one)) one = Pick(one, {"ended", leftSince});
    const auto endOf = [](const Json::Member& league) { return league.second["ended"].Int64(); };
    std::ranges::sort(all, std::greater(), endOf);
    while (std::ssize(all) > fewest && endOf(all.back()) < Now() - Leagues::askedFor) all.pop_back();
    leagues = std::move(all);
}

static Json StandingOf(const Json& clan, const Json& league, const Json& time, double score, size_t place)
{
    Json standing = Json::Members{{"clan_id", clan["id"]}, {"score", score}, {"rank_global", place}, {settling, time}};
    standing.Set("began", league["first"]);
    standing.Set("ended", Leagues::EndOf(league));
    return standing;
}

/// Stores the places of a player's alliance with the player, as far as the player's game may still ask for them.
static void NoteFor(Documents& documents, const Json& player, const Json::Members& standings)
{
    if (Players::IsMadeUp(player)) return;
    // Leaves out leagues that began long after the player's last visit, or had ended long before it.
    const int64_t lastVisit = Players::LastVisit(documents, player).value_or(Now());
    const auto mayBeAsked = [&](const Json::Member& each) {
        return each.second["began"].Int64() <= lastVisit + Leagues::askedFor &&
               each.second["ended"].Int64() >= lastVisit - Leagues::askedFor;
    };
    if (std::ranges::none_of(standings, mayBeAsked)) return;
    Json& own = PartOf(documents, player, part);
    DropEndedBefore(own, lastVisit - Leagues::askedFor);
    for (const Json::Member& each : standings)
        if (mayBeAsked(each)) own.Set(each.first, each.second);
}

/// Returns those places of the alliance that are also the player's, who belonged to it when the leagues ended.
static Json::Members StandingsWith(const Json& standings, const Json& clan, const std::string& player)
{
    Json::Members shared = standings.AllMembers();
    const int64_t since = clan["members"][player]["since"].Int64();
    std::erase_if(shared, [&](const Json::Member& each) { return each.second["ended"].Int64() <= since; });
    return shared;
}

/// Stores the place of an alliance with it, for all its members. If it has too many, the older half of them is stored
/// with those members who have been away since and may still ask.
static void NoteFor(Documents& documents, const Json& clan, const std::string& league, Json standing)
{
    constexpr size_t most = 100;
    Json& standings = PartOf(documents, clan, part);
    standings.Set(league, std::move(standing));
    if (standings.Count() <= most) return;
    Json::Members all = standings.AllMembers();
    std::ranges::sort(all, {}, [](const Json::Member& each) { return each.second["ended"].Int64(); });
    const auto half = all.begin() + most / 2;
    const Json older = Json::Members(all.begin(), half);
    for (const auto& [id, membership] : clan["members"].AllMembers())
        if (const Json* member = Players::Read(documents, id)) {
            Json::Members missed = StandingsWith(older, clan, id);
            const int64_t lastVisit = Players::LastVisit(documents, *member).value_or(Now());
            std::erase_if(missed, [&](const Json::Member& each) {
                return each.second["ended"].Int64() + Leagues::askedFor < lastVisit;
            });
            NoteFor(documents, *member, missed);
        }
    standings = Json::Members(half, all.end());
}

/// Returns all alliances with points, the best first, as scores and document numbers.
static Json PlacesOn(const Ranking& ranking)
{
    Json places = Json::List();
    for (size_t place = 0; place < ranking.Count() && ranking.At(place).score > 0.0; ++place)
        places.Add(Json::Items{ranking.At(place).score, ranking.At(place).document});
    return places;
}

/// Returns the list of alliances in the league whose places are being noted. It is made when the league is settled, so
/// that places don't depend on what happens until all are noted.
static const Json& PlacesIn(Documents& documents, const Json& league, const Json& record)
{
    constexpr const char* list = "places";
    const Json* known = documents.Find("shared", list);
    if (!known || (*known)[settling] != record[settling]) {
        const std::string score = Leagues::ScoreOf(documents, BoardOfAlliances(league));
        // earlier versions kept the list in the record
        Json places = record[unnoted].IsList() ? record[unnoted] : PlacesOn(documents.RankingOf("clan", score));
        documents.Make("shared", list) = Json::Members{{settling, record[settling]}, {list, std::move(places)}};
        known = documents.Find("shared", list);
    }
    return (*known)[list];
}

/// Stores the places of some alliances, beginning with the last one. Returns how many are left for the next call.
static size_t NoteSome(Documents& documents, const Json& league, const Json& record)
{
    constexpr size_t atOnce = 30; // most alliances in one call, since all requests wait until it ends
    const Json& places = PlacesIn(documents, league, record);
    size_t left = record[unnoted].IsNumber() ? static_cast<size_t>(record[unnoted].Int64()) : places.Count();
    for (size_t i = 0; i < atOnce && left > 0; ++i, --left) {
        const Ranking::Entry entry{places[left - 1][0].Double(), places[left - 1][1].Int64()};
        const Json* clan = documents.At(entry);
        if (!clan) continue;
        const Json standing = StandingOf(*clan, league, record[settling], entry.score, left);
        for (const auto& [id, from] : record[leftSince].AllMembers())
            if (const Json* player = from == (*clan)["id"] ? Players::Read(documents, id) : nullptr)
                NoteFor(documents, *player, Json::Members{{league["id"].Text(), standing}});
        NoteFor(documents, *clan, league["id"].Text(), standing);
    }
    return left;
}

/// Returns leagues that rank alliances and whose places aren't all stored yet, sorted by their ends.
static std::vector<Json> LeaguesToNote(Documents& documents, const Json& ended, int64_t since)
{
    std::vector<Json> leagues = Leagues::All(documents, since);
    std::erase_if(leagues, [&](const Json& league) {
        return IsNoted(ended[league["id"].Text()]) || Leagues::EndOf(league) < Now() - Leagues::askedFor ||
               BoardOfAlliances(league).empty();
    });
    std::ranges::stable_sort(leagues, {}, Leagues::EndOf);
    return leagues;
}

void Standings::Leave(Documents& documents, const Json& player, const Json& clan)
{
    const Json* known = documents.Find("shared", endedLeagues);
    for (const Json& league : LeaguesToNote(documents, known ? *known : Call::nobody, Now())) {
        const bool hasBelonged = clan["members"][IdOf(player)]["since"].Int64() < Leagues::EndOf(league);
        if (Leagues::EndOf(league) > Now() || !hasBelonged) continue;
        Json& one = RecordOf(documents.Make("shared", endedLeagues), league);
        Json& haveLeft = Member(one, leftSince);
        // counts only the first alliance that the player has left since the league's end
        if (haveLeft.Has(IdOf(player))) continue;
        haveLeft.Set(IdOf(player), clan["id"]);
        // Stores the alliance's present place for the player now, since the alliance may be deleted before the league's
        // final places are stored.
        const std::string score = Leagues::ScoreOf(documents, BoardOfAlliances(league));
        const auto entry = documents.EntryOf("clan", score, IdOf(clan));
        if (!entry || entry->score <= 0.0) continue;
        const size_t place = documents.RankingOf("clan", score).PlaceOf(*entry) + 1;
        NoteFor(documents, player,
                {{league["id"].Text(), StandingOf(clan, league, one[settling], entry->score, place)}});
    }
    // takes along the places that are stored with the alliance
    NoteFor(documents, player, StandingsWith(ReadPartOf(documents, clan, part), clan, IdOf(player)));
}

int64_t Standings::CatchUp(Documents& documents)
{
    const Json* known = documents.Find("shared", endedLeagues);
    Json ended = known ? *known : Json::Object();
    DropOldest(ended);
    int64_t next = std::numeric_limits<int64_t>::max();
    // handles all leagues that have ended since this time, as the last check may have been days ago
    int64_t last = Now() - Leagues::askedFor;
    for (const auto& [id, one] : ended.AllMembers())
        if (HasEnded(one)) last = std::max(last, one["ended"].Int64());
    for (const Json& league : LeaguesToNote(documents, ended, last)) {
        if (const int64_t settled = Leagues::SettledFrom(documents, Leagues::EndOf(league)); settled >= Now()) {
            next = settled + 1;
            break;
        }
        Json& one = RecordOf(ended, league);
        one.Set(unnoted, NoteSome(documents, league, one));
        if (!IsNoted(one)) {
            next = 0;
            break;
        }
    }
    documents.Make("shared", endedLeagues) = std::move(ended);
    return next;
}

const Json& Standings::Of(Documents& documents, const Json& player, const std::string& league)
{
    const Json* ended = documents.Find("shared", endedLeagues);
    const auto isTrue = [&](const Json& standing) {
        // whether the league ended so long ago that games no longer ask for it
        const bool isForgotten = standing["ended"].Int64() < Now() - Leagues::askedFor;
        return HasEnded(standing) && (isForgotten || (ended && (*ended)[league][settling] == standing[settling]));
    };
    const Json& own = ReadPartOf(documents, player, part)[league];
    if (!own.IsNull() && isTrue(own)) return own;
    const Json* clan = Groups::Of(documents, player);
    if (!clan) return Call::nobody;
    const Json& shared = ReadPartOf(documents, *clan, part)[league];
    const bool hasBelonged = (*clan)["members"][IdOf(player)]["since"].Int64() < shared["ended"].Int64();
    return hasBelonged && isTrue(shared) ? shared : Call::nobody;
}

}
