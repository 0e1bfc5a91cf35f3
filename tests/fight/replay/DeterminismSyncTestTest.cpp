// The test that a fight stays the same however often its steps are repeated.
#include "determinism/proof/DeterminismSyncTest.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "determinism/snapshot/FightObjects.h"
#include "engine/base/Fields.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/SceneObject.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/replay/FightInRuns.h"
#include "support/ArmedRun.h"
#include "support/GameProcess.h"
#include "support/Puppet.h"
#include "support/ToyFight.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::ContainsRegex;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::StartsWith;

namespace {

// The log must have been written already, as the read's result is dereferenced at once; the tests
// below end the run with DeterminismMode::EndRun first.
std::string LogText(const std::string& mode) { return *Files::Read(PathOfLog(mode)); }

void Record(int frames)
{
    Arm(Armed("record"));
    ToyFight fight;
    fight.RunFrames(frames);
    // Rejects a fight in which too little happens to prove anything. The division drops the
    // remainder: 1500 frames need more than 50 hits, 60 frames more than 2.
    EXPECT_GT(fight.hits(), frames / 30);
}

/// A fighter's figure, which sways during a stun.
struct Mime : Component
{
    Ref<ToyFighter> fighter;
    Ref<AnimatorControl> clips;
    bool isReeling = false;

    static void Show(ToyFighter& fighter)
    {
        SceneObject& figure = Puppet::Create();
        figure.SetParent(&fighter.Object());
        figure.Add<Animator>();
        Mime& mime = figure.Add<Mime>();
        mime.fighter = fighter;
        mime.clips = figure.Add<AnimatorControl>();
        mime.clips->SetDefaultClip(Puppet::MakeClip("idle", {.length = 2.0f}), "idle", 1.0f, WrapMode::Loop);
        mime.clips->AddClip(Puppet::MakeClip("reel", {.leftArmDegrees = 20}), "reel", 1.0f, WrapMode::Once);
        fighter.myMoveSetScript = figure.Add<MoveSetScript>();
        fighter.myMoveSetScript->animatorControl = mime.clips;
        FightObjects::Add(figure);
        mime.Play();
    }
    // Books its own next call with a delay of zero, so it runs in every step. It starts a blend
    // only when the stun begins or ends; without the comparison with isReeling, each step would
    // start the blend anew.
    void Play()
    {
        Object().SetLocalX(fighter->x);
        if (fighter->isStunned != isReeling) {
            isReeling = fighter->isStunned;
            clips->CrossFade(isReeling ? "reel" : "idle", 0.1f);
        }
        KRN::DelaySynchronizedAction({this, &Mime::Play}, 0.0f);
    }
    // isReeling has to go back together with the fighter: if a rewind to before a stun left it
    // true, Play would blend to "idle" there, which the first run didn't do.
    void Describe(Fields& f) override { MEMBERS(f, fighter, clips, isReeling); }
};

/// An object beside the fighters that makes one of them stronger in every step, by more each time. `isWhole`: its own
/// counter is saved with the fight; if it isn't, repeated steps differ.
template <bool isWhole> struct Crowd : Component
{
    Ref<ToyFighter> fighter;
    int cheers = 0;

    static Crowd& Arrive(ToyFighter& fighter)
    {
        SceneObject& object = SceneObject::Create("crowd");
        FightObjects::Add(object);
        Crowd& crowd = object.Add<Crowd>();
        crowd.fighter = fighter;
        crowd.Cheer();
        return crowd;
    }
    void Cheer()
    {
        // The counter rises before it is used, so the calls add 0.01, 0.02, 0.03 and so on. If a
        // rewind restores strength but not cheers, a repeated step that added 0.03 adds 0.04
        // instead.
        fighter->strength += 0.01f * static_cast<float>(++cheers);
        KRN::DelaySynchronizedAction({this, &Crowd::Cheer}, 0.0f);
    }
    void Describe(Fields& f) override
    {
        MEMBERS(f, fighter);
        if (isWhole)
            MEMBERS(f, cheers);
        else
            SKIPPED(f, cheers);
    }
};

/// A value that changes in every step but isn't saved with the fight, so repeated steps differ.
struct Temper : Component
{
    int anger = 0;
    // Must sit on the fighter's own object, since Get looks for the ToyFighter there. The first
    // call adds 1 to the strength, the second 2.
    void Rise()
    {
        Get<ToyFighter>()->strength += static_cast<float>(++anger);
        KRN::DelaySynchronizedAction({this, &Temper::Rise}, 0.0f);
    }
    void Describe(Fields& f) override { MEMBERS(f, anger); }
};

/// Makes a mistake that the test must find: changes a card's definition during the fight. All fights share definitions,
/// so a rewind doesn't put them back.
struct Wear : Component
{
    Ptr<ToyCard> definition;
    // Needs a definition before the first call. It touches nothing of the fighter, so both runs of
    // a step still end equal and only the definition's damage gives the mistake away.
    void Rub()
    {
        ++definition->damage;
        KRN::DelaySynchronizedAction({this, &Wear::Rub}, 0.0f);
    }
    void Describe(Fields& f) override { MEMBERS(f, definition); }
};

}

