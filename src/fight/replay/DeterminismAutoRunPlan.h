// A fight without players for a test campaign. An external tool writes this plan as a file and arms the fight; the game
// finds it when it starts, plays the fight, and writes the outcome into the file.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <vector>

class Fields;

struct DeterminismAutoRunPlan
{
    static constexpr const char* FileName = "determinism-autorun.json";
    static constexpr const char* StatusPending = "pending";
    // status of a plan that is being played; the game then starts no other plan
    static constexpr const char* StatusRunning = "running";
    static constexpr const char* StatusRunComplete = "run-complete";
    static constexpr const char* StatusRetry = "retry";
    static constexpr const char* StatusFailed = "failed";

    std::string status = StatusPending;
    std::string error;
    std::string label = "c0";
    std::string p1, p2; // names of the two characters who fight, as in eCharacterNames
    // Only the external tool uses the next four settings: it copies them into the DeterminismArmFile, from which the
    // game reads them.
    std::string inputFile;
    int64_t seed = 1;
    int dumpEvery = 25;
    std::string armMode = "replay";
    int endAfterFrames = 3150; // the run ends this many frames after the beginning of the round
    bool skipTutorial = true;
    std::string rng, c2, c3;
    int fightLiveFrame = 0;
    int captureFrameRate = 0; // frames a second, all of the same length, during the fight; 0: real time
    // Whether the external tool wants a match between two copies of the game. The game ignores this and
    // `waitCloneSeconds`, since tools/linked_matches.py plays such matches.
    bool twoProcess = false;
    // whether this game plays the plan; it ignores plans without this flag, which are for an editor
    bool onDevice = false;
    bool rngSites = false;
    int synctestDepth = 0;
    int synctestEvery = 1;
    int synctestFrom = 0;
    bool synctestStopOnFirstMismatch = true;
    bool synctestDeep = true;
    bool synctestSnapshot = true;
    bool synctestIgnoreAnimator = true;
    bool rootMotionTable = false;
    bool synctestFastSnapshot = false;
    std::vector<int> targetFrameRates; // frame rate of each run; 0: unchanged
    std::string deviceStage;           // what the game is doing with the plan, in words for developers
    float waitCloneSeconds = 600.0f;
    std::vector<std::string> runIds;
    int nextRun = 0; // number of the current run, from 1 on
    bool inPlay = false;
    std::string currentRunId;
    std::vector<std::string> completedLogs;
    // The most seconds that each stage may take.
    float waitReadySeconds = 180.0f;
    float waitActiveSeconds = 90.0f;
    float waitBootSeconds = 60.0f;
    float waitEndSeconds = 420.0f;
    int attempt = 1;
    int maxAttempts = 3;
    int totalRetries = 0;
    std::string resultFile = "determinism-c0-result.json";
    // Saves pictures of consecutive frames, beginning with this frame of the round.
    int captureAtRel = -1;
    int captureFrames = 0;
    std::string captureDir; // the folder for the pictures; if empty, the run's id names it

    void Describe(Fields& f);

    /// Reads the plan from its file. If there is no file, this fails with an empty error text.
    static Result<DeterminismAutoRunPlan> TryLoad();
    [[nodiscard]] bool Save() const;
};
