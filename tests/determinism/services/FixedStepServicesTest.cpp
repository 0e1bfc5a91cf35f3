/*
 * Tests a clock and a scheduler that count fixed steps instead of measuring time. Both read the
 * current step and the round's first step through callbacks over two globals, so a test moves time
 * by setting them, and RunTo raises g_frame before each Tick. Actions log themselves with their
 * step in g_done. The later tests copy the scheduler's fields back to an earlier state, as a
 * rewind does, and hand pending actions to the engine in the middle of a tick.
 */
#include "determinism/services/EngineDeferredScheduler.h"
#include "determinism/services/FixedStepDeferredScheduler.h"
#include "determinism/services/FixedStepGameClock.h"
#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "support/FieldCoverage.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

int g_frame, g_roundBeganAt;
int Frame() { return g_frame; }
int RoundBeganAt() { return g_roundBeganAt; }

std::vector<std::string> g_done;
void Begin() { g_done.push_back("begin@" + std::to_string(g_frame)); }

struct Fighter : Component
{
    FixedStepDeferredScheduler* scheduler = nullptr;
    void Act(int what) { g_done.push_back(std::to_string(what) + "@" + std::to_string(g_frame)); }
    void CancelSecond() { scheduler->Cancel(this, "second"); }
    void ActAgainSoon() { scheduler->Schedule(this, "again", {this, &Fighter::Act, 9}, 0.0f); }
    // Calling through an empty Ref throws, which makes this an action that fails.
    void Fail() { Ref<Fighter>()->Act(0); }
    void EndRun() { scheduler->HandToEngine(); }
};

class Scheduler : public testing::Test
{
protected:
    Scheduler()
    {
        g_frame = 100;
        g_roundBeganAt = 90;
        g_done.clear();
        fighter->scheduler = &scheduler;
    }
    void Schedule(std::string_view key, int what, float seconds)
    {
        scheduler.Schedule(fighter, key, {fighter, &Fighter::Act, what}, seconds);
    }
    void RunTo(int frame)
    {
        while (g_frame < frame) scheduler.Tick(++g_frame);
    }
    // The target comes first. The step counter isn't part of the scheduler, so a test that goes
    // back must also reset g_frame.
    static void CopyState(FixedStepDeferredScheduler& to, FixedStepDeferredScheduler& from)
    {
        CopyFields(FieldsOf(from), static_cast<Described*>(&to), static_cast<Described*>(&from));
    }

    // The fight begins at the latest 300 steps after the round, here at 90 + 300 = 390, unless
    // AdvanceFightLive sets an earlier step.
    FixedStepDeferredScheduler scheduler{Frame, RoundBeganAt, 0.02f, 300};
    Ref<Fighter> fighter = SceneObject::Create("Fighter").Add<Fighter>();
};

}

TEST(FixedStepGameClock, CountsFramesAndBeginsAnewWithASharedRound)
{
    FixedStepGameClock alone(Frame, 0.02f), lockstep(Frame, 0.02f, RoundBeganAt);
    g_roundBeganAt = g_frame = -1;
    // Step -1 reads as the base of 1000 s, not as 0.02 s less.
    EXPECT_EQ(lockstep.Time(), 1000.0f);
    g_frame = 50;
    // Exact comparison works because the time is one product of steps and step length. A sum of 50
    // additions would gather rounding errors.
    EXPECT_EQ(lockstep.Time(), 0.02f * 50.0f + 1000.0f);
    EXPECT_EQ(lockstep.DeltaTime(), 0.02f);

    g_roundBeganAt = 50;
    EXPECT_EQ(lockstep.RealtimeSinceStartup(), 1000.0f);
    g_frame = 110;
    EXPECT_EQ(lockstep.UnscaledTime(), 0.02f * 60.0f + 1000.0f);
    EXPECT_EQ(alone.Time(), 0.02f * 110.0f + 1000.0f);
    EXPECT_EQ(alone.FixedFrame(), 110);
}