// --- Each of these in a process of its own

TEST(DeterminismSyncTest, DISABLED_Record) { Record(1500); }

// Plays the recorded fight again for 30 seconds at the frame rate in the process's argument, which
// std::stoi needs as a number: 900 frames at 30, 4320 at 144. The number of tested steps depends
// on time and not on frames, so one range, 1400 to 1599, fits both rates.
TEST(DeterminismSyncTest, DISABLED_Replay)
{
    Arm(ArmedWithSyncTest("replay"));
    ToyFight fight;
    Mime::Show(*fight.p1);
    Mime::Show(*fight.p2);
    const int framesPerSecond = std::stoi(GameProcess::Argument());
    int stunned = 0, blends = 0, routines = 0, chairs = 0;
    for (int i = 0; i < 30 * framesPerSecond; ++i) {
        // Read before the frame, so that a chair counts once, in the frame in which it goes.
        const bool hadChair = !!fight.p1->chair;
        fight.RunFrames(1, 1.0f / static_cast<float>(framesPerSecond));
        stunned += fight.p1->isStunned;
        blends += AnimatorOf(fight.p1.Get())->IsInTransition();
        routines += FixedStepCoroutines::Running() > 0;
        chairs += hadChair && !fight.p1->chair;
    }
    // Makes sure that rewinds have interrupted enough stuns, blends and routines.
    EXPECT_GT(stunned, 100);
    EXPECT_GT(blends, 40);
    EXPECT_GT(routines, 100);
    EXPECT_GT(chairs, 10);
    EXPECT_THAT(DeterminismSyncTest::Describe(), MatchesRegex("tests=1[45][0-9][0-9] mismatches=0 firstMismatch=none "
                                                              "saves=.* unrestorable=0 .* boneTolTests=0 .*"));
}

// --- The tests

TEST(DeterminismSyncTest, StepsOfAReplayEndTheSameWhenTheyAreRunAgain)
{
    const TemporaryFolder data;
    auto log = [&](const std::string& mode) {
        return *DeterminismLogComparer::Parse(*Files::Read(data / ("determinism-" + mode + ".log")));
    };
    ASSERT_EQ(GameProcess("DeterminismSyncTest.DISABLED_Record", data.Path()).Wait(), 0);
    uint64_t allHashes = Fnv1a::Offset64;
    for (const RunLogData::HashLine& line : log("record").Hashes) allHashes = Fnv1a::Step64(allHashes, line.Hash);
    // The hash of all steps. It changes if this test's small fight changes, but never with compiler options or the
    // machine.
    EXPECT_EQ(allHashes, 0xed88bd4611793f8du);

    // Both frame rates are compared with the same recording, since the length of a frame mustn't
    // change the steps. The lower bound on FramesCompared keeps a short log from passing as
    // identical.
    for (const std::string framesPerSecond : {"30", "144"}) {
        ASSERT_EQ(GameProcess("DeterminismSyncTest.DISABLED_Replay", data.Path(), framesPerSecond).Wait(), 0);
        const CompareResult result = DeterminismLogComparer::Compare(log("record"), log("replay"));
        EXPECT_EQ(result.Verdict, CompareVerdict::Identical) << result.Summary(0.02f);
        EXPECT_GT(result.FramesCompared, 1480);
    }
}

TEST(DeterminismSyncTest, FindsNothingWhereEveryMemberIsListed)
{
    Record(60);
    Arm(ArmedWithSyncTest("replay"));
    ToyFight fight;
    Crowd<true>::Arrive(*fight.p1);
    fight.RunFrames(60);
    // The round begins at step 9, so the steps from there to 59 are R+0 to R+50. One test for each
    // of them makes 51.
    EXPECT_THAT(DeterminismSyncTest::Describe(), HasSubstr("tests=51 mismatches=0 "));
}

