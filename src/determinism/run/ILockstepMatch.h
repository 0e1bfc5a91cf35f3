// What a fight's run needs to know of a match between two devices. The local multiplayer installs itself as
// DeterminismMode::Match; until then, these functions answer for a device that plays alone.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <memory>
#include <string>

class FieldTable;
class FightStateWriter;
class FixedStepDeferredScheduler;
class HeapObject;
class DeterminismRunLog;
class TableRoad;
struct DeterminismArmFile;

class ILockstepMatch
{
public:
    virtual ~ILockstepMatch() = default;

    // --- The kind of match

    virtual bool IsRunning() const { return false; }
    /// Whether both devices compute the fight, each from the inputs of both.
    virtual bool IsLockstep() const { return false; }
    /// Whether the other device computes the match, and this one only shows it.
    virtual bool IsOnlyShown() const { return false; }
    /// Returns the connection through which devices send each other motion tables; null if there is none.
    virtual TableRoad* Tables() { return nullptr; }

    // --- A run in lockstep

    /// Returns the settings that both devices have agreed on; null without an agreement.
    virtual std::unique_ptr<DeterminismArmFile> CreateArm() { return nullptr; }
    virtual void ShareTimers(FixedStepDeferredScheduler& timers) {}
    /// Returns how many steps pass until an input takes effect.
    virtual int InputDelay() const { return 0; }
    /// Lets the inputs of both devices drive the fighters.
    virtual Result<void> InstallInputs() { return Failure{"no lockstep StartMatch"}; }
    virtual void OnRoundBegins() {}
    /// Returns a hash of the fighters, as 16 hexadecimal digits; the same on both devices.
    virtual std::string FighterFingerprint() { return "0000000000000000"; }
    virtual void EndRun(DeterminismRunLog* log) {}

    // --- The run's steps

    /// Whether the step must wait, because the other device's input is missing.
    virtual bool HoldsStep() { return false; }
    virtual void EndStep() {}
    virtual void NoteHash(int rel, uint64_t hash) {}
    /// Returns the inputs of player 1 or 2, which are a part of the fight's state; null unless the match drives the
    /// fighters.
    virtual HeapObject* Inputs(int player) { return nullptr; }
    virtual const FieldTable* SpecialCards() { return nullptr; }

    // --- Rolling back, when the other device's input differs from what was guessed

    virtual bool RollsBack() const { return false; }
    /// Whether the current or last step may run again, because the other device's input may come late.
    virtual bool MayRunAgain() const { return false; }
    virtual bool IsResimulating() const { return false; }
    virtual bool WantsDeepNotes() const { return false; }
    /// Gives the match the values of a step. When the step can't run again, the match calls
    /// DeterminismMode::EmitFrameHash.
    virtual void OnStepComputed(int rel, const FightStateWriter& writer, int64_t rngDraws) {}
};
