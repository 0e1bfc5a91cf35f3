// Moves the ring's loose props with the fixed steps of a lockstep match.
#pragma once

// At rest: no props are taken.
class LocalMpPropClock
{
public:
    static void Tick() {}
    static void End() {}
};