TEST_F(Scheduler, ListsItsWholeStateForARewind)
{
    // The helper gets a size and a way to construct the object in memory of its own. A new member
    // that the scheduler doesn't list for a rewind should show up here.
    auto construct = [](void* memory) {
        return new (memory) FixedStepDeferredScheduler(Frame, RoundBeganAt, 0.02f, 300);
    };
    EXPECT_THAT(ForgottenBytes(sizeof(FixedStepDeferredScheduler), construct), testing::IsEmpty());
}

TEST_F(Scheduler, CountsDelaysInStepsRoundedUp)
{
    // 0.05 s are 2.5 steps and become 3. In float, 0.3 / 0.02 comes out slightly above 15, so it
    // takes 16 steps, one more than the same wait in a coroutine. Zero, negative, infinite and NaN
    // delays all mean the next step.
    struct
    {
        float seconds;
        int frame;
    } cases[] = {{0.05f, 103}, {0.06f, 103}, {0.3f, 116}, {0.0f, 101}, {-1.0f, 101}, {INFINITY, 101}, {NAN, 101}};
    for (auto [seconds, frame] : cases) {
        g_frame = 100;
        g_done.clear();
        Schedule("act", 1, seconds);
        RunTo(120);
        EXPECT_THAT(g_done, ElementsAre("1@" + std::to_string(frame))) << seconds;
    }
}

TEST_F(Scheduler, RunsDueActionsInTheirOrderAndLetsThemChangeWhatComes)
{
    Mishaps::Expect();
    Schedule("replaced", 1, 0.02f);
    scheduler.Schedule(fighter, "first", {fighter, &Fighter::CancelSecond}, 0.02f);
    Schedule("second", 2, 0.02f);
    scheduler.Schedule(fighter, "fail", {fighter, &Fighter::Fail}, 0.02f);
    scheduler.Schedule(fighter, "soon", {fighter, &Fighter::ActAgainSoon}, 0.02f);
    // These two have no key, so the second doesn't replace the first.
    ASSERT_TRUE(scheduler.TryDeferOnFixedStep(fighter, {fighter, &Fighter::Act, 3}, 0.0f));
    ASSERT_TRUE(scheduler.TryDeferOnFixedStep(fighter, {fighter, &Fighter::Act, 4}, 0.0f));
    // Replacing an action also moves it to the end, which is why 5 is logged after 3 and 4.
    Schedule("replaced", 5, 0.02f);
    EXPECT_TRUE(scheduler.IsScheduled(fighter, "second"));
    RunTo(102);
    // "second" was cancelled by an action of its own tick, and the failing one didn't hold up
    // those behind it. 9 was scheduled with no delay during step 101, yet had to wait for 102.
    EXPECT_THAT(g_done, ElementsAre("3@101", "4@101", "5@101", "9@102"));
    EXPECT_EQ(scheduler.Pending(), 0);

    Schedule("gone", 6, 0.0f);
    // With no owner, this action outlives the fighter, whose own action is dropped.
    scheduler.Schedule(nullptr, "free", {&Begin}, 0.0f);
    fighter->Object().DestroyNow();
    RunTo(103);
    EXPECT_EQ(g_done.back(), "begin@103");
}

TEST_F(Scheduler, BeginsTheFightOnAFrameCountedFromTheRound)
{
    std::vector<int> requested, fired;
    Connection onRequested = scheduler.FightLiveRequested.Connect([&](int rel) { requested.push_back(rel); });
    Connection onFired = scheduler.FightLiveFired.Connect([&](int rel) { fired.push_back(rel); });
    g_frame = 102;
    ASSERT_TRUE(scheduler.TryDeferToFightLiveFrame("Begin", &Begin));
    RunTo(200);
    // AdvanceFightLive takes an absolute step, while the signals report steps since the round:
    // requested at 102 - 90 = 12, fired at 290 - 90 = 200. The next call fails because 340 is
    // later than the 290 already set.
    EXPECT_TRUE(scheduler.AdvanceFightLive(90 + 200));
    EXPECT_FALSE(scheduler.AdvanceFightLive(90 + 250));
    RunTo(400);
    EXPECT_THAT(g_done, ElementsAre("begin@290"));
    EXPECT_THAT(requested, ElementsAre(12));
    EXPECT_THAT(fired, ElementsAre(200));
    EXPECT_FALSE(scheduler.AdvanceFightLive(500));
}

