// The files "server.log" beside the servers' folder, into which systemd writes what the servers print. Most lines are
// games' reports, each with the names of the players on the device.
#pragma once

#include <string>
#include <vector>

namespace Servers::LogFiles {

/// Returns a player's name as reports have it: without spaces and "/", which stand between names.
std::string Written(std::string name);
/// Returns the lines that report what the player with these user names has done. With `removes`, removes them, too.
std::vector<std::string> LinesAbout(const std::string& serversFolder, const std::vector<std::string>& names,
                                    bool removes = false);

}
