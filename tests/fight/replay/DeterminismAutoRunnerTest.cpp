// Fights that start one after the other without players, to test whether they repeat exactly.
#include "fight/replay/DeterminismAutoRunner.h"

#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/data/Files.h"
#include "engine/render/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "support/ArmedRun.h"
#include "support/ToyFight.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using Plan = DeterminismAutoRunPlan;

namespace {

// A plan that the runner takes up as it stands: running, in play and on the device. The tests
// change single values of it to see what follows.
Plan Planned()
{
    Plan plan;
    plan.status = Plan::StatusRunning;
    plan.inPlay = plan.onDevice = true;
    plan.p1 = plan.p2 = "None";
    plan.currentRunId = "c0-1";
    plan.endAfterFrames = 60;
    return plan;
}
// Reads back what the runner has saved. If no plan can be loaded, the result is an empty one,
// which then fails the comparisons.
Plan Stored() { return Plan::TryLoad().ValueOr(Plan{}); }

// Stands in for the game around the runner: a game manager, a clock that the test moves, and a way
// into the fight that is open but leads nowhere. A test calls Start, runs frames, and makes a
// fight itself if it needs one.
class AutoRunner : public testing::Test
{
protected:
    AutoRunner()
    {
        GameManager::m_instance = &m_game;
        Time::SetClock([] { return s_now; });
        DeterminismAutoRunner::wayIn = {.isOpen = [] { return true; }, .take = [](auto, auto) {}};
    }
    // The game manager is a member of this fixture, so the global pointer must not outlive it.
    ~AutoRunner() override { GameManager::m_instance = nullptr; }

    // Plan, arm file and menu state have to be in place before AutoSpawn, which decides by them
    // whether a runner is made. The arm file carries the run id of the plan.
    void Start(const Plan& plan)
    {
        ASSERT_TRUE(plan.Save());
        Arm(Armed(DeterminismArmFile::ModeHashOnly, plan.currentRunId));
        GameManager::m_state = eGameState::MENU;
        DeterminismAutoRunner::AutoSpawn();
    }
    static void RunFrames(int count)
    {
        for (int i = 0; i < count; ++i) {
            // Clock and frame advance by the same 0.02 seconds, so 60 frames are 1.2 seconds for
            // waits of either kind. The clock is static and goes on from test to test, so time
            // doesn't run backwards.
            s_now += 0.02;
            Loop::Frame(0.02f);
        }
    }

    static inline double s_now = 0.0;
    GameManager m_game;
};

}

TEST_F(AutoRunner, PlaysThePlannedFightAndReportsIt)
{
    Plan plan = Planned();
    plan.captureAtRel = 20;
    plan.captureFrames = 3;
    plan.nextRun = 1;
    plan.targetFrameRates = {30, 0};
    Start(plan);
    RunFrames(60);
    // The runner has asked for the fight, but the fixture's `take` does nothing. It therefore
    // still waits at this stage until the toy fight below appears.
    EXPECT_EQ(Stored().deviceStage, "starting-fight None vs None");
    EXPECT_EQ(Window::TargetFrameRate(), 30);
    EXPECT_FALSE(Window::IsSynced());

    ToyFight fight;
    RunFrames(100);
    EXPECT_FALSE(DeterminismMode::IsActive);
    EXPECT_EQ(Window::TargetFrameRate(), 0);
    EXPECT_TRUE(Window::IsSynced());
    const Plan played = Stored();
    EXPECT_EQ(played.status, Plan::StatusRunComplete);
    EXPECT_FALSE(played.inPlay);
    EXPECT_THAT(played.completedLogs, ElementsAre("determinism-c0-1.log"));
    // The round begins at step 9 of a toy fight, and the plan ends the run 60 frames later: 9 + 60
    // = 69. The pictures count alike: the first is taken at 20 after the bell, which is step 29,
    // and the third at 22, step 31.
    EXPECT_THAT(*Files::Read(DeterminismArming::PathFor("determinism-c0-1.log")), HasSubstr("# end F=69 "));
    const std::string notes = *Files::Read(DeterminismArming::PathFor("shots-c0-1/frames.txt"));
    EXPECT_THAT(notes, HasSubstr("\n0 20 29 | - - - noanim - 0 - 0.000 - 0 charLocalX=- shake=0 stun=0.000 | "
                                 "- - - noanim -\n"));
    EXPECT_THAT(notes, HasSubstr("\n2 22 31 | "));
}

// No toy fight is made here. The first plan fails because of a name, the second because no run
// becomes active within its wait of 0 seconds.
TEST_F(AutoRunner, SaysWhatKeptAFightFromBeingPlayed)
{
    const struct
    {
        void (*change)(Plan& plan);
        std::string error;
    } cases[] = {
        {[](Plan& plan) { plan.p2 = "Nobody"; }, "unknown character name in plan: None / Nobody"},
        {[](Plan& plan) { plan.waitActiveSeconds = 0.0f; }, "harness did not activate within 0 s "},
    };
    for (const auto& [change, error] : cases) {
        Plan plan = Planned();
        change(plan);
        Start(plan);
        RunFrames(60);
        EXPECT_EQ(Stored().status, Plan::StatusFailed);
        EXPECT_THAT(Stored().error, StartsWith("run c0-1 attempt 1: " + error));
        // Removes the runner of this case, so that the next Start begins with a new one.
        Scenes::FindComponent<DeterminismAutoRunner>()->Object().DestroyNow();
    }
}

// The setup makes the run active, but no fight is there to take a step, and with a wait of 0
// seconds the runner gives up at once. The first attempt may be repeated; the third is the last
// and counts as failed.
TEST_F(AutoRunner, TriesAFightAgainThatNeverTookAStep)
{
    for (const auto& [attempt, status] : {std::pair(1, Plan::StatusRetry), std::pair(3, Plan::StatusFailed)}) {
        Plan plan = Planned();
        plan.attempt = attempt;
        plan.waitBootSeconds = 0.0f;
        Start(plan);
        RunFrames(60);
        DeterminismMode::OnFightSetupBegin();
        RunFrames(5);
        EXPECT_EQ(Stored().status, status);
        EXPECT_FALSE(DeterminismMode::IsActive);
        Scenes::FindComponent<DeterminismAutoRunner>()->Object().DestroyNow();
    }
}

// Each change takes away one of the conditions that Planned fulfils. One is enough to keep a
// runner from being made.
TEST_F(AutoRunner, TakesUpNoPlanThatIsNotItsOwn)
{
    void (*changes[])(Plan& plan) = {
        [](Plan& plan) { plan.status = Plan::StatusPending; },
        [](Plan& plan) { plan.inPlay = false; },
        [](Plan& plan) { plan.onDevice = false; },
    };
    for (auto change : changes) {
        Plan plan = Planned();
        change(plan);
        Start(plan);
        EXPECT_FALSE(Scenes::FindComponent<DeterminismAutoRunner>());
    }
}
