// Everything that lives as long as one run. Internal to DeterminismMode.
#pragma once

#include "determinism/run/DeterminismArmFile.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/base/Event.h"

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class DeterminismRunLog;
class IRandomSource;

struct DeterminismRun
{
    DeterminismArmFile arm;
    std::shared_ptr<DeterminismRunLog> log;
    int setupCalls = 1;
    std::vector<Connection> connections;
    // random numbers for the set-up of the player's team and of the opponent's
    std::array<std::shared_ptr<IRandomSource>, 2> bootStreams;

    // The state after each step.
    FightStateWriter writer;
    uint64_t lastHash = 0;
    std::map<int, std::string> rollbackDumps; // dumps of frames that aren't final yet, by frames since the round began
    std::map<std::string, int, std::less<>> eventLastFrame;
    struct Shown
    {
        int frame = 0; // the fixed frame in which the effect was shown
        // the effect was shown before a rollback, and the steps that run again haven't confirmed it yet
        bool isGuess = false;
    };
    // effects that were shown, by their hash and by player
    std::map<std::pair<uint64_t, int>, std::vector<Shown>> shown;
    std::vector<std::pair<int, std::function<void()>>> uncertain; // reports that wait until their fixed frame is final
    int certainThrough = -1;                                      // no frame up to this one can run again

    /// Frames between full dumps of the state in the log.
    int DumpEvery() const { return arm.dumpEvery < 1 ? 25 : arm.dumpEvery; }
};
