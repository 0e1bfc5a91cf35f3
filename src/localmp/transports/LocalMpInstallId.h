// An id of this installation of the game, by which other devices recognise a host that was restarted.
#pragma once

#include <string>

namespace LocalMpInstallId {

/// The id: 8 hexadecimal digits, which are created at the first call and stored in the preferences.
std::string Value();

}
