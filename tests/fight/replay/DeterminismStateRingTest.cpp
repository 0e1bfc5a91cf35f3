/*
 * Saves and restores a small scene around one fighter and checks that everything comes back as it
 * was. The tests number the frames themselves: they save, change something, restore an earlier
 * frame and compare. What is saved comes from the fields that components describe, together with
 * clips, basic moves, the camera and objects that come and go during a fight. The ring and its
 * counters are global, so the fixture resets them before each test and gives up the saved states
 * after it.
 */
#include "determinism/snapshot/DeterminismStateRing.h"

#include "determinism/snapshot/FightObjects.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/replay/FightInRuns.h"
#include "support/Puppet.h"

#include <gmock/gmock.h>

using Ring = DeterminismStateRing;

namespace {

// Adds a counter of its own to the fields that are saved. The base class must describe its fields
// too, or they would be left out.
struct Fighter : ControlsScript
{
    int hits = 0;

    void Describe(Fields& f) override
    {
        ControlsScript::Describe(f);
        MEMBERS(f, hits);
    }
};

/// A single fighter in the ring, on a figure with two clips.
class StateRing : public testing::Test
{
protected:
    // Connects fighter, moves and clips first, because the ring reaches the clips through them. A
    // frame of no length lets the new components start, and Reset comes last, so that the test
    // counts from zero.
    StateRing()
    {
        FightInRuns::Install();
        KRN::p1ControlsScript = fighter;
        fighter.myMoveSetScript = moves;
        moves.animatorControl = clips;
        // Clips move only when a test calls DoFixedUpdate, not with the engine's frames.
        clips.overrideAnimatorUpdate = true;
        clips.SetDefaultClip(Puppet::MakeClip("idle", {.length = 2.0f}), "idle", 1.0f, WrapMode::Loop);
        clips.AddClip(Puppet::MakeClip("punch", {.leftArmDegrees = 20}), "punch", 1.0f, WrapMode::Once);
        Loop::Frame(0.0f);
        Ring::Reset();
    }
    ~StateRing() override { Ring::EndFreeze(); }

    Heap heap;
    SceneObject& figure = Puppet::Create();
    Animator& animator = figure.Add<Animator>();
    AnimatorControl& clips = figure.Add<AnimatorControl>();
    MoveSetScript& moves = figure.Add<MoveSetScript>();
    Fighter& fighter = figure.Add<Fighter>();
};

}

// Saves frames with gaps to check the search, then overwrites one to check what a lost frame does.
TEST_F(StateRing, KeepsTheLastFrames)
{
    EXPECT_FALSE(Ring::Has(0));
    EXPECT_FALSE(Ring::Has(Ring::NoFrame));
    for (int frame : {1, 5, 6, 8}) Ring::Save(frame);
    // The search goes back from `frame` by at most `maxBack`. From 10 with 3 it covers 7 to 10 and
    // finds 8; with 1 it covers 9 and 10 and finds nothing. A range of 0 means the frame itself, a
    // negative one nothing.
    struct
    {
        int frame, maxBack, found;
    } cases[] = {{10, 3, 8},
                 {10, 1, Ring::NoFrame},
                 {7, 3, 6},
                 {2, INT_MAX, 1},
                 {0, 10, Ring::NoFrame},
                 {8, 0, 8},
                 {8, -1, Ring::NoFrame},
                 {-1, 3, Ring::NoFrame}};
    for (const auto& [frame, maxBack, found] : cases)
        EXPECT_EQ(Ring::LatestSavedAtOrBefore(frame, maxBack), found) << frame << " " << maxBack;

    fighter.hits = 3;
    // Takes the place of frame 5, the ring being Size frames long, while 6 is still there. The
    // failed restore must leave the fighter untouched, and it doesn't count among the restores.
    Ring::Save(5 + Ring::Size);
    EXPECT_FALSE(Ring::Restore(5));
    EXPECT_EQ(fighter.hits, 3);
    EXPECT_TRUE(Ring::Restore(6));
    // Frame 6 was saved before the hits were set to 3.
    EXPECT_EQ(fighter.hits, 0);
    EXPECT_EQ(Ring::Saves, 5);
    EXPECT_EQ(Ring::Restores, 1);
}

