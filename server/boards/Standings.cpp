#include "server/boards/Standings.h"

#include "server/accounts/Players.h"
#include "server/boards/Leagues.h"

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
// ahead; the places that aren't noted for all members yet; and the alliances that players have left since the end.
static constexpr const char *settling = "settling", *unnoted = "unnoted", *leftSince = "left since";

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

/// Stores an alliance's place for one of its members.
static void Note(Documents& documents, const Json& member, const Json& league, const Json& time, Json standing)
{
    if (Players::IsMadeUp(member)) return;
    // Skips leagues that began long after the member's last visit, since their game won't ask for them.
    const int64_t lastVisit = Players::LastVisit(documents, member).value_or(Now());
    if (league["first"].Int64() > lastVisit + Leagues::askedFor) return;
    standing.Set("ended", Leagues::EndOf(league));
    standing.Set(settling, time);
    Json& standings = PartOf(documents, member, part);
    DropEndedBefore(standings, lastVisit - Leagues::askedFor);
    standings.Set(league["id"].Text(), std::move(standing));
}

static Json StandingOf(const Json& clan, double score, size_t place)
{
    return Json::Members{{"clan_id", clan["id"]}, {"score", score}, {"rank_global", place}};
}

/// Returns all alliances with points, the best first, as scores and document numbers.
static Json PlacesOn(const Ranking& ranking)
{
    Json places = Json::List();
    for (size_t place = 0; place < ranking.Count() && ranking.At(place).score > 0.0; ++place)
        places.Add(Json::Items{ranking.At(place).score, ranking.At(place).document});
    return places;
}

/// Returns the ids of the players who belonged to the alliance at the league's end.
static std::vector<std::string> MembersAtEnd(const Json& clan, const Json& league, const Json& haveLeft)
{
    std::vector<std::string> members;
    for (const auto& [id, membership] : clan["members"].AllMembers())
        if (membership["since"].Int64() < Leagues::EndOf(league) && !haveLeft.Has(id)) members.push_back(id);
    for (const auto& [id, from] : haveLeft.AllMembers())
        if (from == clan["id"]) members.push_back(id);
    return members;
}

/// Takes up to ten alliances from the end of `places`, and stores the place of each for its members. Returns the
/// alliances that are left for the next call.
static Json NoteSome(Documents& documents, const Json& league, const Json& record, const Json& places)
{
    constexpr size_t atOnce = 10; // most alliances in one call, since all requests wait until it ends
    Json::Items left = places.AllItems();
    for (size_t i = 0; i < atOnce && !left.empty(); ++i, left.pop_back()) {
        const Ranking::Entry entry{left.back()[0].Double(), left.back()[1].Int64()};
        const Json* clan = documents.At(entry);
        if (!clan) continue;
        for (const std::string& id : MembersAtEnd(*clan, league, record[leftSince]))
            if (const Json* member = Players::Read(documents, id))
                Note(documents, *member, league, record[settling], StandingOf(*clan, entry.score, left.size()));
    }
    return left;
}

/// Returns leagues that rank alliances and whose places aren't stored for all members yet, sorted by their ends.
static std::vector<Json> LeaguesToNote(Documents& documents, const Json& ended, int64_t since)
{
    std::vector<Json> leagues = Leagues::All(documents, since);
    std::erase_if(leagues, [&](const Json& league) {
        const Json& known = ended[league["id"].Text()];
        const bool isNoted = known.Has(unnoted) && known[unnoted].Count() == 0;
        return isNoted || Leagues::EndOf(league) < Now() - Leagues::askedFor || BoardOfAlliances(league).empty();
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
        if (entry && entry->score > 0.0)
            Note(documents, player, league, one[settling],
                 StandingOf(clan, entry->score, documents.RankingOf("clan", score).PlaceOf(*entry) + 1));
    }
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
        const std::string score = Leagues::ScoreOf(documents, BoardOfAlliances(league));
        const Json places = one.Has(unnoted) ? one[unnoted] : PlacesOn(documents.RankingOf("clan", score));
        one.Set(unnoted, NoteSome(documents, league, one, places));
        if (one[unnoted].Count() > 0) {
            next = 0;
            break;
        }
    }
    documents.Make("shared", endedLeagues) = std::move(ended);
    return next;
}

const Json& Standings::Of(Documents& documents, const Json& player, const std::string& league)
{
    const Json& standing = ReadPartOf(documents, player, part)[league];
    const Json* ended = documents.Find("shared", endedLeagues);
    // whether the league ended so long ago that games no longer ask for it
    const bool isForgotten = standing["ended"].Int64() < Now() - Leagues::askedFor;
    const bool isTrue = isForgotten || (ended && (*ended)[league][settling] == standing[settling]);
    return HasEnded(standing) && isTrue ? standing : Call::nobody;
}

}
