// How players stand in leagues: each keeps his own scores there, and boards rank them. A board's name is that of its
// league and of its score, with a colon between.
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "support/servers/BackendServer.h"

#include <algorithm>

// Splits at the last colon, so a league's own name may hold colons: "cup:a:wins" is the score
// "wins" in the league "cup:a". Rank and the clearing of a board take null from here to mean that
// the player isn't on that board.
static const Json& ScoreOn(const Json& player, const std::string& board)
{
    // Without a colon rfind gives npos, which min turns into the length. "cup" then means the
    // league "cup" and a score with an empty name; the second min is needed because substr(4) of
    // three letters would throw.
    const size_t colon = std::min(board.rfind(':'), board.size());
    return player["league_scores"][board.substr(0, colon)][board.substr(std::min(colon + 1, board.size()))];
}

/// The best first, with their places.
std::vector<BackendServer::Place> BackendServer::Rank(const std::string& board) const
{
    // The places point into m_players instead of copying players, so they may be used only while
    // the operation still holds m_lock.
    std::vector<Place> places;
    for (const auto& [id, player] : m_players)
        if (const Json& score = ScoreOn(player, board); !score.IsNull()) places.push_back({&player, score.Double()});
    // Equal scores stay in the order of m_players, and each still gets a place of its own: 30, 20,
    // 20 become the places 1, 2 and 3.
    std::ranges::stable_sort(places, std::greater(), &Place::score);
    for (size_t i = 0; i < places.size(); ++i) places[i].rank = static_cast<int64_t>(i) + 1;
    return places;
}

// This names both a row's own score and, in page below, the member that wraps a whole board.
static constexpr const char* field = "score";

// Ranks were given over the whole board, so the rows of a part keep their true places. Shown
// leaves private attributes out of what is told of each player.
static Json RowsOf(std::span<const BackendServer::Place> places)
{
    Json rows = Json::List();
    for (const BackendServer::Place& place : places) {
        Json& row = rows.Add(Json::Members{{"rank", place.rank}, {field, place.score}, {"delta", 0}});
        row.Set("user", BackendServer::Shown(*place.player));
    }
    return rows;
}

// Counts and sums the whole board, even where only a part of its rows is sent.
static Json Totals(const std::vector<BackendServer::Place>& places)
{
    double sum = 0.0;
    for (const BackendServer::Place& place : places) sum += place.score;
    return Json::Members{{"total_entries", places.size()}, {"total_score", sum}};
}

// Looks for the player by address, not by id, so it must be given the very entry of m_players that
// Rank saw; a copy would never be found. Whoever has no score there gets an empty object.
static Json OwnRow(const std::vector<BackendServer::Place>& places, const Json& player)
{
    const auto own = std::ranges::find(places, &player, &BackendServer::Place::player);
    if (own == places.end()) return Json::Object();
    return Json::Members{{"rank_global", own->rank}, {field, own->score}, {"global_delta", 0}};
}

// Cuts a window out of the board and never reaches beyond it. Of 10 places, from 8 and count 5
// give the last two; a negative count gives none. The span refers to places, which must outlive
// it.
static std::span<const BackendServer::Place> Part(const std::vector<BackendServer::Place>& places, int64_t from,
                                                  int64_t count)
{
    const auto size = static_cast<int64_t>(places.size());
    // A start before the first place moves to 0 without shortening the count: from -2 and count 5
    // still give five rows.
    const int64_t start = std::clamp<int64_t>(from, 0, size), end = std::clamp<int64_t>(start + count, start, size);
    return std::span(places).subspan(static_cast<size_t>(start), static_cast<size_t>(end - start));
}

