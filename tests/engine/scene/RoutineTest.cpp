#include "engine/base/Fields.h"
#include "engine/base/Flow.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Routines.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"
#include "support/Mishaps.h"

#include <gtest/gtest.h>

namespace {

std::vector<std::string> g_steps;

struct Sleeper : Component
{
    int count = 0;

    void Describe(Fields& f) override { MEMBERS(f, count, &Sleeper::Tick, &Sleeper::TickSlowly); }
    void Tick() { ++count; }
    Routine TickSlowly()
    {
        co_await NextFrame();
        ++count;
        co_await Seconds(0.05f);
        ++count;
    }
    Routine StopOthersAndGoOn()
    {
        StopAllRoutines();
        g_steps.push_back("still running");
        co_await NextFrame();
        g_steps.push_back("never");
    }
    Routine DestroyOwner()
    {
        std::string local = "still here";
        Object().DestroyNow();
        g_steps.push_back(local);
        co_await NextFrame();
        g_steps.push_back("never");
    }
    Routine Inner()
    {
        g_steps.push_back("inner begins");
        co_await NextFrame();
        g_steps.push_back("inner ends");
    }
    Routine Outer()
    {
        co_await Inner();
        g_steps.push_back("outer goes on in frame " + std::to_string(Time::FrameCount()));
    }
    Routine Failing()
    {
        co_await NextFrame();
        Ref<Sleeper>()->Tick();
    }
    Routine Catching()
    {
        try {
            co_await Failing();
        } catch (const Missing&) {
            g_steps.push_back("caught");
        }
        Ref<Sleeper>()->Tick();
    }
    Routine WaitingFor(RoutineHandle other)
    {
        co_await other;
        g_steps.push_back("never");
    }
    Routine WaitingForTheLost()
    {
        co_await Until([] { return Ref<Sleeper>()->count > 0; });
        g_steps.push_back("found");
    }
};

Sleeper& MakeSleeper()
{
    g_steps.clear();
    return SceneObject::Create("Sleeper").Add<Sleeper>();
}
void RunFrames(int count)
{
    for (int i = 0; i < count; ++i) Loop::Frame(0.02f);
}

}

TEST(Routine, RunsItsFirstSegmentInsideTheStartAndHandsBackInTheSameStep)
{
    Sleeper& sleeper = MakeSleeper();
    sleeper.StartRoutine(sleeper.Outer());
    EXPECT_EQ(g_steps, std::vector<std::string>{"inner begins"});
    RunFrames(1);
    EXPECT_EQ(g_steps.back(), "outer goes on in frame 1");
}

TEST(Routine, ThatStopsItsOwnersRoutinesRunsOnToItsNextWait)
{
    Sleeper& sleeper = MakeSleeper();
    RoutineHandle other = sleeper.StartRoutine("TickSlowly");
    sleeper.StartRoutine(sleeper.StopOthersAndGoOn());
    EXPECT_FALSE(other.IsRunning());
    RunFrames(3);
    EXPECT_EQ(g_steps, std::vector<std::string>{"still running"});
    EXPECT_EQ(sleeper.count, 0);
}

TEST(Routine, ThatDestroysItsOwnerKeepsItsLocalsUntilItsNextWait)
{
    Ref<Sleeper> sleeper = MakeSleeper();
    sleeper->StartRoutine(sleeper->DestroyOwner());
    EXPECT_TRUE(sleeper.IsDestroyed());
    RunFrames(2);
    EXPECT_EQ(g_steps, std::vector<std::string>{"still here"});
}

TEST(Routine, AwaitsALambdaWithCapturedValues)
{
    struct Waiter : Component
    {
        Routine Wait(std::shared_ptr<int> counter)
        {
            std::string text = "a text too long for the small buffer of a string";
            co_await Until([counter, text] { return ++*counter == 3 && text.size() > 40; });
            *counter = 100;
        }
    };
    Waiter& waiter = SceneObject::Create("Waiter").Add<Waiter>();
    auto counter = std::make_shared<int>(0);
    waiter.StartRoutine(waiter.Wait(counter));
    RunFrames(2);
    EXPECT_EQ(*counter, 2);
    RunFrames(1);
    EXPECT_EQ(*counter, 100);
    EXPECT_EQ(counter.use_count(), 1);
}

TEST(Routine, EndsForGoodWhenItsObjectIsSwitchedOffButNotWithADisabledComponent)
{
    Sleeper& sleeper = MakeSleeper();
    RoutineHandle first = sleeper.StartRoutine("TickSlowly");
    sleeper.SetEnabled(false);
    EXPECT_TRUE(first.IsRunning());
    sleeper.Object().SetActive(false);
    sleeper.Object().SetActive(true);
    EXPECT_FALSE(first.IsRunning());
    RunFrames(5);
    EXPECT_EQ(sleeper.count, 0);
}

TEST(Routine, ThatWaitsForAnotherDoesNotGoOnWhereBothAreStopped)
{
    Sleeper& sleeper = MakeSleeper();
    sleeper.StartRoutine(sleeper.WaitingFor(sleeper.StartRoutine(sleeper.TickSlowly())));
    sleeper.Object().SetActive(false);
    EXPECT_TRUE(g_steps.empty());
}

