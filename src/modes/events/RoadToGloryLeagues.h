// The road to glory: an event for a single wrestler with seven stars, in which nobody else may fight. It begins when
// the player gets the wrestler, and never comes again. This file makes its league; otherwise it works like any event on
// a map. The game manager owns it.
#pragma once

#include "items/kinds/eCharacterNames.h"

#include <cstdint>
#include <map>
#include <string>

class Json;
class LeagueSource;

class RoadToGloryLeagues
{
public:
    /// Returns the running game's object; without a game, one that has no wrestlers.
    static RoadToGloryLeagues& Current();
    /// The id of the wrestler's league.
    static std::string IdFor(eCharacterNames wrestler) { return "RTG_" + EnumText(wrestler); }

    /// Starts an event for each seven-star wrestler whom the player has got since the last call. Adds a league to
    /// `source` for each event that has begun, since events run as leagues.
    void AddLeagues(LeagueSource& source, int64_t now);

    Json Pack() const;
    bool Load(const Json& saved);

private:
    std::map<eCharacterNames, int64_t> m_begun; // when each wrestler's road began, in seconds since 1970
};
