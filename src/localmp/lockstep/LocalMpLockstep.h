// Starts and ends the part of a lockstep match that lives inside the fight, and reports the result to the session.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string>

class DeterminismRunLog;
struct DeterminismArmFile;

class LocalMpLockstep
{
public:
    /// Registers what this device contributes to lockstep matches. Called at the start of the game.
    static void InstallProviders();

    /// The settings of the run, as the message that starts the match demands; null if there was no such message.
    static std::unique_ptr<DeterminismArmFile> CreateArm();
    static Result<void> InstallInputs();
    static void EndInputs(DeterminismRunLog* log);

    /// Puts both devices into the same state at the round's beginning, however long each of them has waited for it.
    static void CanonicalizeAtRoundStart();
    static void NoteFightersAtRoundStart();
    /// A hash in 16 hexadecimal digits of what both fighters are made of.
    static std::string FighterFingerprint();
};
