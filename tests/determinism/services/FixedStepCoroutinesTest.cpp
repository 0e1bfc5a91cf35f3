/*
 * Runs step routines in fixed steps of 0.02 s and checks at which step each one continues. The
 * test owns the step counter: RunTo raises g_frame and passes it to Tick, and the routines log
 * their text with that step in g_done. The tests cover how waits become whole steps, how a routine
 * can end early, and how the rest goes on with the engine's frames after a routine has called
 * Deactivate in the middle of a tick.
 */
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

int g_frame;
std::vector<std::string> g_done;
void Note(const std::string& what) { g_done.push_back(what + "@" + std::to_string(g_frame)); }

struct Fighter : Component
{};

/// Waits once, and then notes the step at which it continues.
struct Nap : StepRoutine
{
    Wait wait;
    std::string name;
    explicit Nap(Wait rest = FixedStep(), std::string called = "nap") : wait(rest), name(std::move(called)) {}
    // Step is entered anew at each continuation and resumes after its last wait, so what must
    // outlast a wait has to be a member, not a local variable.
    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT(wait);
        Note(name);
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, name);
        // Nothing reads the wait again once the routine has been suspended.
        SKIPPED(f, wait);
    }
};

class Coroutines : public testing::Test
{
protected:
    Coroutines()
    {
        g_frame = 100;
        g_done.clear();
        FixedStepCoroutines::Activate([] { return g_frame; }, 0.02f);
    }
    static void RunTo(int frame)
    {
        while (g_frame < frame) FixedStepCoroutines::Tick(++g_frame);
    }
    void StartNap(Wait wait, const std::string& name)
    {
        Det::StartCoroutine(fighter, heap.Make<Nap>(wait, name), name);
    }

    Heap heap;
    Ref<Fighter> fighter = SceneObject::Create("Fighter").Add<Fighter>();
};

/// Ends the run from within a routine, like one that wins the game.
struct EndRun : StepRoutine
{
    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT(FixedStep());
        // The routine isn't cut off by ending the run. Its next wait is timed by the engine: 0.04
        // s are two frames, so it continues at 103.
        FixedStepCoroutines::Deactivate();
        Note("end run");
        ROUTINE_WAIT(Seconds(0.04f));
        Note("after the run");
        ROUTINE_END;
    }
};
struct StopItself : StepRoutine
{
    Ref<Fighter> fighter;
    explicit StopItself(Ref<Fighter> owner) : fighter(owner) {}
    Wait Step() override
    {
        ROUTINE_BEGIN;
        // Stopping itself doesn't break off the code that is running; it only prevents the
        // continuation after the next wait.
        Det::StopCoroutine(fighter, "self");
        Note("goes on to its next wait");
        ROUTINE_WAIT(FixedStep());
        Note("never");
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, fighter);
    }
};
struct Fail : StepRoutine
{
    // Following an empty Ref throws, so this routine fails before it can return a wait.
    Wait Step() override { return Ref<Fighter>()->IsActive() ? NextFrame() : FixedStep(); }
};

}

TEST_F(Coroutines, WaitInWholeSteps)
{
    // 0.1 s are 5 steps, and 0.05 s are 2.5 steps, which become 3. A wait of zero still takes one
    // step, so nothing continues in the step in which it started.
    struct
    {
        Wait wait;
        int frame;
    } cases[] = {{Seconds(0.1f), 105}, {Seconds(0.3f), 115}, {Seconds(0.05f), 103}, {Seconds(0.0f), 101},
                 {FixedStep(), 101},   {NextFrame(), 101},   {EndOfFrame(), 101}};
    for (auto [wait, frame] : cases) {
        g_frame = 100;
        g_done.clear();
        // While a run is active the engine doesn't own the routine, so the handle comes back
        // empty.
        EXPECT_EQ(Det::StartCoroutine(fighter, heap.Make<Nap>(wait)), RoutineHandle());
        RunTo(120);
        EXPECT_THAT(g_done, ElementsAre("nap@" + std::to_string(frame))) << wait.seconds;
    }
    EXPECT_EQ(FixedStepCoroutines::Describe(),
              "on=True started=7 finished=7 stopped=0 dropped=0 threw=0 unknownYields=0 running=0");
}

TEST_F(Coroutines, EndAloneWhenTheyFailAreStoppedOrLoseTheirOwner)
{
    Mishaps::Expect();
    Ref<Fighter> other = SceneObject::Create("Other").Add<Fighter>();
    Det::StartCoroutine(other, heap.Make<Nap>(), "dropped");
    Det::StartCoroutine(fighter, heap.Make<Fail>(), "fails");
    Det::StartCoroutine(fighter, heap.Make<StopItself>(fighter), "self");
    StartNap(FixedStep(), "stopped");
    StartNap(FixedStep(), "kept");
    Det::StopCoroutine(fighter, "stopped");
    Det::StopCoroutine(fighter, "nobody");
    // The owner is inactive during step 101 only. That is enough to drop its routine for good, as
    // the two steps after its return show.
    other->Object().SetActive(false);
    RunTo(101);
    other->Object().SetActive(true);
    RunTo(103);
    // The first text bears step 100 because a routine runs up to its first wait inside
    // StartCoroutine.
    EXPECT_THAT(g_done, ElementsAre("goes on to its next wait@100", "kept@101"));
    EXPECT_EQ(FixedStepCoroutines::Describe(),
              "on=True started=5 finished=1 stopped=2 dropped=1 threw=1 unknownYields=0 running=0");
}

TEST_F(Coroutines, GoOnWithTheEngineWhenTheRunEnds)
{
    StartNap(FixedStep(), "same step");
    Det::StartCoroutine(fighter, heap.Make<EndRun>(), "ends");
    StartNap(Seconds(0.06f), "later");
    StartNap(Seconds(0.06f), "stopped");
    RunTo(101);
    EXPECT_THAT(g_done, ElementsAre("same step@101", "end run@101"));
    EXPECT_EQ(FixedStepCoroutines::Running(), 0);
    // This routine was started during the run, so its name still finds it after the engine has
    // taken over.
    Det::StopCoroutine(fighter, "stopped");

    auto byHandle = Det::StartCoroutine(fighter, heap.Make<Nap>(Seconds(10.0f)), "engine");
    // A routine started after the run isn't known by its name here, so only the handle can tell
    // that it is still running.
    Det::StopCoroutine(fighter, "engine");
    EXPECT_TRUE(byHandle.IsRunning());
    // Loop::Frame doesn't touch g_frame, so the test counts along. "later" has used one of its
    // three steps by 101 and gets the other two as frames.
    for (int i = 0; i < 4; ++i) ++g_frame, Loop::Frame(0.02f);
    EXPECT_THAT(g_done, ElementsAre("same step@101", "end run@101", "later@103", "after the run@103"));
}
