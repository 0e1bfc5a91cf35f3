// Links that are opened while the game runs. The system starts the game's program for each link: it passes the link to
// the running game with the same saves, and ends.
#pragma once

#include <string>
#include <string_view>

namespace OpenedLinks {

/// The beginning of all links for this game.
inline constexpr std::string_view scheme = "zplkravix://";

/// Passes a link to a game that is running with that folder; an empty one stands for the player's own. Returns false if
/// there is no such game. Called at the program's start.
bool PassToRunningGame(const std::string& dataFolder, const std::string& link);
/// Returns the last link that was passed, and forgets it; empty if there is none.
std::string TakeLastLink();
}
