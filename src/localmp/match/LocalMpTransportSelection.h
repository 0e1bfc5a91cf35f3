// Which kind of connection carries the matches of the card that the player has chosen.
#pragma once

#include "localmp/transports/LocalTransportKind.h"
#include "localmp/transports/eMultiplayerConnectionType.h"

// At rest: waits for phones, on which the player is asked to allow the use of radios.
namespace LocalMpTransportSelection {

LocalTransportKind TransportFor(eMultiplayerConnectionType card);
/// Sets the connection for the next session. A session that has begun keeps its own.
void Apply(eMultiplayerConnectionType card);

}
