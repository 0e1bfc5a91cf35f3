// What sessions of a local match ask of the game, answered for as long as this lives: it is as late as in the air
// between them, and each player has an account and a fighter.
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
