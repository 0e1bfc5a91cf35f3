// Whether the game's servers can be reached. The facade of QVInternet, which asks them.
#pragma once

namespace QVInternetConnection {

void StartInternetMonitoring();
/// Where no server is set there is nobody to be away from.
bool IsInternetConnected();

}
