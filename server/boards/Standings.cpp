#include "server/boards/Standings.h"

#include "server/accounts/Players.h"
#include "server/boards/Leagues.h"

#include <algorithm>
#include <limits>

namespace Servers {

static constexpr const char* part = "standings";
static constexpr int64_t keptFor = 30 * 86400;

/// By its full name; empty where there is none.
static std::string BoardOfAlliances(const Json& league)
{
    for (const Json& board : league["configs"]["leaderboards"].AllItems())
        if (board["lb_target"].Text() == "groups:clan") return league["id"].Text() + ":" + board["lb_id"].Text();
    return {};
}

/// Where the clock was ahead, a league seemed to be over that still goes on.
static bool HasEnded(const Json& one) { return one["ended"].Int64() <= Now(); }

/// By leagues, each with its end.
static void DropEndedBefore(Json& leagues, int64_t time)
{
    const Json all = leagues;
    for (const auto& [league, one] : all.AllMembers())
        if (one["ended"].Int64() < time || !HasEnded(one)) leagues.Remove(league);
}

static void Note(Documents& documents, const Json& member, const Json& league, const Json& clan,
                 const Ranking::Entry& entry, const Ranking& ranking)
{
    if (Players::IsMadeUp(member)) return;
    // However long he stays away, he will ask for those that he has seen, and for no others.
    const int64_t lastVisit = Players::LastVisit(documents, member);
    if (league["first"].Int64() > lastVisit + keptFor) return;
    Json standing = Json::Members{{"clan_id", clan["id"]}, {"score", entry.score}};
    standing.Set("rank_global", ranking.PlaceOf(entry) + 1);
    standing.Set("ended", Leagues::EndOf(league));
    Json& standings = PartOf(documents, member, part);
    DropEndedBefore(standings, lastVisit - keptFor);
    standings.Set(league["id"].Text(), std::move(standing));
}

static void NoteAll(Documents& documents, const Json& league, const std::string& board)
{
    const Ranking& ranking = documents.RankingOf("clan", Leagues::ScoreOf(documents, board));
    for (size_t place = 0; place < ranking.Count(); ++place) {
        const Ranking::Entry entry = ranking.At(place);
        const Json* clan = entry.score > 0.0 ? documents.At(entry) : nullptr;
        if (!clan) continue;
        for (const auto& [id, membership] : (*clan)["members"].AllMembers()) {
            const Json* member = Players::Read(documents, id);
            const bool hasComeSince = membership["since"].Int64() >= Leagues::EndOf(league);
            if (member && !hasComeSince) Note(documents, *member, league, *clan, entry, ranking);
        }
    }
}

/// Its end has come, but what was won in time may still be on its way.
static bool IsBeingSettled(const Json& league)
{
    return Leagues::EndOf(league) <= Now() && Leagues::SettledFrom(league) >= Now();
}

void Standings::Leave(Documents& documents, const Json& player, const Json& clan)
{
    for (const Json& league : Leagues::All(documents)) {
        const std::string board = IsBeingSettled(league) ? BoardOfAlliances(league) : std::string();
        const bool hasBelonged = clan["members"][IdOf(player)]["since"].Int64() < Leagues::EndOf(league);
        if (board.empty() || !hasBelonged) continue;
        const std::string score = Leagues::ScoreOf(documents, board);
        const auto entry = documents.EntryOf("clan", score, IdOf(clan));
        if (entry && entry->score > 0.0)
            Note(documents, player, league, clan, *entry, documents.RankingOf("clan", score));
    }
}

int64_t Standings::CatchUp(Documents& documents)
{
    const Json* known = documents.Find("shared", "ended leagues");
    Json ended = known ? *known : Json::Object();
    DropEndedBefore(ended, Now() - keptFor);
    int64_t next = std::numeric_limits<int64_t>::max(), last = Now() - keptFor; // nobody may have asked for days
    for (const auto& [id, one] : ended.AllMembers()) last = std::max(last, one["ended"].Int64());
    for (const Json& league : Leagues::All(documents, last)) {
        const std::string &id = league["id"].Text(), board = BoardOfAlliances(league);
        const int64_t end = Leagues::EndOf(league);
        if (board.empty() || ended.Has(id) || end < Now() - keptFor) continue;
        if (const int64_t settled = Leagues::SettledFrom(league); settled >= Now()) {
            next = std::min(next, settled + 1);
            continue;
        }
        NoteAll(documents, league, board);
        ended.Set(id, Json::Members{{"ended", end}});
    }
    documents.Make("shared", "ended leagues") = std::move(ended);
    return next;
}

const Json& Standings::Of(Documents& documents, const Json& player, const std::string& league)
{
    const Json& standing = ReadPartOf(documents, player, part)[league];
    return HasEnded(standing) ? standing : Call::nobody;
}

}
