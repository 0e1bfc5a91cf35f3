// Which kind of match between devices is running, if any.
#pragma once

class LocalMpSessionService;

class LocalMpMatchContext
{
public:
    /// Set by whoever plays a fight in it. At rest: nobody does.
    static inline LocalMpSessionService* Session = nullptr;

    static bool IsLocalMpMatch();
    /// Both devices compute the fight, each from the inputs of both.
    static bool IsLockstepMatch();
    /// In fixed steps. At rest: what the two have agreed on.
    static int LockstepInputDelay() { return 0; }
};