// Plays 30 steps, then goes back to several of them and plays on. Poses are compared bit by bit,
// since the smallest difference would grow in a replayed fight.
TEST_F(StateRing, AFigureGoesOnFromTheMiddleOfABlend)
{
    struct Pose
    {
        std::vector<uint32_t> joints;
        Vec3 place;
        bool operator==(const Pose&) const = default;
    };
    auto pose = [&] { return Pose{Puppet::PoseBits(figure), figure.Position()}; };
    auto step = [&](int frame) {
        clips.DoFixedUpdate();
        figure.SetLocalX(figure.LocalPosition().x + 0.1f);
        // begins a blend, which the figure only follows in the next step
        if (frame == 10) clips.CrossFade("punch", 0.2f);
    };
    std::vector<Pose> poses;
    for (int frame = 0; frame < 30; ++frame) {
        step(frame);
        Ring::Save(frame);
        poses.push_back(pose());
    }
    // Proves that the punch really changed the pose; otherwise the comparisons below would hold
    // for a figure that stands still.
    EXPECT_NE(poses[29].joints, poses[9].joints);
    // Frame 25 lies well after the start of the blend and 14 shortly after it. State 10 holds a
    // blend that has begun but doesn't show yet, and from 9 the repeated step 10 has to begin it
    // again.
    for (int back : {25, 14, 10, 9}) {
        ASSERT_TRUE(Ring::Restore(back));
        EXPECT_EQ(pose(), poses[static_cast<size_t>(back)]) << back;
        for (int frame = back + 1; frame < 30; ++frame) {
            step(frame);
            ASSERT_EQ(pose(), poses[static_cast<size_t>(frame)]) << frame << " from " << back;
        }
    }
}

// Basic moves seldom change, so the ring leaves them out and only checks now and then whether they
// are still the same. The test changes one of them and follows how the ring notices.
TEST_F(StateRing, LeavesBasicMovesOutUntilOneChanges)
{
    moves.basicMoves = heap.Make<BasicMoves>();
    moves.basicMoves->idle = heap.Make<BasicMoveInfo>();
    moves.basicMoves->moveBack = heap.Make<BasicMoveInfo>();
    for (int frame = 0; frame < 2 * Ring::FreezeCheckEverySaves; ++frame) Ring::Save(frame);
    EXPECT_EQ(Ring::FrozenObjects, 2);
    EXPECT_EQ(Ring::FreezeChecks, 2);
    EXPECT_EQ(Ring::FreezeTrips, 0);

    moves.basicMoves->idle->invincible = true;
    // The change is still unnoticed and the move isn't part of the saved state, so restoring
    // leaves it as it is.
    EXPECT_TRUE(Ring::Restore(49));
    EXPECT_TRUE(moves.basicMoves->idle->invincible);
    for (int frame = 50; frame < 110; ++frame) Ring::Save(frame);
    EXPECT_EQ(Ring::FreezeTrips, 1);
    // The third check finds the change. From then on the moves are saved like everything else and
    // no more checks are needed, however many saves follow.
    EXPECT_EQ(Ring::FreezeChecks, 3);
    moves.basicMoves->idle->invincible = false;
    EXPECT_TRUE(Ring::Restore(109));
    // This time the state contains the move, so the value set just before is undone.
    EXPECT_TRUE(moves.basicMoves->idle->invincible);

    // With freezing switched off, the very first state already contains the moves.
    Ring::FreezeEnabled = false;
    Ring::Reset();
    Ring::Save(0);
    EXPECT_EQ(Ring::FrozenObjects, 0);
    moves.basicMoves->idle->invincible = false;
    EXPECT_TRUE(Ring::Restore(0));
    EXPECT_TRUE(moves.basicMoves->idle->invincible);
}

// An attack move on a heap that isn't frozen gets saved with every state, which the ring reports.
// Once the heap is frozen, the warning must stay away.
TEST_F(StateRing, SaysWhenMovesAreSavedThatNeverChange)
{
    std::string warning;
    const int listener = Log::AddListener([&](LogKind, std::string_view line, std::string_view) { warning = line; });
    moves.basicMoves = heap.Make<BasicMoves>();
    moves.attackMoves = {heap.Make<MoveInfo>()};
    Ring::Save(0);
    EXPECT_THAT(warning, testing::HasSubstr("1 moves of Puppet aren't frozen"));
    warning.clear();
    heap.Freeze();
    Ring::Reset();
    Ring::Save(0);
    EXPECT_EQ(warning, "");
    Log::RemoveListener(listener);
}

