// Runs past steps of a lockstep match again when the other device's input differs from what was guessed.
#pragma once

#include <cstdint>

class FightStateWriter;

// At rest: rolling back.
class LocalMpRollback
{
public:
    static inline bool ForceDeep = false; // deep diagnostics are asked for

    static bool IsActive() { return false; }
    static bool IsResimulating() { return false; }
    static void CompareForcedRun(int rel, const FightStateWriter& writer) {}
    static void OnStepEnd(int rel, uint64_t hash, int64_t draws) {}
};