TEST_F(Scheduler, BeginsTheFightAtOnceWhenAskedBeforeTheRound)
{
    g_roundBeganAt = -1;
    auto engine = std::make_shared<EngineDeferredScheduler>();
    FixedStepDeferredScheduler withEngineTimers(Frame, RoundBeganAt, 0.02f, 300, engine);
    ASSERT_TRUE(withEngineTimers.TryDeferToFightLiveFrame("Begin", &Begin));
    // Without a round there is nothing to count from, so the request is marked -1 and the fight
    // begins in the next step.
    EXPECT_EQ(withEngineTimers.FightLiveRequestedRel, -1);
    withEngineTimers.Tick(++g_frame);
    EXPECT_THAT(g_done, ElementsAre("begin@101"));

    // With an engine scheduler attached, fixed-step deferral is refused and ordinary delays go to
    // the engine.
    EXPECT_FALSE(withEngineTimers.TryDeferOnFixedStep(fighter, {fighter, &Fighter::Act, 1}, 0.0f));
    withEngineTimers.Schedule(fighter, "act", {fighter, &Fighter::Act, 1}, 0.0f);
    EXPECT_TRUE(engine->IsScheduled(fighter, "act"));
}

TEST_F(Scheduler, KeepsTheFightsBeginningThroughARewind)
{
    // These two never tick; they only store the fields of the scheduler under test.
    FixedStepDeferredScheduler beforeRequest{Frame, RoundBeganAt, 0.02f, 300},
        afterRequest = {Frame, RoundBeganAt, 0.02f, 300};
    Schedule("act", 1, 10.0f);
    CopyState(beforeRequest, scheduler);
    ASSERT_TRUE(scheduler.TryDeferToFightLiveFrame("Begin", &Begin));
    CopyState(afterRequest, scheduler);

    ASSERT_TRUE(scheduler.AdvanceFightLive(200));
    RunTo(150);
    // Goes back to the state in which the fight's beginning was requested, but AdvanceFightLive hadn't yet set the step
    // at which the fight begins. It can be set anew.
    CopyState(scheduler, afterRequest);
    g_frame = 100;
    EXPECT_TRUE(scheduler.AdvanceFightLive(200));
    RunTo(250);
    EXPECT_THAT(g_done, ElementsAre("begin@200"));

    // goes back to the state before that request; the fight must begin all the same, though nobody requests it again
    CopyState(scheduler, beforeRequest);
    g_frame = 100;
    RunTo(250);
    EXPECT_THAT(g_done, ElementsAre("begin@200", "begin@200"));
    // The first rewind kept the request, so only the second one had to arm the beginning again. It
    // reused step 200, which had been set before going back.
    EXPECT_EQ(FixedStepDeferredScheduler::FightLiveRearms, 1);
    // Only "act" is left, since its 10 s are 500 steps.
    EXPECT_EQ(scheduler.Pending(), 1);
}

TEST_F(Scheduler, HandsWhatIsPendingToTheEngineWithTheRestOfItsDelay)
{
    scheduler.Schedule(fighter, "end", {fighter, &Fighter::EndRun}, 0.1f);
    // Due at 105 like the action above, which ends the run first. The engine therefore runs this
    // one a frame later, at 106.
    Schedule("same tick", 1, 0.1f);
    Schedule("cancelled", 2, 0.1f);
    Schedule("later", 3, 0.16f);
    ASSERT_TRUE(scheduler.TryDeferToFightLiveFrame("Begin", &Begin));
    scheduler.Cancel(fighter, "cancelled");
    RunTo(105);
    EXPECT_TRUE(g_done.empty());
    EXPECT_EQ(scheduler.Pending(), 0);

    auto frames = [](int count) {
        for (int i = 0; i < count; ++i) ++g_frame, Loop::Frame(0.02f);
    };
    frames(4);
    EXPECT_THAT(g_done, ElementsAre("1@106", "3@108"));
    // The handover at 105 left 390 - 105 = 285 steps until the fight begins. These frames end at
    // 388, just before it, and the next four reach 392.
    frames(279);
    EXPECT_EQ(g_done.size(), 2u);
    frames(4);
    EXPECT_EQ(g_done.size(), 3u);
}
