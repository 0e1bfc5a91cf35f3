// Runs a fight's routines in the steps of a run, so that they continue in the same step on every device, and whenever a
// step runs again. Det::StartCoroutine starts them here.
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
    // How many routines were started, have finished, were stopped and so on, since Activate was called.
    static inline int Started = 0;
    static inline int Finished = 0;
    static inline int Stopped = 0;
    static inline int Dropped = 0; // number of routines that ended with their owner
    static inline int Threw = 0;
    static inline int UnknownYields = 0; // how often a routine has waited for something that steps can't wait for

    static void Activate(std::function<int()> fixedFrame, float fixedDeltaTime);
    /// Ends all routines.
    static void Clear();
    /// Called when the run ends in the middle of a fight: the engine continues every routine, with the rest of its
    /// wait.
    static void Deactivate();

    /// Starts a routine, which runs at once until its first wait. Returns false if Activate wasn't called, or if there
    /// is no owner or no routine.
    [[nodiscard]] static bool TryStart(Ref<Component> owner, Ptr<StepRoutine> routine, std::string_view key);
    /// Stops the owner's routine with this key, even if the engine runs it since the end of the run.
    static void Stop(Ref<Component> owner, std::string_view key);
    static void Tick(int frame);

    static int Running();
    /// Returns how many routines were started, have finished and so on, for the log at the end of a run.
    static std::string Describe();
    static int StepsFor(Wait wait);
    /// Lists the members that are saved with the fight's state.
    static void DescribeStatics(Fields& f);

private:
    enum class State : int
    {
        Resting,
        AtWork,
        // the run has ended while the routine was working: as soon as the routine waits, the engine takes it over
        Leaving,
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
