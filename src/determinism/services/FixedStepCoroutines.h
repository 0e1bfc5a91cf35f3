// Runs a fight's routines on the fixed steps of a run, so that they resume at the same frame on every device, and
// whenever a step runs again. Det::StartCoroutine starts them here.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Ref.h"
#include "engine/scene/Wait.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Component;
class Fields;
class StepRoutine;

class FixedStepCoroutines
{
public:
    static inline bool IsOn = false;
    // Numbers of routines since the runner was activated: started, finished, stopped and so on.
    static inline int Started = 0;
    static inline int Finished = 0;
    static inline int Stopped = 0;
    static inline int Dropped = 0; // routines that ended with their owner
    static inline int Threw = 0;
    static inline int UnknownYields = 0; // number of waits of kinds that aren't supported in fixed steps

    static void Activate(std::function<int()> fixedFrame, float fixedDeltaTime);
    /// Drops every routine.
    static void Clear();
    /// Called when the run ends in the middle of a fight: the engine continues every routine, with the rest of its
    /// wait.
    static void Deactivate();

    /// Starts a routine and runs its first segment at once. Returns false if the runner is off or something is missing.
    [[nodiscard]] static bool TryStart(Ref<Component> owner, Ptr<StepRoutine> routine, std::string_view key);
    /// Stops a routine by its key, even if the engine has taken it over.
    static void Stop(Ref<Component> owner, std::string_view key);
    static void Tick(int frame);

    static int Running();
    /// Returns the counters for the log at the end of a run.
    static std::string Describe();
    static int StepsFor(Wait wait);
    /// Lists the members that are saved with the fight's state.
    static void DescribeStatics(Fields& f);

private:
    enum class State : int
    {
        Resting,
        AtWork,
        Leaving, // was running when the runner was deactivated: the engine takes it over at its next wait
        Done
    };
    struct Routine
    {
        Ref<Component> Owner;
        std::string Key;
        Ptr<StepRoutine> Flow;
        int ResumeFrame = 0;
        State Is = State::Resting;

        void Describe(Fields& f);
    };

    static void Advance(size_t index, int frame);
    static void HandToEngine(const Routine& routine, Wait wait);
    template <class Matches> static void StopWhere(Matches matches);
    static void RemoveDone();

    static inline std::vector<Routine> Active; // the running routines, in the order of their start
    static inline std::function<int()> _frame;
    static inline float _fixedDeltaTime = 0.02f;
    static inline int _depth = 0; // above 0 while routines run, during which no entry of `Active` may be moved
};
