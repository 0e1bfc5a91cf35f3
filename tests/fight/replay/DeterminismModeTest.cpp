/*
 * Plays toy fights with and without an arm file and checks what the determinism mode makes of
 * them. Setting up a fight takes up the arm file and starts a run; the steps are then hashed into
 * a log, which is closed when the game ends, the fight is destroyed or EndRun is called. Most
 * tests judge a run by that log, so they end the run before they read it. The mode, its clock and
 * its random numbers are global, which is why many tests also check that the engine's clock is
 * back, recognizable by frame -1.
 */
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "determinism/services/EngineGameClock.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "fight/engine/KRN.h"
#include "fight/replay/TableRing.h"
#include "support/ArmedRun.h"
#include "support/Frames.h"
#include "support/ToyFight.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::string LogText(const std::string& runId) { return *Files::Read(PathOfLog(runId)); }

}

// The opposite case to all others: without an arm file the fight must still go live and land hits,
// but with the engine's own time.
TEST(DeterminismMode, LeavesAFightThatNobodyArmedToTheEngine)
{
    ToyFight fight;
    fight.RunFrames(300);
    EXPECT_FALSE(DeterminismMode::IsActive);
    EXPECT_TRUE(DeterminismMode::FightIsLive());
    EXPECT_GT(fight.hits(), 3);
    EXPECT_EQ(Det::Clock().FixedFrame(), -1);
}

TEST(DeterminismMode, WritesAHashOfEachStepAndEndsWithTheGame)
{
    // The arm file has to exist before the fight is made, because the fight's setup looks for it.
    Arm(Armed("hash-only", "fight"));
    {
        ToyFight fight;
        // the file that starts a run was deleted, since it is valid for one fight only
        EXPECT_FALSE(DeterminismArming::Exists());
        EXPECT_TRUE(DeterminismMode::IsActive);
        fight.RunFrames(100);
        // Steps count from 0, so a hundred of them end at 99.
        EXPECT_EQ(DeterminismMode::FixedFrame, 99);
        EXPECT_EQ(DeterminismMode::RoundBeganAt, 9);
        EXPECT_GT(Det::Rng().DrawCount(), 0);
    }
    // Leaving the block has destroyed the fight, and the run with it. Only now is the log
    // complete.
    EXPECT_FALSE(DeterminismMode::IsActive);
    EXPECT_EQ(Det::Clock().FixedFrame(), -1);

    RunLogData log = LogOf("fight");
    EXPECT_EQ(log.Hashes.size(), 100u);
    EXPECT_EQ(log.RoundBeganAt, 9);
    EXPECT_TRUE(log.HasFooter);
    std::vector<int> dumped;
    for (const auto& [frame, values] : log.Dumps) dumped.push_back(frame);
    // Values are written out at the first step, when the round begins at 9, and then every 25
    // steps: 34, 59 and 84. The next would be 109, after the end.
    EXPECT_THAT(dumped, ElementsAre(0, 9, 34, 59, 84));
    EXPECT_EQ(log.Dumps[9][0], (std::pair<std::string, std::string>("p1.present", "1")));
    EXPECT_EQ(log.Header["why"], "armed:hash-only");
    EXPECT_EQ(log.Header["timers"], "fixed");
    EXPECT_THAT(LogText("fight"), HasSubstr("# fightLiveAt=R+5_(requested_R+0)\n"));
}

TEST(DeterminismMode, ReplaysARecordedFightAtAnyFrameRate)
{
    Arm(Armed("record", "recorded"));
    {
        ToyFight fight;
        fight.RunFrames(600, 1.0f / 30.0f);
        EXPECT_GT(fight.hits(), 10);
    }
    for (float framesPerSecond : {30.0f, 144.0f}) {
        Arm(Armed("replay", "replayed"));
        ToyFight fight;
        // The replay lasts 20 seconds at either rate: 600 frames at 30 a second, 2880 at 144.
        fight.RunFrames(static_cast<int>(20.0f * framesPerSecond), 1.0f / framesPerSecond);
        // The fight still exists here, so the run has to be ended by hand before its log is
        // compared.
        DeterminismMode::EndRun("played");
        CompareResult result = DeterminismLogComparer::Compare(LogOf("recorded"), LogOf("replayed"));
        EXPECT_EQ(result.Verdict, CompareVerdict::Identical) << result.Summary(0.02f);
        // 20 seconds hold about 1000 steps. A few may be lost at the end through rounding, but two
        // logs that agree because they are nearly empty must not pass.
        EXPECT_GT(result.FramesCompared, 980);
    }
}

