// The event statistics of the platform's game service.
#pragma once

#include <cstdint>
#include <map>
#include <string>

// At rest: a phone with such a service. A desktop has none.
namespace QVGooglePlayGames {

using Properties = std::map<std::string, int64_t>;

inline void RecordEvent(const std::string& /*name*/, const Properties& /*properties*/) {}
inline void ConfigureEventCache(bool /*persistAcrossRuns*/) {}
inline void ConfigureAutoUpload(int /*eventCount*/, bool /*uploadOnPause*/) {}

}
