// How far two devices have come with each other.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LocalMpSessionState, Idle,
           Hosting,          // the host: nobody has joined
           Discovering,      // the joiner: looks for hosts
           Connecting,       // the joiner: until the host has greeted him
           Connected,        // the lobby, also after a match
           VersionBlocked,   // the other's version differs
           ReadyCheck,       // one of them is ready
           InMatch,          // a fight is loading or running
           RematchLobby,     // both want another one
           Ended,            // the status says why
           Reconnecting,     // the other one is silent or gone, and may come back
           AwaitingApproval, // the host: a joiner waits for the player's answer
)

/// What this device does in a match.
enum class LocalMpRole : int
{
    Simulator, // runs the fight for both
    Presenter, // shows what the simulator sends
    Lockstep   // one of two who run the same fight
};
