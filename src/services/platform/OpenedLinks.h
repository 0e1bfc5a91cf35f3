// Links that are opened while the game runs. The system starts the game's program for each: it hands the link to the
// game that has those saves, and ends.
#pragma once

#include <string>
#include <string_view>

namespace OpenedLinks {

/// Begins those that are this game's.
inline constexpr std::string_view scheme = "zplkravix://";

/// For the program's start; the folder is empty for the player's own. False where no game runs there.
bool HandOver(const std::string& dataFolder, const std::string& link);
/// The one that was handed over last; empty where there is none. It comes once.
std::string Take();

}
