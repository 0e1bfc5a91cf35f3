// The keys of the machine's keyboard, as the system numbers and names them.
#pragma once

#include "engine/input/Key.h"

#include <optional>
#include <string>

namespace SystemKeys {

/// Nothing for those that we don't know.
std::optional<Key> KeyOf(int systemCode);
/// What the player's own keyboard calls the key that lies there.
std::string PrintedOn(Key key);

}
