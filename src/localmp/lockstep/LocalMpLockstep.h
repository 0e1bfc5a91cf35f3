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
    /// Makes lockstep matches available to sessions and to the fight. Called at the start of the game.
    static void InstallProviders();

    /// The settings of the run, as the message that starts the match demands; null if there was no such message.
    static std::unique_ptr<DeterminismArmFile> CreateArm();
    static Result<void> InstallInputs();
    static void EndInputs(DeterminismRunLog* log);

    /// Puts both devices into the same state at the round's beginning, however long each of them has waited for it.
    static void CanonicalizeAtRoundStart();
    static void NoteFightersAtRoundStart();
    /// Returns a hash of both fighters' values, cards and talents, in 16 hexadecimal digits.
    static std::string FighterFingerprint();
};
