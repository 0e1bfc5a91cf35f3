// The existing leagues, and taking part in them.
#include "server/boards/Leagues.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <map>

namespace Servers {

Json Leagues::BoardOf(Documents& documents, const std::string& name)
{
    const size_t colon = std::min(name.find(':'), name.size());
    for (const Json& board : BoardsOf(documents, name.substr(0, colon)).AllItems())
        if (name.substr(std::min(colon + 1, name.size())) == board["lb_id"].Text()) return board;
    return {};
}

/// Returns the name of a board's score, which its league gives as "league_scores['x11']".
std::string Leagues::ScoreOf(Documents& documents, const std::string& board)
{
    const size_t colon = board.find(':');
    if (colon == std::string::npos) return board; // a general score
    const std::vector<std::string> parts = Text::Split(BoardOf(documents, board)["lb_field"].Text(), "'");
    return StoredAs(documents, board.substr(0, colon)) + ":" + (parts.size() == 3 ? parts[1] : board.substr(colon + 1));
}

std::string Leagues::StoredAs(Documents& documents, const std::string& league)
{
    return When(documents, league) ? league : "?" + league;
}

/// Removes the data of other leagues until there is room for this one. First go the leagues that have ended, beginning
/// with the one that ended longest ago, measured by its own length; then unknown ones, for example of another game.
static Json& WithRoomFor(Documents& documents, Json& leagues, const std::string& league)
{
    if (leagues.Count() < Limits::leagues || leagues.Has(league)) return leagues;
    std::vector<std::tuple<bool, double, size_t, std::string>> over;
    for (const auto& [name, kept] : leagues.AllMembers()) {
        const auto when = Leagues::When(documents, name);
        if (when && Now() < when->ends) continue;
        const double ago = when ? static_cast<double>(Now() - when->ends) : 0.0;
        const double lasted = when ? static_cast<double>(std::max<int64_t>(when->ends - when->begins, 1)) : 1.0;
        over.emplace_back(!when, -ago / lasted, over.size(), name);
    }
    std::ranges::sort(over);
    for (size_t i = 0; i < over.size() && leagues.Count() >= Limits::leagues; ++i)
        leagues.Remove(std::get<std::string>(over[i]));
    return leagues;
}

Json& Leagues::ScoresIn(Documents& documents, Json& who, const std::string& league)
{
    return Member(WithRoomFor(documents, Member(who, "league_scores"), league), league);
}

// --- The form for games

static Json Told(const Json& league)
{
    const int64_t now = Now(), start = league["first"].Int64(), end = Leagues::EndOf(league);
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
            board.Set("user_rank", Json::Object()); // an empty object means that everybody may take part
            boards.Add(std::move(board));
        }
        config.Set("config_data", std::move(boards));
    }
    told.Set("config", std::move(configs));
    return told;
}

enum class Moment : int
{
    Past = -1, // leagues that are over; the numbers stand in replies in place of the remaining time
    Future = -2,
    Present = 0
};

static Json LeaguesAt(Documents& documents, Moment moment)
{
    Json found = Json::List();
    for (const Json& league : Leagues::All(documents)) {
        Json told = Told(league);
        const int64_t left = told["time_remaining"]["total_seconds"].Int64();
        if (std::min<int64_t>(left, 0) == static_cast<int64_t>(moment)) found.Add(std::move(told));
    }
    return Reply({{"count", found.Count()}, {"leagues", std::move(found)}});
}

static Json NoLeague() { return Refuse(-60001, "E_NO_LEAGUE_DATA_FOUND", "There is no such league."); }

// --- Groups

static std::string PlaceIn(const std::string& league, const std::string& type) { return league + " " + type; }

Documents::Keys Leagues::KeysOfGroup(const Json& group)
{
    Documents::Keys keys;
    if (group["members"].Count() < static_cast<size_t>(group["size"].Int64()))
        keys.push_back({"open", PlaceIn(group["league"].Text(), group["type"].Text())});
    if (group.Has("expires")) keys.push_back({"ends", group["expires"].Double()}); // older groups don't tell when
    return keys;
}

/// Returns the number of the address of a player, or of a clan's owner.
static double HomeOf(Documents& documents, const Json& who)
{
    const Json* player = who.Has("kind") ? Groups::OwnerOf(documents, who) : &who;
    return player ? Players::HomeOf(*player) : 0.0;
}

