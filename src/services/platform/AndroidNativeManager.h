// Calls into the Android side of the game.
#pragma once

#include <string>

// At rest: the bridge to Android. Every question gets the answer of one that isn't there.
namespace AndroidNativeManager {

/// Empty when there is no answer.
inline std::string GetAppDataDir() { return {}; }
inline std::string GetExternalStoragePath() { return {}; }

}
