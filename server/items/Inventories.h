// The inventories of players and clans. Replies to changes contain the changed item.
#pragma once

#include "server/accounts/Players.h"

#include <functional>

namespace Servers::Inventories {

Json ItemsOf(Documents& documents, const Json& owner);
Json Change(Documents& documents, Json& owner, const std::string& id, const std::function<void(Json& owned)>& change);
Json AddUnits(Documents& documents, Json& owner, const std::string& id, int64_t units, int sign);
/// Counts a gift for today, and returns whether the giver, a player or a clan, may still send it. The servers can't
/// tell whether its pieces were paid for, since that happens in games; but these send only a few a day.
bool MayGive(Documents& documents, const Json& giver, int64_t units);
Json GivesTooMuch(); // the refusal if not
/// Stores the giver's name with the receiver's item.
void NameGiver(Documents& documents, Json& taker, const std::string& id, const Json& giver);

/// Adds an item to the catalogue. Returns its id; empty if it has no name, or a known one.
std::string Enter(Documents& documents, Json item);

}
