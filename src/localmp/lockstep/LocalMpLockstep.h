// Starts and ends the part of a lockstep match that lives inside the fight, and tells the session what it came to.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string>

class DeterminismRunLog;
struct DeterminismArmFile;

class LocalMpLockstep
{
public:
    /// What this device brings to such a match. At the start of the game.
    static void InstallProviders();

    /// What the start message asks for; none without one.
    static std::unique_ptr<DeterminismArmFile> CreateArm();
    static Result<void> InstallInputs();
    static void EndInputs(DeterminismRunLog* log);

    /// Both devices begin the round alike, however long each of them has waited for it.
    static void CanonicalizeAtRoundStart();
    static void NoteFightersAtRoundStart();
    /// 16 hexadecimal digits.
    static std::string FighterFingerprint();
};