TEST(DeterminismMode, EndsAReplayWhereItsRecordingWasCutOff)
{
    Arm(Armed("record", "cut"));
    {
        ToyFight fight;
        fight.RunFrames(300);
    }
    Arm(Armed("replay", "cut-replayed"));
    ToyFight fight;
    // Goes on 100 frames longer than the recording. The fight is still there afterwards, so the
    // run can only have ended because the recorded inputs ran out.
    fight.RunFrames(400);
    EXPECT_FALSE(DeterminismMode::IsActive);
    EXPECT_TRUE(LogOf("cut-replayed").HasFooter);
    EXPECT_EQ(LogOf("cut-replayed").Hashes.size(), LogOf("cut").Hashes.size());
}

// Setting up the same run twice must start the random numbers afresh, while a new arm file must
// close the old run and begin the next.
TEST(DeterminismMode, SetsAFightUpAgainWithTheSameNumbers)
{
    Arm(Armed("hash-only", "again"));
    ToyFight fight;
    int first = Det::Rng().Range(0, 1000000);
    // Making the toy fight was the first setup, this is the second; hence setupCalls=2 in the log.
    // The numbers start from their beginning, so the same draw gives the same result and counts as
    // the first.
    DeterminismMode::OnFightSetupBegin();
    EXPECT_EQ(Det::Rng().Range(0, 1000000), first);
    EXPECT_EQ(Det::Rng().DrawCount(), 1);
    fight.RunFrames(3);
    Arm(Armed("hash-only", "next"));
    DeterminismMode::OnFightSetupBegin();
    EXPECT_TRUE(LogOf("again").HasFooter);
    EXPECT_THAT(LogText("again"), HasSubstr("# setupCalls=2\n"));
    EXPECT_EQ(DeterminismMode::RunId, "next");
    // The new run has been set up but hasn't taken a step.
    EXPECT_EQ(DeterminismMode::FixedFrame, -1);
}

// Only the object with KRN exists, without fighters or steps. Destroying it has to end the run all
// the same.
TEST(DeterminismMode, EndsWithAFightThatWasLeftBeforeItBegan)
{
    Arm(Armed("hash-only", "left"));
    SceneObject& hub = SceneObject::Create("Fight");
    hub.Add<KRN>();
    DeterminismMode::OnFightSetupBegin();
    ASSERT_TRUE(DeterminismMode::IsActive);
    hub.DestroyNow();
    EXPECT_FALSE(DeterminismMode::IsActive) << "the next one would go on with its numbers and its players";
    EXPECT_TRUE(LogOf("left").HasFooter);
}

// Switches the services off one by one. An empty value means the deterministic service; "off" for
// c3 hands timers and routines back to the engine, and "off" for c2 also clock and tickers. The
// upper-case values show that the spelling doesn't matter.
TEST(DeterminismMode, TakesTheServicesThatTheArmFileAsksFor)
{
    struct
    {
        const char *rng, *c2, *c3, *clock, *tickers, *timers, *source;
        bool hasRoutines;
    } cases[] = {
        {"", "", "", "FixedStepGameClock", "fixed", "fixed", "Pcg32RandomSource", true},
        {"ENGINE", "", "off", "FixedStepGameClock", "fixed", "engine", "EngineRandomSource", false},
        {"", "OFF", "off", "EngineGameClock", "render", "engine", "Pcg32RandomSource", false},
    };
    for (const auto& [rng, c2, c3, clock, tickers, timers, source, hasRoutines] : cases) {
        // An empty mode counts as hash-only, which the header confirms below.
        DeterminismArmFile arm = Armed("", "services");
        arm.rng = rng;
        arm.c2 = c2;
        arm.c3 = c3;
        arm.rngSites = true;
        Arm(arm);
        ToyFight fight;
        fight.RunFrames(60);
        EXPECT_TRUE(DeterminismMode::FightIsLive());
        // Has to be checked before EndRun, as long as the run's services are in use.
        EXPECT_EQ(FixedStepCoroutines::IsOn, hasRoutines);
        DeterminismMode::EndRun("enough");
        EXPECT_TRUE(DeterminismMode::FightIsLive()) << "both may still act";
        auto header = LogOf("services").Header;
        EXPECT_EQ(header["mode"], "hash-only");
        EXPECT_EQ(header["clock"], clock);
        EXPECT_EQ(header["tickers"], tickers);
        EXPECT_EQ(header["timers"], timers);
        EXPECT_EQ(header["rng"], source);
        EXPECT_EQ(LogOf("services").Hashes.size(), 60u);
    }
}

