// What the player's place in an event is worth to him once its league is over.
#pragma once

#include <cstdint>

class EventData;
class LeagueSource;

namespace EventPlaces {

/// Once the servers have told how he stood when the league ended: until then his place is awaited. Although he may come
/// late, that is worth something: it waits in his inbox.
void Pay(EventData& event, LeagueSource& source);
/// A wrong clock had ended it, and is right again: he plays on. What he hasn't claimed of that end never was.
void Reopen(EventData& event);

}
