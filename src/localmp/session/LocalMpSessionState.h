// The states of the connection between two devices.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LocalMpSessionState, Idle,
           Hosting,          // the host waits for a joiner
           Discovering,      // the joiner looks for hosts
           Connecting,       // the joiner waits for the host's greeting
           Connected,        // the lobby, also after a match
           VersionBlocked,   // the other device has another version of the protocol
           ReadyCheck,       // at least one player is ready
           InMatch,          // a fight is loading or running
           RematchLobby,     // both players want a rematch, which is about to begin
           Ended,            // the session has ended; the status tells why
           Reconnecting,     // the other device is silent or disconnected, and may return
           AwaitingApproval, // on the host: a joiner waits for the player's answer
)

/// What this device does in a match.
enum class LocalMpRole : int
{
    Simulator, // computes the fight for both devices
    Presenter, // only shows the fight that the other device computes
    Lockstep   // both devices compute the same fight
};
