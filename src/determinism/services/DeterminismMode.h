// The determinism layer of the running fight: whether a run is active, how far it is, and the services behind Det.
// There is one in a process.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

class BootStreamScope;
class IDeferredScheduler;
class IDeterminismPolicy;
class IDeterministicMath;
class IGameClock;
class IRandomSource;

class DeterminismMode
{
public:
    static inline bool IsActive = false;
    static inline int FixedFrame = -1;   // fixed steps of this run so far; -1 before the first
    static inline int RoundBeganAt = -1; // the fixed frame of the first round; -1 before it
    static inline uint64_t Seed = 0;
    static inline std::string Mode;  // see DeterminismArmFile
    static inline std::string RunId; // part of its files' names

    // What Det hands out. Never empty.
    static std::shared_ptr<IRandomSource> Rng;
    static std::shared_ptr<IGameClock> Clock;
    static std::shared_ptr<IDeferredScheduler> Scheduler;
    static std::shared_ptr<IDeterministicMath> Math;
    static std::shared_ptr<IDeterminismPolicy> Policy;

    /// The fixed step does what is otherwise done once per drawn frame: energy, health, the level, the input panel.
    static inline bool DrivesRenderTickers = false;
    static inline bool InFixedStep = false;
    static inline std::map<int, std::string> RollbackDumps; // by frames since the round began

    static bool IsLockstep();
    /// True in such a match even when its run has ended early.
    static bool InLockstepMatch();
    /// Both sides of a match in lockstep fight as if their accounts owned no talents.
    static bool IgnoresAccountTalents();
    /// Recorded or remote inputs drive the fighters: the computer opponent keeps still.
    static bool SilencesAi();
    /// Past steps are run again: nothing is shown, heard or logged then.
    static bool IsResimulating();
    /// Both fighters have been let loose.
    static bool FightIsLive();
    static void SetFightIsLive(bool isLive);

    // Around each fixed step of the fight. At rest: runs.
    /// In lockstep, until the other device's inputs are known.
    static bool HoldsFixedStep() { return false; }
    static void OnFixedStepBegin() {}
    static void OnFixedStepEnd() {}

    // Lines in the run's log. Nothing without one.
    /// A tag that comes on consecutive frames is written once.
    static void NoteLockstepEvent(std::string_view tag, std::string_view detail = {});
    static void NoteFromLockstep(std::string_view key, std::string_view value);

    /// For the time in which a team's decks are built.
    static BootStreamScope BootStream(bool playerTeam);

private:
    static inline bool _fightIsLive = false;
};
