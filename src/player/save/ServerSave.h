// The form of the save on the game's server: texts that only the game can read. These functions may be called from any
// thread, since packing takes a while.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"

#include <string>

namespace ServerSave {

/// The form in which the server stores a save: texts by their keys.
using Fields = OrderedMap<std::string, std::string>;
inline constexpr const char* SERVER_SAVE_KEY = "gameData"; // key of the field that contains the save itself

/// Packs the save and the summary for other players. Data that belongs to this device alone is left out.
Fields Pack(const Json& save, const std::string& summary);
/// Reads a save from its fields, also one of older versions, which weren't compressed.
Result<Json> Unpack(const Fields& fields);
/// Reads another player's public summary. Its fields have the same keys as those of a save.
Result<std::string> UnpackSummary(const Fields& fields);
inline constexpr const char* summaryKeys[] = {"summary", "compressed", "JsonSave"};

}
