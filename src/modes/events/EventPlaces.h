// Pays the player for their place in an event once its league is over.
#pragma once

#include <cstdint>

class EventData;
class LeagueSource;

namespace EventPlaces {

/// Sends the prize to the player's inbox once the servers have told the player's final place; until then the place is
/// awaited.
void Pay(EventData& event, LeagueSource& source);
/// Continues an event that had only ended because the clock was wrong. Prizes for that end which the player hasn't
/// claimed are withdrawn.
void Reopen(EventData& event);

}
