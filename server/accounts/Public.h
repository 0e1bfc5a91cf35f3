// What everybody may know of players and clans: a short table of what others see, search and sort by. All else is the
// player's or the clan's own. So whatever a game adds to a profile stays hidden until it gets a row here.
#pragma once

#include "server/Query.h"

namespace Servers::Public {

/// What the table is about. Attributes of players and of clans may have the same name.
enum class Of
{
    Players,
    Clans
};

/// Returns those of the attributes that others see.
Json SeenIn(Of whom, const Json& attributes);
/// Whether anybody may search by the whole value of this attribute.
bool IsFound(Of whom, std::string_view attribute);
/// Whether anybody may search by this condition.
bool IsFound(Of whom, const Query& query);
/// Whether everybody may know this score, and sort by it: a general one, or one in a league, such as "Season_7:x11".
bool IsScore(std::string_view name);
/// Whether a score with this name counts in a league. Games may report any general score, so one with such a name is
/// left out of the league's boards.
bool IsOfLeague(std::string_view name);
/// Returns those of the scores that everybody may know.
Json ScoresIn(const Json& scores);

}
