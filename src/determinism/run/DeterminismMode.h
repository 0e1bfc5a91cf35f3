// The determinism layer of the running fight: whether a run is active, how far it is, and the services behind Det.
// There is one per process. A run counts the fight's steps and writes a hash of each, so that a fight can be recorded,
// replayed and compared, or played on two devices in lockstep.
#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

class BootStreamScope;
class FightStateWriter;
class FixedStepDeferredScheduler;
class IDeferredScheduler;
class IDeterministicFight;
class IDeterminismPolicy;
class IDeterministicMath;
class IGameClock;
class ILockstepMatch;
class IRandomSource;
struct DeterminismArmFile;
struct DeterminismRun;

class DeterminismMode
{
public:
    static inline bool IsActive = false;
    // These values describe the run, also after it has ended.
    static inline int FixedFrame = -1;   // number of the run's current step; -1 before the first one
    static inline int RoundBeganAt = -1; // the run's step in which the first round began; -1 before it
    static inline uint64_t Seed = 0;
    static inline std::string Mode; // what the run does, such as recording or replaying a fight, see DeterminismArmFile
    static inline std::string RunId; // part of the names of the run's files

    // What the fight uses through `Det`: random numbers, time, delays and mathematics. `Policy` decides which fights
    // become runs. None of these is ever null.
    static std::shared_ptr<IRandomSource> Rng;
    static std::shared_ptr<IGameClock> Clock;
    static std::shared_ptr<IDeferredScheduler> Scheduler;
    static std::shared_ptr<IDeterministicMath> Math;
    static std::shared_ptr<IDeterminismPolicy> Policy;

    // The fight whose steps are counted. Never null.
    static IDeterministicFight* Fight;
    static ILockstepMatch* Match;

    /// Whether energy, health, waiting times of the match and the input panel are updated in the fight's fixed steps.
    /// Otherwise, they are updated once for each drawn frame.
    static inline bool DrivesRenderTickers = false;
    static inline bool InFixedStep = false;

    // --- The life of a run

    /// Called before anything else of a fight is set up. If a fight is set up again before its first step, it gets the
    /// same random numbers again.
    static void OnFightSetupBegin();
    /// Ends the run; does nothing if there is none. The fight goes on with the engine's services.
    static void EndRun(std::string_view reason);
    /// Ends the run because of a failure.
    static void Disable(std::string_view reason, const std::exception* failure = nullptr);

    /// Called when a round begins; only the first call during a run has an effect.
    static void OnRoundBegins();
    /// Returns the number of fixed steps since the round began, which is equal on both devices of a match; -1 before
    /// the round.
    static int SinceRoundBegan() { return RoundBeganAt < 0 ? -1 : FixedFrame - RoundBeganAt; }

    // --- Around each fixed step of the fight

    /// Whether the step can't run yet, because the other device's input is missing.
    static bool HoldsFixedStep();
    static void OnFixedStepBegin();
    static void OnFixedStepEnd();
    /// Called after a failure in a step: notes that no step is running any more.
    static void ClearFixedStepFlag() { InFixedStep = false; }
    /// Sets the number of the current step, for code that restores an earlier state to run its steps again.
    static void RollbackSetFixedFrame(int frame);
    static void SyncTestSetFixedFrame(int frame);
    static void SyncTestFillWriter(FightStateWriter& writer);
    /// Writes the hash of a step into the log. Called when no late input can change the step any more.
    static void EmitFrameHash(int frame, uint64_t hash, int64_t rngDraws);

    // --- The kind of fight

    static bool IsLockstep();
    /// Whether this is a match between two devices, even if its run has ended early.
    static bool InLinkedMatch();
    /// Whether the other device computes the fight, so that what happens here changes nothing.
    static bool IsOnlyShown();
    /// Whether talents of this device's account are ignored: in a match between two devices, only talents count that
    /// both have told each other.
    static bool IgnoresAccountTalents();
    /// Whether recorded or remote inputs drive the fighters, so that the computer opponent keeps still.
    static bool SilencesAi();
    /// Whether past steps are run again. Nothing is shown, heard or logged then.
    static bool IsResimulating();
    /// Whether an effect or a sound is to be shown or played now. In a match between two devices, the other player's
    /// inputs may come late, so that steps run again; this makes sure that each effect appears only once.
    static bool ShowsNow(std::string_view what, int player = 0);
    /// Calls `tell` for something that counts for good, such as progress of a task: at once, or when a late input can't
    /// change the current step any more.
    template <class Tell> static void CallWhenCertain(Tell tell)
    {
        if (MayRunAgain())
            Keep(std::move(tell));
        else if (!IsResimulating())
            tell();
    }
    /// Whether both fighters may act.
    static bool FightIsLive();
    static void SetFightIsLive(bool isLive);

    // --- Lines in the run's log. They are dropped if there is no run.

    /// Writes a note to the log of a match in lockstep. If the same tag comes in several steps in a row, it is written
    /// once.
    static void NoteLockstepEvent(std::string_view tag, std::string_view detail = {});
    static void NoteFromLockstep(std::string_view key, std::string_view value);
    // Writes a line to the log of a match in lockstep.
    static void WriteFightLine(std::string_view line);
    static void FlushFightFileIfDue(float now);
    /// Returns the path of the log of a match in lockstep; empty in other fights.
    static std::string FightFilePath();

    /// While the returned object exists, the fight uses one team's own random numbers. Used while this team's decks are
    /// built.
    static BootStreamScope BootStream(bool playerTeam);

private:
    static void Activate(const DeterminismArmFile& arm, const std::string& reason);
    static void ApplyServices();
    static void RestoreDefaults();
    static void Finish(const std::string& reason);
    static void ResetBootStreams();
    static void OpenLog(const std::string& reason);
    static void StartLockstep();
    static void WriteRoundNotes();
    static void WriteClosingNotes(const std::string& reason);
    static void ReturnServicesToEngine();
    static void HandleFightLive(int rel);

    static bool MayRunAgain();
    static void Keep(std::function<void()> tell);
    static void MakeDelayedReports();
    static void FillWriter(FightStateWriter& writer);
    static void WriteFrame();
    static void WriteHash(int frame, uint64_t hash, int64_t rngDraws);
    static void PassToLinkedMatch(int rel);
    static void KeepRollbackDump(int rel);

    /// Returns the scheduler that delays actions by fixed steps; null while the engine keeps the time.
    static FixedStepDeferredScheduler* FixedStepScheduler();

    static inline std::shared_ptr<DeterminismRun> _run; // the active run; null once it has ended completely
    static inline bool _fightIsLive = false;
};
