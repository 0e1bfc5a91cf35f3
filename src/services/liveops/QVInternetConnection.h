// Whether the game's servers can be reached. A simple interface to QVInternet.
#pragma once

namespace QVInternetConnection {

void StartInternetMonitoring();
/// Returns whether the game's servers can be reached; true if no server is set.
bool IsInternetConnected();

}