TEST(DeterminismSyncTest, FindsWhatAForgottenMemberDoesAndNamesIt)
{
    Record(60);
    DeterminismArmFile arm = ArmedWithSyncTest("replay");
    arm.synctestEvery = 5;
    arm.synctestFrom = 10;
    arm.synctestDepth = 20; // asks for more steps back than there are saved states
    // Otherwise the test would end at R+10, with one mismatch instead of nine.
    arm.synctestStopOnFirstMismatch = false;
    Arm(arm);
    ToyFight fight;
    Crowd<false>::Arrive(*fight.p1);
    fight.RunFrames(60);
    // Tests at R+10, R+15 and so on up to R+50 make nine, and each must fail, because cheers isn't
    // put back. All 60 steps are saved, also those without a test.
    EXPECT_THAT(DeterminismSyncTest::Describe(), HasSubstr("tests=9 mismatches=9 firstMismatch=R+10 saves=60 "));
    DeterminismMode::EndRun("played");
    const std::string log = LogText("replay");
    // The header repeats the depth that was asked for, 20, while the mismatch below shows the 8
    // steps that the test really went back.
    EXPECT_THAT(log, HasSubstr("# synctest=armed_depth=20_every=5_from=R+10_stopOnFirst=0_compare=deep+detector_"));
    EXPECT_THAT(log, ContainsRegex("MISMATCH_R\\+10_depth=8_deep:p1.strength=[^|_]+\\|[^_]+_detector:p1.strength="));

    auto dumped = [](const std::string& step) {
        return Files::Exists(DeterminismArming::PathFor("determinism-replay-synctest-" + step + "-d8-a.txt"));
    };
    EXPECT_TRUE(dumped("R10") && dumped("R15"));
    // R+20 differs as well, but dumps are expected for the first two mismatches and not for the
    // third.
    EXPECT_FALSE(dumped("R20"));
}

TEST(DeterminismSyncTest, NamesWhatIsNotPutBack)
{
    Record(60);
    Arm(ArmedWithSyncTest("replay"));
    ToyFight fight;
    fight.p1->Object().Add<Temper>().Rise();
    fight.RunFrames(60);
    DeterminismMode::EndRun("played");
    EXPECT_THAT(LogText("replay"),
                ContainsRegex("MISMATCH_R\\+0_depth=1_notPutBack:p1/[^|]*Temper.anger_deep:p1.strength="));
}

TEST(DeterminismSyncTest, NamesTheDefinitionThatASteppedOn)
{
    Record(100);
    Arm(ArmedWithSyncTest("replay"));
    ToyFight fight;
    Heap definitions;
    Wear& wear = fight.p1->Object().Add<Wear>();
    wear.definition = definitions.Make<ToyCard>();
    definitions.Freeze();
    wear.Rub();
    fight.RunFrames(100);
    DeterminismMode::EndRun("played");
    EXPECT_THAT(LogText("replay"), ContainsRegex("notPutBack:p1/[^|]*Wear.definition.damage_deep:equal"));
}

TEST(DeterminismSyncTest, StopsAtTheFirstMismatchAndTheFightGoesOn)
{
    Record(60);
    Arm(ArmedWithSyncTest("replay"));
    ToyFight fight;
    Crowd<false>::Arrive(*fight.p1);
    fight.RunFrames(60);
    EXPECT_THAT(DeterminismSyncTest::Describe(), HasSubstr("mismatches=1 firstMismatch=R+0 stopped=first_mismatch "));
    // 60 steps numbered from 0 end at 59: the rewind has left the step counter where it was, and
    // the fight has run on after the test stopped.
    EXPECT_EQ(DeterminismMode::FixedFrame, 59);
}

