// Starts and ends the part of a lockstep match that lives inside the fight.
#pragma once

#include "engine/base/Result.h"

#include <functional>
#include <memory>
#include <string>

class DeterminismRunLog;
struct DeterminismArmFile;

// At rest: there is no lockstep match.
class LocalMpLockstep
{
public:
    /// What the start message asks for; none without one.
    static std::unique_ptr<DeterminismArmFile> CreateArm() { return nullptr; }
    static Result<void> InstallInputs(std::function<int()> fixedFrame, std::function<int()> roundBeganAt)
    {
        return Failure{"no lockstep StartMatch"};
    }
    static void EndInputs(DeterminismRunLog* log, const std::string& reason) {}
    static void CanonicalizeAtRoundStart() {}
    static void NoteFightersAtRoundStart() {}
    /// 16 hexadecimal digits.
    static std::string FighterFingerprint() { return "0000000000000000"; }
};
