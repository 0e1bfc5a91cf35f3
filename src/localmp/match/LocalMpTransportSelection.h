// The kind of link over which the next match is played: it follows from the kind of connection that the player has
// chosen.
#pragma once

#include "localmp/transports/LocalTransportKind.h"
#include "localmp/transports/eMultiplayerConnectionType.h"

namespace LocalMpTransportSelection {

LocalTransportKind TransportFor(eMultiplayerConnectionType card);
/// Sets the kind of link for the next session, by the card that the player has chosen in the menu. A session that has
/// begun keeps its own.
void Apply(eMultiplayerConnectionType card);

}
