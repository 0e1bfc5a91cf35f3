// Which kind of match between devices is running, if any.
#pragma once

// At rest: no match.
class LocalMpMatchContext
{
public:
    static bool IsLocalMpMatch() { return false; }
    /// Both devices compute the fight, each from the inputs of both.
    static bool IsLockstepMatch() { return false; }
    /// In fixed steps.
    static int LockstepInputDelay() { return 0; }
};
