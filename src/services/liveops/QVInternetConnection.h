// Whether the game's servers can be reached. A simple interface to QVInternet.
#pragma once

namespace QVInternetConnection {

void StartInternetMonitoring();
/// True if no server is set.
bool IsInternetConnected();

}
