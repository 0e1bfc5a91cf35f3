// What real games send, compared with what the servers take.
#pragma once

#include "server/GameServers.h"

#include <set>
#include <string>

namespace SentByGames {

/// Returns a line for each operation, and one for each of its fields: "POST /news", "POST /news language".
std::set<std::string> Taken(const GameServers& servers);
/// Adds a game's request to the file that the environment names: SENT=FILE. Without it, does nothing.
void Note(const GameServers& servers, const HttpRequest& request);

}