// Restores a state from before a camera rig and then one that needs the rig after it is gone.
TEST_F(StateRing, TheCameraReturnsToItsPlaceIfThatIsStillThere)
{
    SceneObject& view = SceneObject::Create("camera");
    Camera& camera = view.Add<Camera>();
    view.SetTag("MainCamera");
    SceneObject& stand = SceneObject::Create("stand");
    view.SetParent(&stand);
    view.SetLocalPosition({1, 2, 3});
    Ring::Save(0);

    // A special move brings a camera rig that the saved state doesn't contain. When that state is restored, the camera
    // must return to its stand.
    SceneObject& rig = SceneObject::Create("rig");
    fighter.rig.emulatedCam = rig;
    view.SetParent(&rig);
    camera.fieldOfView = 20.0f;
    Ring::Save(1);
    EXPECT_TRUE(Ring::Restore(0));
    EXPECT_EQ(view.Parent(), &stand);
    EXPECT_EQ(view.LocalPosition(), Vec3(1, 2, 3));
    // Nothing had set the angle before the first save, so this is the value a new camera starts
    // with.
    EXPECT_EQ(camera.fieldOfView, 50.0f);
    EXPECT_EQ(Ring::CameraReparents, 1);
    EXPECT_EQ(Ring::RigsDestroyed, 1);

    Loop::Frame(0.0f);
    // In this state the camera hangs on the rig, which the restore before has destroyed. The
    // camera stays on its stand, and the ring counts the mismatch instead of failing.
    EXPECT_TRUE(Ring::Restore(1));
    EXPECT_EQ(view.Parent(), &stand);
    EXPECT_EQ(Ring::CameraParentMismatches, 1);
}

// An object that leaves the fight while a saved state contains it is only put away. Its Ref then
// tests as false, but the same object returns when that state is restored.
TEST_F(StateRing, BringsBackWhatWentAndTakesWhatCameLater)
{
    struct Chair : Component
    {
        int blowsLeft = 3;
        void Describe(Fields& f) override { MEMBERS(f, blowsLeft); }
    };
    auto take = [] {
        Ref<Chair> chair = SceneObject::Create("chair").Add<Chair>();
        // Makes the chair known as part of the fight, so that the ring saves it.
        FightObjects::Add(chair->Object());
        return chair;
    };
    Ref<Chair> first = take();
    Ring::Save(0);
    first->Object().SetLocalX(5.0f);
    first->Object().SetParent(&figure);
    first->blowsLeft = 1;
    Ring::Save(1);
    FightObjects::Remove(first->Object());
    Ref<Chair> second = take();
    EXPECT_FALSE(first);
    Ring::Save(2);
    // A frame passes, in which an object marked for destruction would go. The first chair must
    // survive it.
    Loop::Frame(0.0f);

    EXPECT_TRUE(Ring::Restore(1));
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->IsActive());
    EXPECT_EQ(first->blowsLeft, 1);
    // The second chair came after state 1, so restoring that state puts it away.
    EXPECT_FALSE(second);
    EXPECT_TRUE(Ring::Restore(0));
    EXPECT_EQ(first->blowsLeft, 3);
    EXPECT_EQ(first->Object().Position().x, 0.0f);
    EXPECT_EQ(first->Object().Parent(), nullptr);
    // Going forward works as well: state 2 contains only the second chair.
    EXPECT_TRUE(Ring::Restore(2));
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);

    // Objects that no saved state contains any more are destroyed.
    for (int frame = 3; frame < 3 + Ring::Size; ++frame) Ring::Save(frame);
    // TargetEvenAway also finds objects that are put away, so nothing here means that the chair is
    // really destroyed. Size further saves have replaced states 0 and 1, the only ones that held
    // it.
    EXPECT_FALSE(first.TargetEvenAway());

    // Some objects exist only because a saved state contains them. They are destroyed with the last state.
    Ring::EndFreeze();
    Loop::Frame(0.0f);
    // This chair is in the fight itself and doesn't depend on a saved state. Once it is removed,
    // no state is left to bring it back.
    EXPECT_TRUE(second);
    FightObjects::Remove(second->Object());
    EXPECT_FALSE(second);
}
