// How players stand in leagues: each keeps his own scores there, and boards rank them. A board's name is that of its
// league and of its score, with a colon between.
#include "engine/data/Text.h"
#include "server/Rooms.h"
#include "server/clans/Groups.h"

#include <algorithm>

namespace Servers {

// --- Boards

static constexpr const char* field = "score";

/// Some places of it, the best at 0.
static Json RowsOf(Documents& documents, const Ranking& ranking, int64_t from, int64_t count)
{
    constexpr int64_t most = 200;
    const auto size = static_cast<int64_t>(ranking.Count());
    const int64_t start = std::clamp<int64_t>(from, 0, size);
    const int64_t end = std::min(size, start + std::clamp<int64_t>(count, 0, most));
    Json rows = Json::List();
    for (int64_t place = start; place < end; ++place) {
        const Ranking::Entry entry = ranking.At(static_cast<size_t>(place));
        const Json* player = Players::Read(documents, documents.IdOf(entry));
        Json& row = rows.Add(Json::Members{{"rank", place + 1}, {field, entry.score}, {"delta", 0}});
        row.Set("user", player ? Players::Shown(*player) : Json());
    }
    return rows;
}

static Json Totals(const Ranking& ranking)
{
    return Json::Members{{"total_entries", ranking.Count()}, {"total_score", ranking.Sum()}};
}

static Json OwnRow(Documents& documents, const std::string& board, const Json& player)
{
    const auto own = documents.EntryOf("player", board, IdOf(player));
    if (!own) return Json::Object();
    const size_t place = documents.RankingOf("player", board).PlaceOf(*own);
    return Json::Members{{"rank_global", place + 1}, {field, own->score}, {"global_delta", 0}};
}

static Json AsReply(Json board) { return Reply({{"leaderboards", Reply({{field, std::move(board)}})}}); }

static void ServeBoards(Operations& on)
{
    on.For("GET leaderboards", [](Call& call) {
        const Ranking& ranking = call.documents.RankingOf("player", call["lb_id"]);
        Json board = Totals(ranking);
        board.Set("all", RowsOf(call.documents, ranking, call.Number("start"), call.Number("limit", 50)));
        return AsReply(std::move(board));
    });
    on.AboutPlayer("GET leaderboards/user/*/*", [](Call& call) {
        const Ranking& ranking = call.documents.RankingOf("player", call["lb_id"]);
        Json board = Totals(ranking);
        board.Set("you", OwnRow(call.documents, call["lb_id"], call.player));
        board.Set("global", RowsOf(call.documents, ranking, call.Number("start"), call.Number("limit", 50)));
        board.Set("friends", Json::List());
        return AsReply(std::move(board));
    });
    on.AboutPlayer("GET leaderboards/user/*/*/*/entry", [](Call& call) {
        Json reply = Totals(call.documents.RankingOf("player", call.parts[2]));
        reply.Set("you", OwnRow(call.documents, call.parts[2], call.player));
        return reply;
    });
    on.AboutPlayer("GET leaderboards/user/*/*/*/nearby", [](Call& call) {
        const Ranking& ranking = call.documents.RankingOf("player", call.parts[2]);
        const Json own = OwnRow(call.documents, call.parts[2], call.player);
        const int64_t place = own["rank_global"].Int64(1) - 1;
        const int64_t higher = call.Number("higher", 2), lower = call.Number("lower", 2);
        Json board = Totals(ranking);
        board.Set("global", RowsOf(call.documents, ranking, place - higher, higher + lower + 1));
        board.Set("top", RowsOf(call.documents, ranking, 0, call.Number("top", 10)));
        board.Set("you", own);
        return AsReply(std::move(board));
    });
    on.ForDevelopers("POST leaderboards/clear", [](Call& call) {
        const std::string& board = call["lb_id"];
        const size_t colon = std::min(board.rfind(':'), board.size());
        const std::string league = board.substr(0, colon), name = board.substr(std::min(colon + 1, board.size()));
        const Ranking& ranking = call.documents.RankingOf("player", board);
        for (size_t place = 0; place < ranking.Count(); ++place) {
            Json& player = *call.documents.Change("player", call.documents.IdOf(ranking.At(place)));
            Json& scores = Member(Member(player, "league_scores"), league);
            if (call["action"] == "reset")
                scores.Set(name, Text::ToDouble(call["reset_score"]).value_or(0.0));
            else
                scores.Remove(name);
        }
        return Json::Object();
    });
}

// --- Leagues

static Json LeagueOf(const Json& league)
{
    const int64_t now = Now(), start = league["first"].Int64(), end = start + league["lastsHours"].Int64() * 3600;
    Json told = Json::Members{{"league_id", league["id"]}, {"start_time_timestamp", start}};
    for (const char* text : {"name", "description"}) told.Set(text, league[text]);
    told.Set("end_time_timestamp", end);
    told.Set("time_remaining", Json::Members{{"total_seconds", now < start ? -2 : now < end ? end - now : -1}});
    Json configs = Json::List();
    for (const auto& [type, data] : league["configs"].AllMembers()) {
        Json& config = configs.Add(Json::Members{{"config_type", type}, {"config_data", data}});
        if (type != "leaderboards") continue;
        Json boards = Json::List();
        for (Json board : data.AllItems()) {
            board.Set("lb_id", league["id"].Text() + ":" + board["lb_id"].Text());
            board.Set("total_entries", 1);
            board.Set("user_rank", Json::Object()); // everybody may take part
            boards.Add(std::move(board));
        }
        config.Set("config_data", std::move(boards));
    }
    told.Set("config", std::move(configs));
    return told;
}

static const Json::Items& Leagues(Documents& documents)
{
    const Json* all = documents.Find("shared", "leagues");
    return (all ? *all : Call::nobody).AllItems();
}

static const Json* FindLeague(Documents& documents, const std::string& id)
{
    const Json::Items& all = Leagues(documents);
    const auto found = std::ranges::find_if(all, [&](const Json& league) { return league["id"].Text() == id; });
    return found == all.end() ? nullptr : &*found;
}

static Json LeaguesWhere(Documents& documents, bool isRunning)
{
    Json found = Json::List();
    for (const Json& league : Leagues(documents)) {
        Json told = LeagueOf(league);
        const int64_t left = told["time_remaining"]["total_seconds"].Int64();
        if (isRunning ? left > 0 : left < -1) found.Add(std::move(told));
    }
    return Reply({{"count", found.Count()}, {"leagues", std::move(found)}});
}

static Json NoLeague() { return Refuse(-60001, "E_NO_LEAGUE_DATA_FOUND", "There is no such league."); }

/// By himself, or for his clan, whose other members hear of it.
static Json JoinLeague(Call& call)
{
    constexpr std::string_view ofGroups = "groups:";
    const std::string &id = call.parts[0], &mode = call["mode"];
    if (!FindLeague(call.documents, id)) return NoLeague();
    const bool isOfGroup = mode.starts_with(ofGroups);
    Json* player = isOfGroup ? Players::Named(call.documents, call.Parsed("caller")) : Players::Named(call);
    if (!player || !Players::IsTheirs(*player, call.device)) return Groups::Denied("That is somebody else.");
    if (!isOfGroup) return Member(*player, "leagues").Set(id, TimeText()), Json::Object();

    Json* group = Groups::Find(call.documents, mode.substr(ofGroups.size()), call["id"]);
    if (!group || !Groups::IsIn(*group, *player) || !Groups::May(*group, *player, "initiate_event"))
        return Groups::Denied("He can't join for them.");
    Json& joined = Member(*group, "leagues");
    if (joined.Has(id)) return Json::Object();
    joined.Set(id, TimeText());
    Json custom = Json::Members{{"event_id", id}, {"event_type", "league"}};
    custom.Set("group", Json::Members{{"group_id", (*group)["id"]}, {"group_type", (*group)["kind"]}});
    Groups::TellMembers(call.documents, *group, Json::Members{{"msg", "event_joined"}, {"custom", std::move(custom)}});
    return Json::Object();
}

void ServeLeagues(Operations& on)
{
    on.For("GET leagues/*/*/running", [](Call& call) { return LeaguesWhere(call.documents, true); });
    on.For("GET leagues/*/*/future", [](Call& call) { return LeaguesWhere(call.documents, false); });
    on.For("GET leagues/*", [](Call& call) {
        const Json* league = FindLeague(call.documents, call.parts[0]);
        return league ? Reply({{"league", LeagueOf(*league)}}) : NoLeague();
    });
    on.For("POST leagues/*/join", JoinLeague);
    ServeBoards(on);
}

}
