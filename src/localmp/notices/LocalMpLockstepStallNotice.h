// Tells the player that the match has stopped because nothing arrives from the other device, and offers to end it.
#pragma once

class LocalMpLockstepStallNotice
{
public:
    /// Called at the start of the game.
    static void Install();
};
