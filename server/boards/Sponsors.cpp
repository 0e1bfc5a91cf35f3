// Sponsored events: leagues for which players enter their name, email address and phone number. These are stored here,
// together with the players' results.
#include "server/boards/Sponsors.h"

#include "engine/data/Text.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/boards/Leagues.h"
#include "server/boards/Winnings.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Servers {

static bool IsSponsored(const Json& league)
{
    return std::ranges::any_of(league["configs"]["custom"].AllItems(),
                               [](const Json& custom) { return custom["isSponsored"].Text() == "true"; });
}

static constexpr const char *sponsors = "sponsors", *winCount = "fightWinCount";
static constexpr const char* deleted = "deleted"; // when an entry is deleted
static constexpr int64_t keptFor = 8 * 7 * 86400; // seconds after the event's end, in which the prizes are sent

Documents::Keys KeysOfSponsors(const Json& entries)
{
    int64_t first = std::numeric_limits<int64_t>::max();
    for (const auto& [league, entry] : entries.AllMembers()) first = std::min(first, entry[deleted].Int64());
    return {{deleted, static_cast<double>(first)}};
}

/// Deletes what players have entered for events that ended eight weeks ago. Returns when this is due again.
static int64_t DropOld(Documents& documents)
{
    constexpr int64_t most = 100, often = 3600;
    const Documents::Condition isOver{deleted, "<", static_cast<double>(Now())};
    const std::vector<std::string> players = documents.IdsWhere(sponsors, {isOver}, most);
    for (const std::string& id : players) {
        Json entries = *documents.Find(sponsors, id);
        RemoveIf(entries,
                 [](const auto&, const Json& entry) { return entry.Has(deleted) && entry[deleted].Int64() < Now(); });
        // entries of earlier versions, which don't tell when to delete them
        for (const auto& [league, entry] : Json(entries).AllMembers())
            if (!entry.Has(deleted)) Member(entries, league).Set(deleted, Now() + keptFor);
        entries.Count() > 0 ? (void)(documents.Make(sponsors, id) = entries) : documents.Remove(sponsors, id);
    }
    return std::ssize(players) < most ? Now() + often : 0;
}

void Sponsors::NoteScore(Documents& documents, const Json& player, const std::string& league)
{
    if (!ReadPartOf(documents, player, sponsors)[league].Has(winCount)) return;
    const std::string board = league + ":" + Leagues::BoardsOf(documents, league)[0]["lb_id"].Text();
    const std::string score = Leagues::ScoreOf(documents, board).substr(league.size() + 1);
    Member(PartOf(documents, player, sponsors), league)
        .Set("score", Text::Exact(player["league_scores"][league][score].Double()));
}

/// Lowers the number of wins that a game has told to those for which there was time.
static void BoundWins(const Json& player, const Json& league, Json& kept)
{
    const double most = std::floor(Winnings::FightsIn(std::max(league["first"].Int64(), Winnings::JoinedAt(player))));
    kept.Set(winCount, Text::Exact(std::clamp(Text::ToDouble(kept[winCount].Text()).value_or(0.0), 0.0, most)));
}

/// Adds an operation that stores these fields of the request for a player in a sponsored league. With
/// `isFirst`, they are the player's first entry there; otherwise, players without an entry are refused.
static void KeepAbout(Operations& on, const std::string& path, std::vector<const char*> fields, bool isFirst)
{
    Route route("POST /qvgamesapi/" + path, Line("gameId"), Line("vxUserName"), Line("vxLeagueId"));
    for (const char* field : fields) route.Add(Line(field));
    if (isFirst) route.Add(Line("deviceId"));
    on.On(route, Who::IsChecked, [=](Call& call) {
        const Json* player = Players::Find(call.documents, "username", call["vxUserName"]);
        const Json league = Leagues::Find(call.documents, call["vxLeagueId"]);
        bool isSound =
            player && Players::IsTheirs(*player, call.device) && IsSponsored(league) && Leagues::Runs(league);
        for (const char* field : fields) isSound &= !call[field].empty();
        const std::string& id = league["id"].Text();
        if (!isSound || (!isFirst && !ReadPartOf(call.documents, *player, "sponsors").Has(id)))
            return HttpReply::Json(R"({"status":"error"})");
        Json& kept = Member(PartOf(call.documents, *player, "sponsors"), id);
        for (const char* field : fields) kept.Set(field, call[field]);
        kept.Set(deleted, Leagues::EndOf(league) + keptFor);
        if (!isFirst) {
            BoundWins(*player, league, kept);
            Sponsors::NoteScore(call.documents, *player, id);
        }
        return HttpReply::Json(R"({"status":"ok"})");
    });
}

void ServeSponsors(Operations& on)
{
    on.OnTime(DropOld);
    KeepAbout(on, "leaguePromo", {"name", "email", "mob"}, true);
    KeepAbout(on, "setLeaguePromoScore", {"score", "fightWinCount", "lbId", "totalFightTime"}, false);
}

}
