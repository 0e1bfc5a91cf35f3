// How far an alliance's events are: its feed tells all members once of each part. Whoever's game finds that nobody has
// told it yet does so, while the lock keeps the others from doing it, too.
#pragma once

#include "backend/clans/HeldClanLock.h"

class EventPhases
{
public:
    /// Announces phases that have begun, each time that the feed has brought what is new.
    void Announce();

private:
    HeldClanLock m_lock;
};
