// What every JSON line contains about this device and run. Set by the enrichers before the log's thread starts.
#pragma once

#include <string>

namespace LogEnrichmentState {

inline std::string DeviceId;
inline std::string SessionId;
inline std::string Platform;

}
