// What lives only as long as one run. Internal to DeterminismMode.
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
    std::array<std::shared_ptr<IRandomSource>, 2> bootStreams; // of the player's team and the opponent's

    // The state after each step.
    FightStateWriter writer;
    uint64_t lastHash = 0;
    std::map<int, std::string> rollbackDumps; // by frames since the round began, until their frames are final
    std::map<std::string, int, std::less<>> eventLastFrame;
    struct Shown
    {
        int frame = 0;        // the fixed one
        bool isGuess = false; // it runs again, and hasn't shown it yet
    };
    std::map<std::pair<uint64_t, int>, std::vector<Shown>> shown; // by what it is, and whose
    std::vector<std::pair<int, std::function<void()>>> uncertain; // by the fixed frame that it happened in
    int certainThrough = -1;                                      // no frame up to it runs again

    /// Frames between full dumps of the state in the log.
    int DumpEvery() const { return arm.dumpEvery < 1 ? 25 : arm.dumpEvery; }
};
