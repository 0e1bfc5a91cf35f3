// Talents in a lockstep match.
#pragma once

// At rest: nobody owns one.
class LocalMpLockstepTalents
{
public:
    static void OnFightLive() {}
};
