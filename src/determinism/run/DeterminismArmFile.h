// How the next fight is run, recorded or replayed. Test tools write it as a file; a match in lockstep fills one in
// memory.
#pragma once

#include <cstdint>
#include <string>

class Fields;

struct DeterminismArmFile
{
    // Values that the texts below may have, in upper or lower case: RngEngine is for `rng`, C2Off for `c2`, C3Off for
    // `c3`, and the modes are for `mode`.
    static constexpr const char* RngEngine = "engine";
    static constexpr const char* C2Off = "off";
    static constexpr const char* C3Off = "off";
    static constexpr const char* ModeRecord = "record";
    static constexpr const char* ModeReplay = "replay";
    static constexpr const char* ModeHashOnly = "hash-only";
    static constexpr const char* ModeLockstep = "lockstep";
    static constexpr int DefaultFightLiveFrame = 300;

    std::string mode = ModeHashOnly;
    std::string inputFile; // file for a new recording, or the recording to be replayed
    int64_t seed = 1;
    int dumpEvery = 25; // every so many steps, the run's log contains the fight's whole state
    // part of the names of the run's files; if it is empty, mode and time are used, which is enough, since running
    // games share no folder
    std::string runId;
    std::string p1Class, p2Class; // the expected fighters; the log notes if others fight
    bool sticky = false;          // true: these settings apply to every fight, not only to the next one
    std::string rng;              // if this is RngEngine, the run uses the engine's own random numbers
    // if this is "off" (C2Off), the run uses the engine's own clock, delays and mathematics
    std::string c2;
    std::string c3;        // if this is "off" (C3Off), the run uses the engine's own delays
    bool rngSites = false; // true: the log tells which function asked for each random number
    // the step from which on both fighters may move, counted from the round's start; below 1: DefaultFightLiveFrame
    int fightLiveFrame = 0;

    // The sync test runs steps of a replay again, and compares the results.
    int synctestDepth = 0; // number of steps that are run again; below 0: one to eight in turn; 0: no test
    int synctestEvery = 1;
    int synctestFrom = 0;
    bool synctestStopOnFirstMismatch = true;
    bool synctestDeep = true;
    bool synctestSnapshot = true;
    bool synctestIgnoreAnimator = true;
    // true: the fight reads the motion of clips from tables, which are the same on every device
    bool rootMotionTable = false;
    int motionTablePlan = 0; // the number of a MotionTablePlan, which says where the tables come from
    bool synctestFastSnapshot = false;

    bool IsRecord() const;
    bool IsReplay() const;
    bool IsLockstep() const;
    bool IsSyncTest() const { return IsReplay() && synctestDepth != 0; }

    void Describe(Fields& f);
};
