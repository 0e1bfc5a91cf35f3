// Tells the player that the match has stopped because nothing arrives from the other device, and offers to end it.
#pragma once

class LocalMpLockstepStallNotice
{
public:
    /// Makes the notice appear whenever a match stands still. Called at the start of the game.
    static void Install();
};