TEST(Routine, AFailureReachesTheOneWhoWaitsAndThenEndsOnlyTheRoutine)
{
    Mishaps::Expect();
    Sleeper& sleeper = MakeSleeper();
    RoutineHandle handle = sleeper.StartRoutine(sleeper.Catching());
    RunFrames(2);
    EXPECT_EQ(g_steps, std::vector<std::string>{"caught"});
    EXPECT_FALSE(handle.IsRunning());
}

TEST(Routine, EndsWhenTheConditionThatItWaitsForFails)
{
    Mishaps::Expect();
    Sleeper& sleeper = MakeSleeper();
    RoutineHandle handle = sleeper.StartRoutine(sleeper.WaitingForTheLost());
    RunFrames(1);
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_TRUE(g_steps.empty());
}

TEST(Routine, ScaledWaitsStandStillAtTimeScaleZeroAndRealOnesDoNot)
{
    struct Both : Component
    {
        int scaled = 0, real = 0;
        Routine Scaled() { co_await Seconds(0.03f), ++scaled; }
        Routine Real() { co_await RealSeconds(0.03f), ++real; }
    };
    double now = 0.0;
    Time::SetClock([&] { return now; });
    Both& both = SceneObject::Create("Both").Add<Both>();
    Time::SetScale(0.0f);
    both.StartRoutine(both.Scaled());
    both.StartRoutine(both.Real());
    for (int i = 0; i < 5; ++i) now += 0.02, Loop::Frame(0.02f);
    EXPECT_EQ(both.scaled, 0);
    EXPECT_EQ(both.real, 1);
    Time::SetScale(1.0f);
    RunFrames(2);
    EXPECT_EQ(both.scaled, 1);
}

TEST(Routine, CarriesItsLogScopeAcrossItsWaits)
{
    struct Scoped : Component
    {
        std::string seen;
        Routine Run()
        {
            Flow::SetScope(std::make_shared<const std::string>("login"));
            co_await NextFrame();
            seen = *Flow::CurrentScope();
        }
    };
    Scoped& scoped = SceneObject::Create("Scoped").Add<Scoped>();
    scoped.StartRoutine(scoped.Run());
    EXPECT_FALSE(Flow::CurrentScope());
    RunFrames(1);
    EXPECT_EQ(scoped.seen, "login");
}

TEST(DelayedCalls, AreKeptByNameAndRunInScaledTime)
{
    Sleeper& sleeper = MakeSleeper();
    sleeper.CallLater("Tick", 0.03f);
    EXPECT_TRUE(sleeper.IsCallPending("Tick"));
    RunFrames(1);
    EXPECT_EQ(sleeper.count, 0);
    RunFrames(1);
    EXPECT_EQ(sleeper.count, 1);
    EXPECT_FALSE(sleeper.IsCallPending("Tick"));
    sleeper.CallLater("Tick", 0.01f, 0.02f);
    RunFrames(3);
    EXPECT_EQ(sleeper.count, 4);
    sleeper.CancelCalls("Tick");
    RunFrames(3);
    EXPECT_EQ(sleeper.count, 4);
}

TEST(StepRoutine, TakesUpItsWorkFromItsFields)
{
    struct Flashes : StepRoutine
    {
        int flashes = 0, total = 0;
        Wait Step() override
        {
            ROUTINE_BEGIN;
            for (flashes = 0; flashes < 3; ++flashes) {
                ++total;
                ROUTINE_WAIT(FixedStep());
            }
            total += 100;
            ROUTINE_END;
        }
    };
    auto flashes = std::make_shared<Flashes>();
    Sleeper& sleeper = MakeSleeper();
    RoutineHandle handle = Routines::Start(sleeper, flashes);
    EXPECT_EQ(flashes->total, 1);
    RunFrames(2);
    EXPECT_EQ(flashes->total, 3);
    RunFrames(1);
    EXPECT_EQ(flashes->total, 103);
    EXPECT_FALSE(handle.IsRunning());
}

TEST(StepRoutine, WaitsForConditionsAndForOthersThatHandBackInTheSameStep)
{
    struct Inner : StepRoutine
    {
        Wait Step() override
        {
            ROUTINE_BEGIN;
            g_steps.push_back("inner begins");
            ROUTINE_WAIT(FixedStep());
            g_steps.push_back("inner ends");
            ROUTINE_END;
        }
    };
    struct Outer : StepRoutine
    {
        Heap* heap = nullptr;
        int tests = 0;
        Wait Step() override
        {
            ROUTINE_BEGIN;
            ROUTINE_RUN(heap->Make<Inner>());
            g_steps.push_back("outer goes on");
            ROUTINE_WAIT_UNTIL(++tests == 2);
            g_steps.push_back("the condition holds");
            ROUTINE_END;
        }
        void Describe(Fields& f) override
        {
            StepRoutine::Describe(f);
            MEMBERS(f, tests);
            SKIPPED(f, heap);
        }
    };
    Heap heap;
    Ptr<Outer> outer = heap.Make<Outer>();
    outer->heap = &heap;
    Sleeper& sleeper = MakeSleeper();
    RoutineHandle handle = Routines::Start(sleeper, outer);
    EXPECT_EQ(g_steps, std::vector<std::string>{"inner begins"});
    RunFrames(1);
    EXPECT_EQ(g_steps.back(), "outer goes on");
    EXPECT_EQ(outer->tests, 0);
    RunFrames(1);
    EXPECT_EQ(g_steps.size(), 3u);
    RunFrames(1);
    EXPECT_EQ(g_steps.back(), "the condition holds");
    EXPECT_FALSE(handle.IsRunning());
}
