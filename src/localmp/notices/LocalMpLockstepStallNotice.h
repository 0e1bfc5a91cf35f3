// Tells the player that his match has stopped because nothing comes from the other one, and lets him end it.
#pragma once

class LocalMpLockstepStallNotice
{
public:
    /// At the start of the game.
    static void Install();
};
