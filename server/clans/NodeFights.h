// The fights of an alliance's members for the nodes of an event's maps. Games compute the fights. But no game begins
// one without the node's lock, and the servers know when a member has taken it. So each lock brings one result at most,
// none comes sooner than a fight can last, and nobody has more results than there was time for.
#pragma once

#include "engine/data/Json.h"

#include <string>

namespace Servers::NodeFights {

/// Notes in a member's record that the member has the lock of a node, and may fight there. `isNew`: the member hasn't
/// had it before.
void Begin(Json& membership, const std::string& node, bool isNew);
/// Whether the member can have fought for the node by now, and hasn't told the result yet. `isForgotten`: the servers
/// may have forgotten the lock.
bool CanBeOver(const Json& membership, const std::string& node, bool isForgotten);
/// Notes that the result of the member's fight for the node is known.
void End(Json& membership, const std::string& node);

}
