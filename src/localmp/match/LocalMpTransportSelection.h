// What carries the matches of the card that the player has chosen.
#pragma once

#include "localmp/transports/LocalTransportKind.h"
#include "localmp/transports/eMultiplayerConnectionType.h"

// At rest: asking the player for a phone's radios.
namespace LocalMpTransportSelection {

LocalTransportKind TransportFor(eMultiplayerConnectionType card);
/// The next session goes that way. One that has begun stays as it is.
void Apply(eMultiplayerConnectionType card);

}