TEST(DeterminismSyncTest, AStepThatFailsWhenItIsRunAgainEndsTheTestAndNotTheFight)
{
    /// Fails when a step is run again.
    struct Stumbler : Component
    {
        void Walk()
        {
            // An empty Ref throws when it is dereferenced, which the result shows as
            // threw_Missing. In a step's first run this branch is skipped, so the fight itself
            // isn't disturbed.
            if (DeterminismSyncTest::IsResimulating) Ref<ToyFighter>()->ResetStun();
            KRN::DelaySynchronizedAction({this, &Stumbler::Walk}, 0.0f);
        }
    };
    Record(200);
    DeterminismArmFile arm = ArmedWithSyncTest("replay");
    arm.synctestFrom = 100;
    Arm(arm);
    ToyFight fight;
    SceneObject::Create("stumbler").Add<Stumbler>().Walk();
    fight.RunFrames(200);
    EXPECT_THAT(DeterminismSyncTest::Describe(),
                StartsWith("tests=1 mismatches=0 firstMismatch=none stopped=threw_Missing:"));
    DeterminismMode::EndRun("played");
    // The steps after the failure must match too, so the fight has to be put back to where it was
    // before the failed repetition.
    EXPECT_EQ(DeterminismLogComparer::Compare(LogOf("record"), LogOf("replay")).Verdict, CompareVerdict::Identical);
}

TEST(DeterminismSyncTest, AFightMayEndInTheLastMomentOfAStep)
{
    Record(60);
    for (bool whenRunAgain : {false, true}) {
        Arm(ArmedWithSyncTest("replay"));
        ToyFight fight;
        fight.RunFrames(40);
        // In the first pass the fighter gives up in a step's normal run. In the second it does so
        // only in a repetition, so the fight ends while the sync test is going over old steps.
        // Either way the run must be over within five frames.
        fight.p1->givesUp = [whenRunAgain] { return !whenRunAgain || DeterminismSyncTest::IsResimulating; };
        EXPECT_TRUE(DeterminismMode::IsActive);
        fight.RunFrames(5);
        EXPECT_FALSE(DeterminismMode::IsActive);
    }
}

TEST(DeterminismSyncTest, NotesWhatChangesTheFightBetweenTwoSteps)
{
    ASSERT_TRUE(Files::Write(DeterminismArming::PathFor(DeterminismSyncTest::BetweenStepsFileName), "EVERY=10\n"));
    Arm(Armed("hash-only"));
    ToyFight fight;
    for (int i = 0; i < 400; ++i) {
        fight.RunFrames(1);
        fight.p1->strength += 1.0f;
    }
    const std::string fileName = DeterminismArming::PathFor("betweensteps-hash-only.txt");
    // The strength changes after each step, yet it gets one line, at its first sighting; the
    // summary counts the rest. R+10 to R+250 in tens makes 25. The count below goes on to 38, but
    // the file ends with the summary.
    EXPECT_THAT(*Files::Read(fileName), MatchesRegex("# between-steps mutations, run hash-only, every=10\n"
                                                     "# R\\+<frame> <field>: .*\n"
                                                     "R\\+10 p1.strength: [^ ]+ -> [^ ]+\n"
                                                     "# summary at R\\+250: compared=25 skipped=0 fieldKinds=1\n"
                                                     "#   25x first R\\+10 p1.strength\n"));
    EXPECT_EQ(DeterminismSyncTest::BetweenStepsDescribe(), "compared=38 skipped=0 fieldKinds=1 file=" + fileName);
}

TEST(DeterminismSyncTest, TellsWhatARollbackBroughtBackDifferently)
{
    Arm(Armed("hash-only"));
    ToyFight fight;
    fight.RunFrames(100);
    DeterminismStateRing::Save(99);
    // DiagWalkA notes the fight before the restore, and DiagWalkBDiff compares the fight after it
    // with that note. The 9 is the step at which the round began, hence R+90 for step 99 in the
    // file.
    DeterminismSyncTest::DiagWalkA(99, 9);
    ASSERT_TRUE(DeterminismStateRing::Restore(99));
    EXPECT_EQ(DeterminismSyncTest::DiagWalkBDiff(99, 9), std::nullopt);
    fight.p2->hand[1]->damage = 77;
    EXPECT_THAT(DeterminismSyncTest::DiagWalkBDiff(99, 9, true, "forced").value_or("none"),
                MatchesRegex("p2.hand\\[1\\].damage=[0-9]+\\|77"));
    EXPECT_THAT(*Files::Read(DeterminismArming::PathFor("rollback-hashdiff-hash-only-1-b.txt")),
                AllOf(StartsWith("# forced\nframe=99 R+90\n"), HasSubstr("\np2.hand[1].damage=77\n")));
    EXPECT_TRUE(Files::Exists(DeterminismArming::PathFor("rollback-deepdiff-hash-only-a.txt")));
    DeterminismStateRing::EndFreeze();
}
