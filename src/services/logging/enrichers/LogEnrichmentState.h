// What every JSON line says about this device and run. Set by the enrichers before the log's thread begins.
#pragma once

#include <string>

namespace LogEnrichmentState {

inline std::string DeviceId;
inline std::string SessionId;
inline std::string Platform;

}