/// Returns a group with a free place for the player or clan; empty if there is none. Half of the places are the most
/// for one address, so that nobody competes only with accounts of their own.
static std::string OpenGroupFor(Documents& documents, const std::string& place, const Json& who)
{
    constexpr int64_t looksAt = 20;
    const double home = HomeOf(documents, who);
    for (const std::string& id : documents.IdsWhere("league group", {{"open", "=", place}}, looksAt)) {
        const Json& group = *documents.Find("league group", id);
        const auto isNeighbour = [&](const Json::Member& member) {
            const Json* other = documents.Find(who.Has("kind") ? "clan" : "player", member.first);
            return other && HomeOf(documents, *other) == home;
        };
        const int64_t most = std::max<int64_t>(group["size"].Int64() / 2, 1);
        if (std::ranges::count_if(group["members"].AllMembers(), isNeighbour) < most) return id;
    }
    return {};
}

/// Returns the group in which the player or clan competes in the league. If they are in no group yet, adds them to one.
/// Null if the league has no groups.
static Json GroupIn(Documents& documents, const Json& league, const std::string& type, Json& who)
{
    Json size;
    for (const Json& block : league["configs"]["segmentation"].AllItems())
        if (block.Has(type)) size = block[type]["segment_size"];
    if (size.Int64() <= 0) return {};
    const std::string& id = league["id"].Text();
    std::string own = who["league_groups"][id].Text();
    if (own.empty()) own = OpenGroupFor(documents, PlaceIn(id, type), who);
    if (own.empty()) {
        DropOver(documents, "league group");
        own = NewId();
    }
    Json& group = documents.Make("league group", own);
    if (group.Count() == 0)
        group = Json::Members{{"id", own}, {"league", id}, {"type", type}, {"size", size}, {"members", Json::Object()}};
    group.Set("expires", Leagues::EndOf(league) + Leagues::askedFor);
    Member(group, "members").Set(IdOf(who), TimeText());
    WithRoomFor(documents, Member(who, "league_groups"), id).Set(id, own);

    Json told = Json::Members{{"segment_id", own}, {"evt_id", id}, {"member_type", type}, {"created_at", TimeText()}};
    told.Set("is_full", group["members"].Count() >= static_cast<size_t>(size.Int64()));
    Json members = Json::List();
    for (const auto& [member, since] : group["members"].AllMembers())
        if (const Json* one = documents.Find(type == "user" ? "player" : "clan", member))
            members.Add(type == "user" ? Players::Flat(*one) : Groups::Told(documents, *one));
    told.Set("members", std::move(members));
    return Reply({{"segment", std::move(told)}});
}

/// Lets a player join a league, or the player's whole clan, whose other members are then informed.
static Json JoinLeague(Call& call)
{
    const std::string &id = call.parts[0], &mode = call["mode"];
    const Json league = Leagues::Find(call.documents, id);
    if (league.IsNull()) return NoLeague();
    const bool isOfGroup = mode == "groups:clan";
    const Json* player = isOfGroup ? Players::Named(call.documents, call.Parsed("caller")) : Players::Named(call);
    if (!player || !Players::IsTheirs(*player, call.device)) return Groups::Denied("That is somebody else.");
    const Json* group = isOfGroup ? Groups::Find(call.documents, call["id"]) : nullptr;
    if (isOfGroup && (!group || !Groups::IsIn(*group, *player)))
        return Groups::Denied("The player can't join for this group.");
    Json& who = ToChange(call.documents, isOfGroup ? *group : *player);
    if (!Member(who, "leagues").Has(id)) {
        if (isOfGroup && !Groups::May(*group, *player, "initiate_event"))
            return Groups::Denied("The player can't join for this group.");
        WithRoomFor(call.documents, Member(who, "leagues"), id).Set(id, TimeText());
        Json custom = Json::Members{{"event_id", id}, {"event_type", "league"}};
        if (isOfGroup) {
            custom.Set("group", Json::Members{{"group_id", who["id"]}, {"group_type", who["kind"]}});
            Groups::TellMembers(call.documents, who, Json::Members{{"msg", "event_joined"}, {"custom", custom}});
        }
    }
    Json reply = GroupIn(call.documents, league, isOfGroup ? mode : "user", who);
    return reply.IsNull() ? Json::Object() : reply;
}

