// The keys of the machine's keyboard, as the system numbers and names them.
#pragma once

#include "engine/input/Key.h"

#include <optional>
#include <string>

namespace SystemKeys {

/// Returns the key that has this code in the system; absent for unknown codes.
std::optional<Key> KeyOf(int systemCode);
/// The label of the key on the player's own keyboard.
std::string PrintedOn(Key key);

}
