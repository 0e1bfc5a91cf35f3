// Exchanges the inputs of a lockstep match, step by step.
#pragma once

#include <cstdint>

// At rest: no inputs to wait for.
class LocalMpLockstepStream
{
public:
    static bool HoldsFixedStep() { return false; }
    static void NoteLocalHash(int rel, uint64_t hash) {}
};
