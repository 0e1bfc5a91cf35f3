// Identifies this installation of the game, so that a restarted host is recognised.
#pragma once

#include <string>

namespace LocalMpInstallId {

/// 8 hexadecimal digits, made when first asked for and kept in the preferences.
std::string Value();

}
