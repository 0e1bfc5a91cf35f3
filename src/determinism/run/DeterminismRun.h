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
    // random numbers with which the player's team and the opponent's team are built
    std::array<std::shared_ptr<IRandomSource>, 2> bootStreams;

    // The fight's state after the last step.
    FightStateWriter writer;
    uint64_t lastHash = 0;
    // the whole state after steps that may still run again, by the number of steps since the round began
    std::map<int, std::string> rollbackDumps;
    std::map<std::string, int, std::less<>> eventLastFrame;
    struct Shown
    {
        int frame = 0; // the run's step in which the effect was shown
        // true while the effect may have been a mistake: its step runs again with other inputs, and hasn't caused it
        // anew yet
        bool isGuess = false;
    };
    // effects that were shown, by the hash of their name and by player
    std::map<std::pair<uint64_t, int>, std::vector<Shown>> shown;
    // reports that wait until their step can't run again, with the number of that step
    std::vector<std::pair<int, std::function<void()>>> uncertain;
    int certainThrough = -1; // number of the last step that can't run again

    /// The log contains the fight's whole state once in this number of steps.
    int DumpEvery() const { return arm.dumpEvery < 1 ? 25 : arm.dumpEvery; }
};