// Turns a league as it is configured into what the game is told at the moment now. The league
// itself stays unchanged, since everything is set on copies.
static Json LeagueOf(const Json& league, int64_t now)
{
    // Times are in seconds and the length in hours: first 1000 and lastsHours 2 end at 8200.
    const int64_t start = league["first"].Int64(), end = start + league["lastsHours"].Int64() * 3600;
    Json told = Json::Members{{"league_id", league["id"]}, {"start_time_timestamp", start}};
    for (const char* text : {"name", "description"}) told.Set(text, league[text]);
    told.Set("end_time_timestamp", end);
    // The number also tells the state: -2 before the start, -1 from the end on, and between them
    // the seconds left, which are at least 1. The routes for running and future leagues choose by
    // these values.
    told.Set("time_remaining", Json::Members{{"total_seconds", now < start ? -2 : now < end ? end - now : -1}});
    Json configs = Json::List();
    for (const auto& [type, data] : league["configs"].AllMembers()) {
        Json& config = configs.Add(Json::Members{{"config_type", type}, {"config_data", data}});
        if (type != "leaderboards") continue;
        Json boards = Json::List();
        // Each board is copied on purpose, as it is changed here. The board "wins" of the league
        // "cup" becomes "cup:wins", the form that ScoreOn takes apart again.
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

// Operations already run under m_lock, which For takes for them; this is called from outside of
// them and has to take it itself.
void BackendServer::SetLeagues(Json leagues)
{
    std::lock_guard guard(m_lock);
    m_leagues = std::move(leagues);
}

// Hands isMeant the same total_seconds that the game will see, so the marks -2 and -1 count there
// too. It relies on the caller for the lock.
Json BackendServer::LeaguesWhere(const std::function<bool(double remaining)>& isMeant) const
{
    Json found = Json::List();
    for (const Json& league : m_leagues.AllItems()) {
        Json told = LeagueOf(league, DateTime::UtcNow().UnixSeconds());
        if (isMeant(told["time_remaining"]["total_seconds"].Double())) found.Add(std::move(told));
    }
    // The count must stand before the list: braces are evaluated from left to right, and
    // afterwards found has been moved from.
    return Reply({{"count", found.Count()}, {"leagues", std::move(found)}});
}

/// By himself, or for his clan, whose other members hear of it.
Json BackendServer::JoinLeague(Call& call)
{
    constexpr std::string_view ofGroups = "groups:";
    const std::string &id = call.parts[0], &mode = call["mode"];
    const auto isMeant = [&](const Json& league) { return league["id"].Text() == id; };
    if (std::ranges::none_of(m_leagues.AllItems(), isMeant))
        return Refuse(-60001, "E_NO_LEAGUE_DATA_FOUND", "There is no such league.");
    // For a group, as with the mode "groups:clan", mode and id name the group, and the player who
    // asks stands in the field "caller" as JSON. Otherwise mode and id are the player's own.
    const bool isOfGroup = mode.starts_with(ofGroups);
    const Json caller = Json::Parse(call["caller"]).ValueOr(Json());
    Json* player = isOfGroup ? Find(caller["mode"].Text(), caller["id"].Text()) : Find(mode, call["id"]);
    if (!player || !IsTheirs(*player, call.device)) return Denied("That is somebody else.");
    Json* group = isOfGroup ? FindGroup(mode.substr(ofGroups.size()), call["id"]) : nullptr;
    // The group must exist, be the one this player belongs to for its kind, and let him start
    // events. The test for null comes first because the others read from the group.
    if (isOfGroup &&
        !(group && group == GroupOf(*player, (*group)["kind"].Text()) && May(*group, *player, "initiate_event")))
        return Denied("He can't join for them.");
    Json& joined = Member(isOfGroup ? *group : *player, "leagues");
    // Joining again changes nothing: the first time stays, and the members aren't told twice.
    if (joined.Has(id)) return Json::Object();
    joined.Set(id, TimeText());
    // This route is registered with For, which saves nothing, so the player has to be kept here
    // and the group further down.
    if (!isOfGroup) return Keep(*player), Json::Object();
    Json custom = Json::Members{{"event_id", id}, {"event_type", "league"}};
    custom.Set("group", Json::Members{{"group_id", (*group)["id"]}, {"group_type", (*group)["kind"]}});
    TellMembers(*group, Json::Members{{"msg", "event_joined"}, {"custom", std::move(custom)}});
    KeepGroup((*group)["id"].Text());
    return Json::Object();
}

void BackendServer::ServeLeagues()
{
    // Above 0 means that seconds are left; below -1 in the next route lets through only the -2 of
    // leagues that haven't begun.
    For("GET leagues/*/*/running", [this](Call&) { return LeaguesWhere([](double left) { return left > 0.0; }); });
    For("GET leagues/*/*/future", [this](Call&) { return LeaguesWhere([](double left) { return left < -1.0; }); });
    For("GET leagues/*", [this](Call& call) {
        for (const Json& league : m_leagues.AllItems())
            if (league["id"].Text() == call.parts[0])
                return Reply({{"league", LeagueOf(league, DateTime::UtcNow().UnixSeconds())}});
        return Refuse(-60001, "E_NO_LEAGUE_DATA_FOUND", "There is no such league.");
    });
    For("POST leagues/*/join", [this](Call& call) { return JoinLeague(call); });
    // A field that is missing or isn't a number counts as the default.
    const auto number = [](const Call& call, const char* name, int64_t otherwise) {
        return Text::ToInt64(call[name]).value_or(otherwise);
    };
    const auto page = [](Json board) { return Reply({{"leaderboards", Reply({{field, std::move(board)}})}}); };
    For("GET leaderboards", [=, this](Call& call) {
        const std::vector<Place> places = Rank(call["lb_id"]);
        Json board = Totals(places);
        board.Set("all", RowsOf(Part(places, number(call, "start", 0), number(call, "limit", 50))));
        return page(std::move(board));
    });
    // The first two parts name the player, whom AboutPlayer has found already; that is why the
    // board is the third part in the routes below.
    AboutPlayer("GET leaderboards/user/*/*", [=, this](Call& call) {
        const std::vector<Place> places = Rank(call["lb_id"]);
        Json board = Totals(places);
        board.Set("you", OwnRow(places, call.player));
        board.Set("global", RowsOf(Part(places, number(call, "start", 0), number(call, "limit", 50))));
        board.Set("friends", Json::List());
        return page(std::move(board));
    });
    AboutPlayer("GET leaderboards/user/*/*/*/entry", [this](Call& call) {
        const std::vector<Place> places = Rank(call.parts[2]);
        Json reply = Totals(places);
        reply.Set("you", OwnRow(places, call.player));
        return reply;
    });
    AboutPlayer("GET leaderboards/user/*/*/*/nearby", [=, this](Call& call) {
        const std::vector<Place> places = Rank(call.parts[2]);
        const Json own = OwnRow(places, call.player);
        const int64_t higher = number(call, "higher", 2), lower = number(call, "lower", 2);
        Json board = Totals(places);
        // Places count from 1 and Part from 0. Rank 10 with two on either side starts at 7 and
        // takes 5 rows, the ranks 8 to 12. Rank 1 starts at -2, which Part makes 0, so five rows
        // come still. Whoever has no rank is treated as the first.
        board.Set("global", RowsOf(Part(places, own["rank_global"].Int64(1) - 1 - higher, higher + lower + 1)));
        board.Set("top", RowsOf(Part(places, 0, number(call, "top", 10))));
        board.Set("you", own);
        return page(std::move(board));
    });
    ForDevelopers("POST leaderboards/clear", [this](Call& call) {
        const std::string& board = call["lb_id"];
        const size_t colon = std::min(board.rfind(':'), board.size());
        for (auto& [id, player] : m_players) {
            // Players who aren't on the board are passed over, so that Member doesn't create empty
            // leagues for them and their files aren't written.
            if (ScoreOn(player, board).IsNull()) continue;
            Json& scores = Member(Member(player, "league_scores"), board.substr(0, colon));
            // A reset leaves the player on the board with the given score, or 0; any other action
            // removes the score, and with it his place.
            if (call["action"] == "reset")
                scores.Set(board.substr(colon + 1), Text::ToDouble(call["reset_score"]).value_or(0.0));
            else
                scores.Remove(board.substr(colon + 1));
            Keep(player);
        }
        return Json::Object();
    });
}
