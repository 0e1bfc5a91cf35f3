#include "server/accounts/Public.h"

#include "engine/data/Text.h"

#include <algorithm>
#include <array>
#include <span>

namespace Servers {

namespace {

enum class Search
{
    No,
    ByAll, // by the whole value
    ByPart // also by its beginning or, for clans, any part of it
};

struct Row
{
    std::string_view attribute;
    bool isSeen;
    Search search = Search::No;
};

constexpr Row ofPlayers[] = {
    {"username", true, Search::ByPart},
    {"former_names", true},
    {"vxid", true, Search::ByAll},
    {"deviceid", false, Search::ByAll}, // the id of an account without a user name; not that of a device
    // The displayed name. Games expect it as "first_name", too, and choose between the names by the two last ones. The
    // name with which the player signs in is none of them.
    {"name", true, Search::ByPart},
    {"first_name", true, Search::ByPart},
    {"display_name", true},
    {"uType", true},
    // what the game shows of others: their successes, team, alliance and flag
    {"extras", true},
    {"customData", true},
    {"clanMiscData", true},
    {"country", true},
    {"qv_game_name", true}};

constexpr Row ofClans[] = {{"name", true, Search::ByPart},
                           {"membership", true, Search::ByAll},
                           {"attributes.tag", false, Search::ByPart},
                           {"attributes.country", false, Search::ByAll},
                           {"tag", true},
                           {"country", true},
                           {"customData", true}, // the crest
                           {"extras", true},
                           {"joinCriteria", true},
                           {"leaveCriteria", true}};

/// General scores. "x12" isn't among them: it is the money that a player has spent.
constexpr auto scores = std::to_array<std::string_view>({"level",
                                                         "rank",
                                                         "xp",
                                                         "hp",
                                                         "rp",
                                                         "days",
                                                         "wins",
                                                         "losses",
                                                         "played",
                                                         "active_wins",
                                                         "active_losses",
                                                         "passive_wins",
                                                         "passive_losses",
                                                         "x1",
                                                         "x2",
                                                         "x3",
                                                         "x4",
                                                         "x5",
                                                         "x6",
                                                         "x7",
                                                         "x8",
                                                         "x9",
                                                         "x10",
                                                         "x11",
                                                         "x13",
                                                         "x14",
                                                         "x15",
                                                         "x16",
                                                         "x17",
                                                         "x18",
                                                         "x19",
                                                         "x20",
                                                         "e1",
                                                         "e2",
                                                         "e3",
                                                         "e4",
                                                         "e5"});
/// Beginning of the scores of a wrestler in cage tournaments, whose wins all games count together.
constexpr std::string_view ofSuperstars = "vh_superstar_ph";

Row RowOf(Public::Of whom, std::string_view attribute)
{
    const std::span<const Row> rows = whom == Public::Of::Players ? std::span<const Row>(ofPlayers) : ofClans;
    const auto found = std::ranges::find(rows, attribute, &Row::attribute);
    return found == rows.end() ? Row{attribute, false} : *found;
}

template <class Test> Json Only(const Json& object, Test test)
{
    Json::Members members = object.AllMembers();
    std::erase_if(members, [&](const Json::Member& member) { return !test(member.first); });
    return members;
}

}

Json Public::SeenIn(Of whom, const Json& attributes)
{
    return Only(attributes, [&](const std::string& name) { return RowOf(whom, name).isSeen; });
}

bool Public::IsFound(Of whom, std::string_view attribute) { return RowOf(whom, attribute).search != Search::No; }

bool Public::IsFound(Of whom, const Query& query)
{
    if (query.sign == "=") return IsFound(whom, query.name);
    if (query.sign.starts_with('~')) return RowOf(whom, query.name).search == Search::ByPart;
    return IsScore(query.name) || (whom == Of::Clans && query.name == "member_count");
}

bool Public::IsScore(std::string_view name)
{
    return IsOfLeague(name) || name.starts_with(ofSuperstars) || std::ranges::count(scores, name) > 0;
}

bool Public::IsOfLeague(std::string_view name) { return Text::Contains(name, ":"); }

Json Public::ScoresIn(const Json& scores) { return Only(scores, IsScore); }

}
