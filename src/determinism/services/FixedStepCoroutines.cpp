/*
 * Keeps a list of a fight's routines and resumes each one when the step number reaches its
 * ResumeFrame. TryStart runs a routine up to its first wait, and Tick continues it from there;
 * both go through Advance, which turns the returned wait into a number of steps. Entries are
 * marked Done first and erased only when no routine is at work. When a run ends during a fight,
 * Deactivate passes the unfinished routines to the engine.
 */
#include "determinism/services/FixedStepCoroutines.h"

#include "determinism/services/StepCount.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Guarded.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"

#include <algorithm>
#include <fmt/format.h>
#include <optional>

void FixedStepCoroutines::Routine::Describe(Fields& f) { MEMBERS(f, Owner, Key, Flow, ResumeFrame, Is); }

void FixedStepCoroutines::DescribeStatics(Fields& f)
{
    MEMBERS(f, Started, Finished, Stopped, Dropped, Threw, UnknownYields, Active);
}

void FixedStepCoroutines::Activate(std::function<int()> fixedFrame, float fixedDeltaTime)
{
    Clear();
    if (!fixedFrame) return;
    _frame = std::move(fixedFrame);
    _fixedDeltaTime = fixedDeltaTime > 0.0f ? fixedDeltaTime : 0.02f;
    Started = Finished = Stopped = Dropped = Threw = UnknownYields = 0;
    IsOn = true;
}

void FixedStepCoroutines::Clear()
{
    // Entries that are Leaving stay, because Advance still has to hand them to the engine once
    // their current work returns.
    for (Routine& routine : Active)
        if (routine.Is != State::Leaving) routine.Is = State::Done;
    RemoveDone();
    _frame = {};
    IsOn = false;
}

void FixedStepCoroutines::Deactivate()
{
    if (!IsOn) return;
    IsOn = false;
    for (Routine& routine : Active) {
        // A routine at work can't be handed over yet, since its next wait isn't known. Advance
        // does it as soon as Resume returns.
        if (routine.Is == State::AtWork) routine.Is = State::Leaving;
        if (routine.Is != State::Resting) continue;
        routine.Is = State::Done;
        // The rest of the wait becomes seconds again: ResumeFrame 130 at frame 120, with steps of
        // 0.02 s, leaves 0.2 s.
        HandToEngine(routine, Seconds(static_cast<float>(routine.ResumeFrame - _frame()) * _fixedDeltaTime));
    }
    RemoveDone();
}

void FixedStepCoroutines::HandToEngine(const Routine& routine, Wait wait)
{
    // A routine whose owner is gone or inactive isn't continued.
    if (routine.Owner && routine.Owner->IsActive()) Routines::Continue(*routine.Owner, routine.Flow, wait, routine.Key);
}

void FixedStepCoroutines::RemoveDone()
{
    // Tick and Advance hold indexes into Active while _depth is above 0, and erasing would shift
    // them.
    if (_depth == 0) std::erase_if(Active, [](const Routine& routine) { return routine.Is == State::Done; });
}

bool FixedStepCoroutines::TryStart(Ref<Component> owner, Ptr<StepRoutine> routine, std::string_view key)
{
    if (!IsOn || !owner || !routine) return false;
    Active.push_back({owner, std::string(key), routine});
    ++Started;
    // The routine may finish, throw or be stopped in here. TryStart still returns true, because it
    // has been started.
    Advance(Active.size() - 1, _frame());
    return true;
}

void FixedStepCoroutines::Tick(int frame)
{
    if (!IsOn) return;
    ++_depth;
    // routines that are started during this loop wait for the next step
    for (size_t i = 0, count = Active.size(); i < count; ++i) {
        Routine& routine = Active[i];
        if (routine.Is != State::Resting) continue;
        // Checked on every step, so a routine ends with its owner even while its wait is still
        // running.
        if (!routine.Owner || !routine.Owner->Object().IsActive()) {
            routine.Is = State::Done;
            ++Dropped;
        } else if (frame >= routine.ResumeFrame) {
            Advance(i, frame);
        }
    }
    --_depth;
    RemoveDone();
}

void FixedStepCoroutines::Advance(size_t index, int frame)
{
    Active[index].Is = State::AtWork;
    // Resume may start other routines and so reallocate Active. Hence the copy of the pointer
    // here, and the new lookup by index afterwards.
    Ptr<StepRoutine> flow = Active[index].Flow;
    std::optional<Wait> wait;
    ++_depth;
    Guarded([&] { wait = flow->Resume(); }, [&] { return "in the fight's routine " + Active[index].Key; });
    --_depth;

    Routine& routine = Active[index];
    if (routine.Is == State::Done) return; // the routine has stopped itself
    bool isLeaving = routine.Is == State::Leaving;
    // Done is the default result; only a routine that waits again in a run that goes on returns to
    // Resting. An empty wait means that Resume threw.
    routine.Is = State::Done;
    if (!wait) {
        ++Threw;
    } else if (wait->kind == Wait::Kind::Done) {
        ++Finished;
    } else if (isLeaving) {
        HandToEngine(routine, *wait);
    } else {
        routine.Is = State::Resting;
        routine.ResumeFrame = frame + StepsFor(*wait);
    }
}

int FixedStepCoroutines::StepsFor(Wait wait)
{
    constexpr float tolerance = 0.0001f; // 0.3 s are 15 steps of 0.02 s, although the quotient is a little more
    switch (wait.kind) {
    case Wait::Kind::Seconds:
    case Wait::Kind::RealSeconds:
        return StepCount(wait.seconds, _fixedDeltaTime, tolerance);
    case Wait::Kind::NextFrame:
    case Wait::Kind::EndOfFrame:
    case Wait::Kind::FixedStep:
        return 1;
    default:
        // A wait that steps can't express lasts one step, so the routine goes on instead of
        // hanging.
        ++UnknownYields;
        return 1;
    }
}

template <class Matches> void FixedStepCoroutines::StopWhere(Matches matches)
{
    for (Routine& routine : Active) {
        if (routine.Is == State::Done || !matches(routine)) continue;
        routine.Is = State::Done;
        ++Stopped;
    }
    RemoveDone();
}

void FixedStepCoroutines::Stop(Ref<Component> owner, std::string_view key)
{
    if (!owner) return;
    StopWhere([&](const Routine& routine) { return routine.Owner == owner && routine.Key == key; });
    // After the run the engine may hold the routine. An empty key isn't passed on.
    if (!IsOn && !key.empty()) Routines::Stop(*owner, key);
}

int FixedStepCoroutines::Running()
{
    // Entries that are Done may stay in the list until the next RemoveDone, so the size of Active
    // would be too high.
    return static_cast<int>(
        std::count_if(Active.begin(), Active.end(), [](const Routine& routine) { return routine.Is != State::Done; }));
}

std::string FixedStepCoroutines::Describe()
{
    return fmt::format("on={} started={} finished={} stopped={} dropped={} threw={} unknownYields={} running={}",
                       IsOn ? "True" : "False", Started, Finished, Stopped, Dropped, Threw, UnknownYields, Running());
}
