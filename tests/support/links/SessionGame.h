// Gives sessions of a local match what they need from the game, as long as this object exists: a clock, which is that
// of the simulated radio link between them, and an account and a fighter for each player.
#pragma once

#include "support/links/MemoryTransport.h"

class SessionGame
{
public:
    explicit SessionGame(const MemoryAir& air, bool isLockstep = true);
    ~SessionGame();
    SessionGame(const SessionGame&) = delete;
    SessionGame& operator=(const SessionGame&) = delete;

private:
    const MemoryAir& m_air;
};
