// What lives only as long as one run. Internal to DeterminismMode.
#pragma once

#include "determinism/proof/InputRecorder.h"
#include "determinism/services/DeterminismArmFile.h"
#include "determinism/services/DeterminismMode.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

class AnimatorControl;
class DeterminismRunLog;

struct DeterminismRun
{
    DeterminismArmFile arm;
    std::shared_ptr<DeterminismRunLog> log;
    std::optional<InputRecorder> recorder;
    int setupCalls = 1;
    std::vector<Connection> connections;
    std::array<std::shared_ptr<IRandomSource>, 2> bootStreams; // of the player's team and the opponent's

    // The state after each step.
    FightStateWriter writer;
    uint64_t lastHash = 0;
    std::map<int, std::string> rollbackDumps; // by frames since the round began, until their frames are final
    std::map<std::string, int, std::less<>> eventLastFrame;

    /// A fighter whose clips the simulation moves.
    struct SteppedAnimator
    {
        Ref<AnimatorControl> wrapper;
        bool wasStepped = false; // before the run
    };
    std::optional<std::array<SteppedAnimator, 2>> steppedAnimators;

    /// Frames between full dumps of the state in the log.
    int DumpEvery() const { return arm.dumpEvery < 1 ? 25 : arm.dumpEvery; }
};

/// A run that can't begin as asked.
struct InvalidOperation : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// A failure ends the run, and the fight goes on without it.
template <class Work> void EndRunOnFailure(const char* what, Work work)
{
    try {
        work();
    } catch (const std::exception& failure) {
        DeterminismMode::Disable(what, &failure);
    }
}
