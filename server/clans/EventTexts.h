// What members' games may write for their whole alliance about its events in sets, and about boosts. The servers don't
// decide how an event goes. But they know the time, who may begin a set, and who has won a boost: nobody can end a set
// early, change its maps, write its reward before its end, or start a boost that nobody has won.
#pragma once

#include "server/Call.h"

#include <map>

namespace Servers::EventTexts {

/// Returns what the text under a key becomes when a member's game sends another one, or an empty one to delete it;
/// absent if it simply becomes what was sent. `kept` has the stored texts. Members tell what they have done themselves;
/// all others' results, and what the alliance has reached together, stay.
std::optional<std::string> TextAfter(const Call& call, const Json& kept, const std::string& key,
                                     const std::string& sent);
/// Whether texts that a member's game has sent can be true. `kept` has the stored ones; `mayBegin`: whether the member
/// may begin sets.
bool ArePossible(Documents& documents, const Json& kept, const Json& sent, bool mayBegin);

/// Returns the highest price, by currency, of the set that begins with the sent texts; empty if none does.
std::map<std::string, double> PriceOf(Documents& documents, const Json& kept, const Json& sent);

}
