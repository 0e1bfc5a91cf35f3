// Which leagues there are, and who takes part.
#include "server/Rooms.h"
#include "server/clans/Groups.h"

#include <algorithm>

namespace Servers {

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
}

}
