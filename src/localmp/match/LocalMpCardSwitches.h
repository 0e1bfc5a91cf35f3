// Which kinds of connection players are offered. A remote variable decides, or else the game's variables.
#pragma once

#include "localmp/transports/eMultiplayerConnectionType.h"

namespace LocalMpCardSwitches {

bool IsShown(eMultiplayerConnectionType card);
/// Whether any kind of connection is offered. If not, there are no matches between devices.
inline bool AnyShown()
{
    return IsShown(eMultiplayerConnectionType::WIFI) || IsShown(eMultiplayerConnectionType::BLUETOOTH);
}

}
