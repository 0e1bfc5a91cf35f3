// Identifies this installation of the game, so that a restarted host is recognised. Also tells players without a name
// apart.
#pragma once

#include <string>
#include <string_view>

namespace LocalMpInstallId {

/// 8 hexadecimal digits. They stay the same until the data folder is copied to another computer.
std::string Value();
/// What Value returns on the computer with that id.
std::string On(std::string_view computer);

}
