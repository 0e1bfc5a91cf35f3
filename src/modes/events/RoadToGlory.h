// The road to glory: a wrestler with seven stars brings an event along, which he fights through alone. It begins when
// the player gets him, and never comes again. Here is its league; all else goes as with any event on a map. The
// game manager owns it.
#pragma once

#include "items/kinds/eCharacterNames.h"

#include <cstdint>
#include <map>
#include <string>

class Json;
class LeagueSource;

class RoadToGlory
{
public:
    /// Of the game that runs; without a game around, one of nobody.
    static RoadToGlory& Current();
    /// The id of the wrestler's league.
    static std::string IdFor(eCharacterNames wrestler) { return "RTG_" + EnumText(wrestler); }

    /// Wrestlers who have come since the last time set out on their roads.
    void Update(LeagueSource& source, int64_t now);

    Json Pack() const;
    bool Load(const Json& saved);

private:
    std::map<eCharacterNames, int64_t> m_begun; // in seconds since 1970
};
