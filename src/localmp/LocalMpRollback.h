// Runs past steps of a lockstep match again when the other device's input differs from what was guessed.
#pragma once

// At rest: rolling back.
class LocalMpRollback
{
public:
    static inline bool ForceDeep = false; // deep diagnostics are asked for
};
