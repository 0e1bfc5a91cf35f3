// What every JSON line of the log contains about this device and this start of the program. Set by the enrichers before
// the log's thread starts.
#pragma once

#include <string>

namespace LogEnrichmentState {

inline std::string DeviceId;
inline std::string SessionId;
inline std::string Platform;

}