/// Adds a hash of the league's description. A game sends back the hashes that it knows, and so gets only what is new.
static Json WithCode(Json league)
{
    Json lasting = league; // the league without its remaining time, which always changes
    lasting.Remove("time_remaining");
    league.Set("leagueHashCode", Encoding::ToHex(Digest::Sha1(lasting.Write())));
    return league;
}

/// The leagues of the second service, see below. They are the same for all games, thousands of which may ask in the
/// same second, so they are only made once a second.
class LeagueLists
{
public:
    /// Returns those of the leagues that the game doesn't know yet, or only in an older version, as the text of a
    /// reply. It also has the ids of all leagues that take place, so that games drop those that were cancelled.
    std::string NewsOf(Documents& documents, Moment moment, const Json& known)
    {
        std::string news;
        int count = 0;
        for (const League& league : At(documents, moment)) {
            if (known[league.id].Text() == league.code) continue;
            news += (count++ == 0 ? "" : ",") + league.text;
        }
        return R"({"count":)" + std::to_string(count) + R"(,"leagues":[)" + news + R"(],"valid":)" +
               m_lists[moment].valid + R"(,"status":"ok"})";
    }

private:
    struct League
    {
        std::string id, code, text;
    };
    struct List
    {
        int64_t time = 0;
        int table = 0;
        std::vector<League> leagues = {};
        std::string valid = {}; // ids of all leagues, as JSON
    };

    const std::vector<League>& At(Documents& documents, Moment moment)
    {
        List& list = m_lists[moment];
        if (list.time == Now() && list.table == Leagues::timesReplaced) return list.leagues;
        const Documents::ForAll all(documents);
        list = {.time = Now(), .table = Leagues::timesReplaced};
        const Json leagues = LeaguesAt(documents, moment);
        for (const Json& each : leagues["leagues"].AllItems()) {
            const Json league = WithCode(each);
            list.leagues.push_back({league["league_id"].Text(), league["leagueHashCode"].Text(), league.Write()});
        }
        Json valid = Json::List();
        for (const Json& league : Leagues::All(documents)) valid.Add(league["id"]);
        list.valid = valid.Write();
        return list.leagues;
    }

    std::map<Moment, List> m_lists;
};

/// The game also asks for leagues at a second service, which returns the same data in another form.
static void ServeLeagueService(Operations& on)
{
    const auto answer = [](Json reply) {
        reply.Set("status", reply.Has("error") ? "error" : "ok");
        return HttpReply::Json(reply.Write());
    };
    const auto lists = std::make_shared<LeagueLists>();
    const std::vector<Field> game = {Line("gameId"), Line("uniqueId"), Line("version"), Line("appId")};
    constexpr size_t mostLeagues = 5000; // a game knows all in which its player has taken part
    const Field known = Line("*").Times(mostLeagues);
    const std::vector<Field> player = {Data("criteria", 200, 3), Object("existingLeagues", {known}),
                                       Object("leagueHashCode", {known})};
    const Field count = Line("count"), since = Line("expiredDurationSec");
    for (const auto& [route, moment] : {std::pair(Route("fetchRunningLeague"), Moment::Present),
                                        {Route("fetchUpcomingLeague", count), Moment::Future},
                                        {Route("fetchExpiredLeague", count, since), Moment::Past}})
        on.On({"POST /qvgamesapi/" + route.path, game, player, route.fields}, [=](Call& call) {
            return HttpReply::Json(lists->NewsOf(call.documents, moment, call.Parsed("leagueHashCode")));
        });
    on.On({"GET /qvgamesapi/getLeagueInfo/*/*", Line("gameId"), Line("appId")}, [=](Call& call) {
        const Json league = Leagues::Find(call.documents, call.parts[1]);
        return answer(league.IsNull() ? NoLeague() : Reply({{"league", WithCode(Told(league))}}));
    });
}

void ServeLeagues(Operations& on)
{
    on.For("GET leagues/*/*/running", [](Call& call) { return LeaguesAt(call.documents, Moment::Present); });
    on.For({"GET leagues/*/*/future", Pages()}, [](Call& call) { return LeaguesAt(call.documents, Moment::Future); });
    on.For("GET leagues/*", [](Call& call) {
        const Json league = Leagues::Find(call.documents, call.parts[0]);
        return league.IsNull() ? NoLeague() : Reply({{"league", Told(league)}});
    });
    on.For({"POST leagues/*/join", Player(), Object("caller", Player())}, Who::IsChecked, JoinLeague);
    ServeLeagueService(on);
}

}
