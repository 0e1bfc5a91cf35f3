// Who has how many of which item. Owners are players and clans; replies have an item as it is then.
#pragma once

#include "server/accounts/Players.h"

#include <functional>

namespace Servers::Inventories {

Json ItemsOf(Documents& documents, const Json& owner);
Json Change(Documents& documents, Json& owner, const std::string& id, const std::function<void(Json& owned)>& change);
Json AddUnits(Documents& documents, Json& owner, const std::string& id, int64_t units, int sign);
/// It lies with the item for whoever gets it.
void NameGiver(Documents& documents, Json& taker, const std::string& id, const Json& giver);

/// Adds an item to the catalogue. Returns its id; empty where there is one of that name, or it has none.
std::string Enter(Documents& documents, Json item);

}
