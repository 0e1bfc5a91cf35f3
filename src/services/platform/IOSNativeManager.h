// Calls into the iOS side of the game.
#pragma once

#include <string>

// At rest: the bridge to iOS. Every question gets the answer of one that isn't there.
namespace IOSNativeManager {

/// Empty when there is no answer.
inline std::string GetPersistentDataPath() { return {}; }

}