// Three runs that fail during setup: a replay without a recording, lockstep without a match, and a
// run id that can't become a file name. The fight has to go on with the engine's clock, and the
// log has to say why.
TEST(DeterminismMode, GoesOnWithTheEngineWhenARunCantBegin)
{
    DeterminismArmFile nothing = Armed("replay");
    nothing.inputFile.clear();
    for (const auto& [arm, problem] : {std::pair{nothing, "replay armed without inputFile"},
                                       std::pair{Armed("lockstep", "alone"), "lockstep inputs: no lockstep StartMatch"},
                                       std::pair{Armed("hash-only", "/../../escaped"), "no place for a file named"}}) {
        // Atomic, since a listener may be called on another thread. The listener refers to this
        // variable and so has to be removed before the loop's pass ends.
        std::atomic<bool> isReported = false;
        int listener = Log::AddListener([&](LogKind, std::string_view line, std::string_view) {
            if (Text::Contains(line, "[DET] DISABLED: setup threw — InvalidOperation: " + std::string(problem)))
                isReported = true;
        });
        Arm(arm);
        ToyFight fight;
        EXPECT_FALSE(DeterminismMode::IsActive);
        EXPECT_EQ(Det::Clock().FixedFrame(), -1);
        EXPECT_TRUE(RunFramesUntil([&] { return isReported.load(); })) << problem;
        Log::RemoveListener(listener);
    }
}

// Breaks a run while a fighter is stunned. The routine that ends the stun was started under the
// run and has to finish under the engine.
TEST(DeterminismMode, LeavesNoFighterStunnedWhenARunFailsInTheMiddle)
{
    Arm(Armed("hash-only", "fails"));
    ToyFight fight;
    for (int i = 0; i < 500 && !fight.p1->isStunned; ++i) fight.RunFrames(1);
    ASSERT_TRUE(fight.p1->isStunned);
    const float health = fight.p1->health, now = Det::Clock().Time();
    // Makes the next step fail, which disables the run.
    fight.p1->isBroken = true;
    fight.RunFrames(1);
    EXPECT_FALSE(DeterminismMode::IsActive);
    EXPECT_TRUE(LogOf("fails").Disabled);
    EXPECT_TRUE(fight.p1->isStunned);
    for (int i = 0; i < 40 && fight.p1->isStunned; ++i) fight.RunFrames(1);
    // Time must go on from where the run left it. A jump to the engine's own time would end the
    // stun at once or much too late.
    EXPECT_NEAR(Det::Clock().Time(), now + 0.36f, 0.05f);
    EXPECT_FALSE(fight.p1->isStunned);
    // the health has risen; the routine in which the fighter gets up does that at its end, so this routine has ended,
    // too
    EXPECT_EQ(fight.p1->health, health + 1.0f);
}

TEST(DeterminismMode, EndsInTheMiddleOfAStepWhenAnActionOrARoutineEndsTheGame)
{
    // Ends the game from within a step, after a tenth of a second.
    struct EndGame : StepRoutine
    {
        Wait Step() override
        {
            ROUTINE_BEGIN;
            ROUTINE_WAIT(Seconds(0.1f));
            KRN::FireGameEnds(nullptr, nullptr);
            ROUTINE_END;
        }
    };
    // A scheduled action and a routine must end the run at the same step. Steps 0 to 23 are
    // hashed; the game ends during the 25th step, five steps or 0.1 seconds after the first 20,
    // and that one gets no hash.
    for (bool byRoutine : {false, true}) {
        Arm(Armed("hash-only", "ends"));
        ToyFight fight;
        fight.RunFrames(20);
        Heap heap;
        if (byRoutine)
            Det::StartCoroutine(fight.p1, heap.Make<EndGame>());
        else
            Det::Scheduler().Schedule(nullptr, "end", {&KRN::FireGameEnds, nullptr, nullptr}, 0.1f);
        fight.RunFrames(10);
        EXPECT_FALSE(DeterminismMode::IsActive);
        EXPECT_TRUE(LogOf("ends").HasFooter);
        EXPECT_EQ(LogOf("ends").Hashes.size(), 24u);
    }
}

// The fighters start with different settings, so the test can tell whether the run restores what
// it found or simply sets one value for both.
TEST(DeterminismMode, MovesClipsWithTheStepsOnlyWhileItRuns)
{
    TableRing ring;
    ring.first.control.overrideAnimatorUpdate = false;
    Arm(Armed("hash-only", "animators"));
    DeterminismMode::OnFightSetupBegin();
    DeterminismMode::OnFixedStepBegin();
    for (RingFighter* fighter : {&ring.first, &ring.second}) {
        // During the run both clips move with the steps. The update therefore switches the
        // animator off, or the engine would move the figure a second time.
        EXPECT_TRUE(fighter->control.overrideAnimatorUpdate);
        fighter->control.DoFixedUpdate();
        EXPECT_FALSE(fighter->animator.IsEnabled());
    }
    DeterminismMode::OnFixedStepEnd();
    DeterminismMode::EndRun("enough");
    EXPECT_FALSE(ring.first.control.overrideAnimatorUpdate);
    EXPECT_TRUE(ring.first.animator.IsEnabled());
    EXPECT_TRUE(ring.second.control.overrideAnimatorUpdate); // true again, as before the run
    EXPECT_THAT(LogText("animators"), HasSubstr("# animatorPolicy=sim-stepped@F0_overrideWas=False/True\n"));
    EXPECT_THAT(LogText("animators"), HasSubstr("# finished=enough\n"));
}
