// Stands between the fight's screens and the session while a match between two devices runs: pauses and quits go
// through it, so that both devices do the same.
#pragma once

class LocalMpSessionService;

// At rest: what the pause button, the pause menu and the question whether to quit ask.
class LocalMpFightBridge
{
public:
    /// Of the current match; set by the coordinator.
    static inline LocalMpSessionService* Session = nullptr;

    /// What both have agreed on happens to this device's fight.
    static void ApplyPauseToLocalFight(bool paused);
    /// Without a winner, as if the player had quit.
    static void EndLocalMpFightShipped();
};
