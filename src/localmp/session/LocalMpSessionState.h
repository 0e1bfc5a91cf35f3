// How far two devices have come with each other.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LocalMpSessionState, Idle,
           Hosting,          // the host: nobody has joined
           Discovering,      // the joiner: looks for hosts
           Connecting,       // the joiner waits for the host's greeting
           Connected,        // the lobby, also after a match
           VersionBlocked,   // the other's version differs
           ReadyCheck,       // at least one player is ready
           InMatch,          // a fight is loading or running
           RematchLobby,     // both players want a rematch
           Ended,            // the status says why
           Reconnecting,     // the other device is silent or disconnected, and may return
           AwaitingApproval, // the host: a joiner waits for the player's answer
)

/// What this device does in a match.
enum class LocalMpRole : int
{
    Simulator, // runs the fight for both
    Presenter, // shows what the simulator sends
    Lockstep   // both devices compute the same fight
};
