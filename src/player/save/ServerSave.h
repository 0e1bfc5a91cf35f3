// The save as the game's server keeps it: texts that only the game can read. From any thread, for packing takes a
// while.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"

#include <string>

namespace ServerSave {

/// As the backend takes and brings them.
using Fields = OrderedMap<std::string, std::string>;
inline constexpr const char* SERVER_SAVE_KEY = "gameData"; // of the save itself

/// With a summary for other players. What belongs to this device alone stays here.
Fields Pack(const Json& save, const std::string& summary);
/// Also from older versions, which didn't compress it.
Result<Json> Unpack(const Fields& fields);
/// What the save of another player tells everybody; it comes under the same keys.
Result<std::string> UnpackSummary(const Fields& fields);
inline constexpr const char* summaryKeys[] = {"summary", "compressed", "JsonSave"};

}
