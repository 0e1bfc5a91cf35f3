// Identifies this installation of the game, so that a restarted host is recognised.
#pragma once

#include <string>

namespace LocalMpInstallId {

/// 8 hexadecimal digits, created at the first call and stored in the preferences.
std::string Value();

}
