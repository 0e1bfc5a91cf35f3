// Whether the game's servers can be reached.
#pragma once

// At rest: asking them. Without a server there is nobody to be away from.
namespace QVInternetConnection {

inline bool isConnected = true;
inline void StartInternetMonitoring() {}

}
