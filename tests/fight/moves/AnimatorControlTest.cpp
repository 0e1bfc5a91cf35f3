/*
 * Plays made-up clips on a puppet figure and checks how `AnimatorControl` picks states, blends,
 * tells events, reports travel, and survives rewinds and copies. The fixture adds a default clip
 * and three others, then starts the components with an empty frame. From there time passes as a
 * test steps the control, mostly through `Run`. Results are read from the control's own clock,
 * from the `Animator` below it and from the angles of the arms, so a wrong state shows even where
 * the clip's name is right. Events come through static signals, which `EventNotes` turns into
 * texts. `BakeRig` copies the figure and moves the copy's animator directly.
 */
#include "fight/moves/AnimatorControl.h"

#include "determinism/snapshot/DeterminismFastSnapshot.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/moves/MoveTypes.h"
#include "fight/tables/DeterminismRootMotionTable.h"
#include "support/AnimatorRewind.h"
#include "support/FieldCoverage.h"
#include "support/Puppet.h"

#include <gmock/gmock.h>

using Puppet::LeftArm;
using Puppet::MakeClip;
using Puppet::PoseBits;
using Puppet::RightArm;
using testing::ElementsAre;

namespace {

constexpr float step = 1.0f / 64.0f; // seconds; this number can be added up without rounding

// Receives the events of clips. An event names its method as text ("OnHit"), so `Describe` has to
// list that method.
struct Listener : Component
{
    std::vector<std::string> heard;

    void Describe(Fields& f) override
    {
        MEMBERS(f, &Listener::OnHit);
        SKIPPED(f, heard);
    }
    void OnHit(std::string name) { heard.push_back(name); }
};

class AnimatorControlTest : public testing::Test
{
protected:
    // The figure and its components are created before this body runs, since they are initialized
    // as members. The clips are added while the control hasn't started yet; once it has, "default"
    // is current without any call of `Play`.
    AnimatorControlTest()
    {
        RegisterMoveTypes();
        Time::SetFixedDelta(step);
        control.overrideAnimatorUpdate = true;
        control.SetDefaultClip(MakeClip("idleClip", {.length = 2.0f, .leftArmDegrees = 80}), "default", 1.0f,
                               WrapMode::Loop);
        control.AddClip(MakeClip("punchClip", {.length = 0.5f}), "punch", 1.0f, WrapMode::Once);
        control.AddClip(MakeClip("walkClip", {.length = 0.5f, .travel = {0.5f, 0, 0}}), "walk", 1.0f, WrapMode::Loop);
        // The negative speed plays the clip backwards at double pace. No length is given, which
        // means 1 s: the eighth of a second in the test of states below uses up a quarter of the
        // clip.
        control.AddClip(MakeClip("retreatClip"), "retreat", -2.0f, WrapMode::Once);
        Loop::Frame(0.0f); // starts the components
    }
    // Each call of `DoFixedUpdate` is one `step`, so 64 are a second, and 32 play a clip of half a
    // second once at speed 1.
    void Run(int steps)
    {
        for (int i = 0; i < steps; ++i) control.DoFixedUpdate();
    }

    SceneObject& object = Puppet::Create();
    Animator& animator = object.Add<Animator>();
    AnimatorControl& control = object.Add<AnimatorControl>();
};

/// Records the animations' events as texts such as "end punch".
struct EventNotes
{
    // Declared before the connections, so that it exists before a handler can write to it and
    // outlives them on destruction.
    std::vector<std::string> notes;
    // The signals are static, so the events of every control are noted, not just those of the
    // fixture's. The handlers hold `this`, so an `EventNotes` must not be copied or moved.
    Connection begin = AnimatorControl::OnAnimationBegin.Connect([this](auto data) { Note("begin", data); });
    Connection end = AnimatorControl::OnAnimationEnd.Connect([this](auto data) { Note("end", data); });
    Connection loop = AnimatorControl::OnAnimationLoop.Connect([this](auto data) { Note("loop", data); });

    void Note(const std::string& what, Ptr<AnimationData> data) { notes.push_back(what + " " + data->clipName); }
    // Empties the list as it hands it over, so each check sees only what happened since the one
    // before.
    std::vector<std::string> Take() { return std::exchange(notes, {}); }
};

}

TEST_F(AnimatorControlTest, StartsWithItsDefaultClip)
{
    EXPECT_EQ(control.GetCurrentClipName(), "default");
    EXPECT_EQ(EnumText(control.currentAnimationData->state), "State1");
    EXPECT_EQ(control.currentAnimationData->length, 2.0f);
    Run(64);
    // One second of a clip of 2 s is position 0.5, and half of its 80 degrees are the 40 below.
    EXPECT_EQ(control.GetCurrentClipPosition(), 0.5f);
    EXPECT_NEAR(LeftArm(object), 40.0f, 0.5f);
}

TEST_F(AnimatorControlTest, DirectionAndSideChooseTheState)
{
    // The state carries the direction and the side, so the animator's speed stays positive:
    // "retreat" at -2 runs in State2 or State4 at speed 2. Its arm starts at the clip's last
    // frame, 90 degrees, and after 0.25 s of the clip is down to 67.5.
    struct Case
    {
        const char* clip;
        bool mirror;
        const char* state;
        // `leftArm`, `rightArm`: degrees by which the arms are raised after an eighth of a second at this speed
        float speed, leftArm, rightArm;
    };
    const Case cases[] = {
        {"punch", false, "State1", 1.0f, 22.5f, 0.0f},
        {"punch", true, "State3", 1.0f, 0.0f, -22.5f},
        {"retreat", false, "State2", 2.0f, 67.5f, 0.0f},
        {"retreat", true, "State4", 2.0f, 0.0f, -67.5f},
    };
    for (const Case& c : cases) {
        control.Play(c.clip, c.mirror);
        EXPECT_EQ(EnumText(control.currentAnimationData->state), c.state);
        EXPECT_EQ(animator.speed, c.speed);
        Run(8);
        // Clip time counts upwards from the start of play even when the clip runs backwards, so
        // "retreat" is at 0.25 here.
        EXPECT_EQ(control.GetCurrentClipTime(), c.speed * 0.125f) << c.state;
        EXPECT_NEAR(LeftArm(object), c.leftArm, 0.5f) << c.state;
        EXPECT_NEAR(RightArm(object), c.rightArm, 0.5f) << c.state;
    }
    // An unknown name changes nothing: the last case's clip and its speed stay.
    control.Play("nobody registered it");
    control.SetSpeed("nobody registered it", 3.0f);
    EXPECT_EQ(control.GetCurrentClipName(), "retreat");
    EXPECT_EQ(animator.speed, 2.0f);
}

TEST_F(AnimatorControlTest, BlendsAsLongAsAskedAsTheClipSaysOrAsUsual)
{
    struct Case
    {
        // seconds of a blend: `asked`: as requested; `ofCurrentClip`: as the current clip has it (-1: not given);
        // `expected`: what results (0: no blend)
        float asked, ofCurrentClip, expected;
    };
    for (const Case& c : {Case{0.25f, -1, 0.25f}, Case{-1, 0.3f, 0.3f}, Case{-1, -1, 0.15f}, Case{0, 0.3f, 0}}) {
        control.Play("walk");
        // The duration is taken from the clip that is being left ("walk"), not from the one that
        // begins. A request of -1 falls back to it, and if that is -1 too, to 0.15. A request of 0
        // is a real value and cuts at once.
        control.currentAnimationData->transitionDuration = c.ofCurrentClip;
        control.CrossFade("punch", c.asked);
        EXPECT_EQ(animator.IsInTransition(), c.expected > 0.0f);
        if (c.expected > 0.0f) EXPECT_EQ(animator.Transition().duration, c.expected);
    }
}

TEST_F(AnimatorControlTest, ABlendBeginsFromThePoseThatIsSeen)
{
    // 96 steps are 1.5 s, three quarters of the default clip, hence 60 of its 80 degrees.
    Run(96);
    float raised = LeftArm(object);
    EXPECT_NEAR(raised, 60.0f, 0.5f);
    control.CrossFade("punch", 0.2f);
    // No step has run since `CrossFade`, so the new blend must still weigh nothing and leave the
    // arm where it was.
    EXPECT_NEAR(LeftArm(object), raised, 0.01f);
    control.SetMirror(true, 0.2f);
    Run(1);
    // Asks for the unmirrored side while the clip being left is mirrored. The "Mirror" flag must
    // stay set, or the outgoing pose would flip to the other arm at the start of the blend.
    control.CrossFade("walk", 0.2f, 0.0f, false);
    EXPECT_TRUE(animator.Bool("Mirror")) << "the mirrored clip is left mirrored";
}

TEST_F(AnimatorControlTest, ABlendWithinABlendIsDrawnWithoutAJerk)
{
    object.Add<MotionSmoother>();
    float drawn = 0.0f, last = 0.0f, most = 0.0f;
    // `Loop::Frame` drives this test instead of `Run`, because the smoothed pose has to be seen at
    // the time of drawing. The control is therefore stepped from the loop's own signal.
    Connection steps = Loop::BeforeFixedStep().Connect([&] { control.DoFixedUpdate(); });
    Connection draw = Loop::Draw().Connect([&] {
        drawn = LeftArm(object);
        most = std::max(most, std::abs(drawn - last));
        last = drawn;
    });
    // Returns the largest change of the arm between two drawn frames and resets it. The first two
    // runs drop their result, so the jump from `last` = 0 to the first pose doesn't count.
    auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) Loop::Frame(step);
        return std::exchange(most, 0.0f);
    };
    run(100); // raises the arm to 60 degrees
    control.CrossFade("punch", 0.2f);
    run(8);
    // Compares the pose just before and just after the second `CrossFade`, outside of drawing. The
    // raw pose does jump, by more than 15 degrees; the next check is that the drawn one doesn't.
    float shown = LeftArm(object);
    control.CrossFade("walk", 0.5f);
    EXPECT_GT(std::abs(LeftArm(object) - shown), 15.0f) << "the blend begins from the punch alone";
    EXPECT_LT(run(30), 5.0f);

    control.Play("retreat");
    run(7);
    control.CrossFade("walk", 0.5f);
    EXPECT_LT(run(30), 10.0f) << "out of a clip that played backwards";
}

TEST_F(AnimatorControlTest, EndsAreToldOnceAndRoundsEachTime)
{
    EventNotes events;
    control.Play("punch");
    // The punch takes 32 steps. The other 8 would reveal an end that is told again at each step.
    Run(40);
    EXPECT_THAT(events.Take(), ElementsAre("begin punch", "end punch"));
    EXPECT_EQ(animator.speed, 0.0f);
    EXPECT_NEAR(LeftArm(object), 90.0f, 0.1f) << "the last frame holds";
    EXPECT_FALSE(control.IsPlaying("punch", 0.0f));

    // With `alwaysPlay`, the default clip takes over after the end instead of the last frame being
    // held.
    control.alwaysPlay = true;
    control.Play("punch");
    Run(40);
    EXPECT_THAT(events.Take(), ElementsAre("begin punch", "end punch", "begin default"));

    control.Play("walk");
    // 70 steps are two rounds of 32 and 6 steps more. The remainder is kept as clip time rather
    // than lost at the turn.
    Run(70);
    EXPECT_THAT(events.Take(), ElementsAre("begin walk", "loop walk", "loop walk"));
    EXPECT_EQ(control.GetCurrentClipPlayCount(), 2);
    EXPECT_EQ(control.GetCurrentClipTime(), 6 * step);

    control.SetWrapMode("walk", WrapMode::PingPong);
    // From 6 steps into the round, the end comes after 26 more, and there the clip turns back. The
    // sign changes in the speed of the clip, while the animator's speed stays 1.
    Run(32);
    EXPECT_EQ(control.GetSpeed("walk"), -1.0f);
    EXPECT_EQ(animator.speed, 1.0f);
}

TEST_F(AnimatorControlTest, WhoHearsOfAnEndMayPlayTheNextClip)
{
    // Calls `Play` from inside the control's own step. That step must not then overwrite the new
    // clip with the ended one, or set the speed to 0 as after a plain end. The few steps left
    // after the punch are too short to end "retreat" as well.
    Connection chain = AnimatorControl::OnAnimationEnd.Connect([&](auto) { control.Play("retreat"); });
    control.Play("punch");
    Run(36);
    EXPECT_EQ(control.GetCurrentClipName(), "retreat");
    EXPECT_EQ(animator.speed, 2.0f);
    EXPECT_GT(control.GetCurrentClipTime(), 0.0f);
}

TEST_F(AnimatorControlTest, ClipEventsHappenOnceARound)
{
    // The clip's length isn't a whole number of steps, so each repetition ends within a step.
    Listener& listener = object.Add<Listener>();
    auto clip = MakeClip("combo", {.length = 0.22f});
    // The events sit on the very edges of the clip, where a round that wraps could drop them or
    // tell them twice. 0.22 s are 14.08 steps, so a round ends within its 15th, and 45 steps give
    // three rounds.
    clip->AddEvent({0.0f, "OnHit", "first"});
    clip->AddEvent({0.22f, "OnHit", "last"});
    control.AddClip(clip, "combo", 1.0f, WrapMode::Loop);
    control.Play("combo");
    Run(15 * 3);
    EXPECT_THAT(listener.heard, ElementsAre("first", "last", "first", "last", "first", "last"));
}

TEST_F(AnimatorControlTest, AClipThatIsLeftPlaysWhileItWeighsEnough)
{
    control.Play("walk");
    control.CrossFade("punch", 0.5f); // blends for half the length of "walk", which is a quarter of a second
    // 8 steps are half of the blend, so both clips weigh about 0.5. That lies between the limits
    // 0.4 and 0.6 asked for below.
    Run(8);
    EXPECT_TRUE(control.IsPlaying("punch"));
    EXPECT_FALSE(control.IsPlaying("walk"));
    EXPECT_TRUE(control.IsPlaying("walk", 0.4f));
    EXPECT_FALSE(control.IsPlaying("walk", 0.6f));
    EXPECT_FALSE(control.IsPlaying("retreat", 0.0f));
}

TEST_F(AnimatorControlTest, TurnsToTheOtherSideWhereItStands)
{
    control.Play("walk");
    Run(16);
    EventNotes events;
    // The clip is on this side already, so nothing begins. The third argument of the next call
    // forces a new start, which still keeps the place in the clip: 16 of 32 steps, or 0.5.
    control.SetMirror(false);
    EXPECT_THAT(events.Take(), ElementsAre());
    control.SetMirror(false, 0.1f, true);
    EXPECT_THAT(events.Take(), ElementsAre("begin walk"));
    EXPECT_EQ(control.GetCurrentClipPosition(), 0.5f);
    control.SetMirror(true);
    EXPECT_EQ(EnumText(control.currentAnimationData->state), "State3");
    EXPECT_EQ(animator.Transition().duration, 0.15f);
}

TEST_F(AnimatorControlTest, TellsTheTableHowFarABlendIs)
{
    DeterminismRootMotionTable::Enabled = true;
    Run(32); // half a second into the default clip of 2 s
    // The 0.2 is a share of the outgoing clip's length, not seconds: 0.2 * 2 s = 0.4 s, or 25.6
    // steps. After 10 steps the weight is 10 / 64 / 0.4 = 0.39, and the outgoing clip has gone on
    // to 0.656 s.
    control.CrossFade("punch", 0.2f);
    EXPECT_EQ(control.DetBlendFrom(), control.defaultAnimation);
    EXPECT_EQ(control.GetDeltaPosition(), Vec2(0.0f));
    for (int i = 1; i <= 10; ++i) {
        Run(1);
        EXPECT_NEAR(control.DetBlendWeight(), static_cast<float>(i) * step / 0.4f, 1e-5f);
        EXPECT_NEAR(control.DetBlendFromTime(), 0.5f + static_cast<float>(i) * step, 1e-5f);
    }
    Run(16); // 26 steps since the blend began: its 0.4 s are over, but only the next step ends it
    EXPECT_TRUE(control.DetBlendFrom());
    Run(1);
    EXPECT_FALSE(control.DetBlendFrom());
    control.Play("walk");
    EXPECT_FALSE(control.DetBlendFrom()) << "played at once";
}

TEST_F(AnimatorControlTest, WithoutTablesTheAnimatorsOwnTravelCounts)
{
    control.overrideRootMotion = true;
    control.GetAnimationData("walk")->applyRootMotion = true;
    control.Play("walk");
    Run(4);
    EXPECT_TRUE(animator.extractsRootMotion);
    // "walk" travels 0.5 m in 0.5 s, so one step moves it by as many metres as the step has
    // seconds.
    EXPECT_NEAR(control.GetDeltaPosition().x, step, 1e-5f);
    // A jump within the clip isn't travel, so it must not move the figure.
    control.SetCurrentClipPosition(0.5f);
    EXPECT_EQ(control.GetDeltaPosition(), Vec2(0.0f));
}

TEST_F(AnimatorControlTest, AWalkKeepsItsPaceFromRoundToRound)
{
    control.overrideRootMotion = true;
    control.GetAnimationData("walk")->applyRootMotion = true;
    control.Play("walk");
    float way = 0.0f;
    for (int i = 0; i < 96; ++i) { // plays the clip of half a second three times
        control.DoFixedUpdate();
        // Sums the travel of every step, including those in which the clip wraps. A wrap that lost
        // its share, or counted the way back to the start, would miss 3 * 0.5 m.
        way += control.GetDeltaPosition().x;
    }
    EXPECT_NEAR(way, 1.5f, 1e-4f);
}

TEST_F(AnimatorControlTest, KnowsItsPlaceInAClipThatStartsPartWayAtAnotherSpeed)
{
    control.Play("retreat", 0.0f, 0.5f, false);
    EXPECT_EQ(control.GetCurrentClipPosition(), 0.5f);
    const float length = control.GetCurrentClipLength();
    Run(4);
    // Half the length comes from the start position. To it, 4 steps at speed 2 add 0.125 s of clip
    // time.
    EXPECT_NEAR(control.GetCurrentClipTime(), 0.5f * length + 4 * 2.0f * step, 1e-5f);
}

TEST(MoveTypes, ForgetNoMember)
{
    RegisterMoveTypes();
    EXPECT_THAT(ForgottenMembers(), ElementsAre());
    EXPECT_THAT(ForgottenBytes<AnimationData>(), ElementsAre());
}

TEST_F(AnimatorControlTest, GoesOnTheSameAfterARewindWithinABlend)
{
    control.Play("walk");
    Run(21);
    // Blends for 0.4 * 0.5 s, or 12.8 steps, so after 5 steps the state is saved in the middle of
    // the blend.
    control.CrossFade("punch", 0.4f);
    Run(5);
    ASSERT_TRUE(animator.IsInTransition());

    // Saves what a fight saves: every field of `AnimatorControl` and its records, and the animator's state.
    AnimatorControl savedControl;
    CopyFields(FieldsOf(control), static_cast<Described*>(&savedControl), static_cast<Described*>(&control));
    // The default record comes first, then the others in the order of `animations`; putting them
    // back relies on this shift by one.
    std::vector<AnimationData> savedRecords = {*control.defaultAnimation};
    for (Ptr<AnimationData> record : control.animations) savedRecords.push_back(*record);
    AnimatorRewind savedAnimator(animator);

    auto record = [&] {
        std::vector<std::vector<uint32_t>> bits;
        for (int i = 0; i < 40; ++i) {
            // Starts a second blend during the replay, so that a field used only at the beginning
            // of a blend is compared too.
            if (i == 20) control.CrossFade("retreat", 0.1f);
            control.DoFixedUpdate();
            bits.push_back(PoseBits(object));
        }
        return bits;
    };
    auto first = record();
    CopyFields(FieldsOf(control), static_cast<Described*>(&control), static_cast<Described*>(&savedControl));
    *control.defaultAnimation = savedRecords[0];
    // Writes into the existing records instead of replacing them, so pointers to them stay valid.
    for (size_t i = 0; i < control.animations.size(); ++i) *control.animations[i] = savedRecords[i + 1];
    savedAnimator.PutBack(animator);
    EXPECT_TRUE(AnimatorRewind(animator) == savedAnimator);
    // Poses are compared bit for bit over 40 steps, without a tolerance, since the smallest
    // deviation would grow in a fight that is replayed.
    EXPECT_EQ(record(), first);
}

TEST_F(AnimatorControlTest, AFightGoesBackToTheClipsOfTheLastStance)
{
    // Keeps the clip alive while the control forgets it, so the later comparison can't be met by a
    // new clip at the same address.
    const std::shared_ptr<Clip> idle = control.defaultAnimation->clip;
    DeterminismFastSnapshot state;
    state.Begin();
    state.CaptureRoot("control", &control);
    control.RemoveAllClips();
    control.SetDefaultClip(MakeClip("crouchClip"), "crouch", 1.0f, WrapMode::Loop);
    state.Restore();
    EXPECT_EQ(control.defaultAnimation->clip, idle);
    EXPECT_EQ(control.defaultAnimation->clipName, "default");
    EXPECT_TRUE(control.GetAnimationData("walk"));
}

TEST_F(AnimatorControlTest, ACopiedFigurePlaysOnItsOwn)
{
    control.Play("walk");
    Run(8);
    SceneObject& twin = SceneObject::Copy(object);
    AnimatorControl& other = *twin.Get<AnimatorControl>();
    // Starts the copy's components. The copy begins with its default clip and doesn't take over
    // the "walk" of the original.
    Loop::Frame(0.0f);
    EXPECT_EQ(other.GetCurrentClipName(), "default");
    other.Play("punch");
    other.SetWrapMode("walk", WrapMode::Once);
    object.DestroyNow();
    Loop::Frame(0.0f);
    // `Run` can't be used here: it steps `control`, which went with `object`. 16 steps are half of
    // the punch, so the arm is at 45 degrees.
    for (int i = 0; i < 16; ++i) other.DoFixedUpdate();
    EXPECT_NEAR(LeftArm(twin), 45.0f, 0.5f);
}

TEST_F(AnimatorControlTest, ACopiedFigureDoesNotTouchItsOriginal)
{
    control.Play("walk");
    Run(8);
    SceneObject& twin = SceneObject::Copy(object);
    twin.Get<AnimatorControl>()->Play("punch");
    twin.Get<AnimatorControl>()->SetWrapMode("walk", WrapMode::Once);
    twin.DestroyNow();
    Run(32);
    // 40 steps are one round and 8 steps. Had the copy's `WrapMode::Once` reached the original's
    // record, "walk" would have stopped at its end.
    EXPECT_EQ(control.GetCurrentClipPlayCount(), 1) << "it still goes round";
    EXPECT_EQ(control.GetCurrentClipTime(), 8 * step);
}

namespace {

/// A hidden copy of a figure with only its joints and its animator, which is moved by hand. It is used to compute
/// ("bake") the motion tables of clips.
struct BakeRig
{
    explicit BakeRig(const SceneObject& figure)
    {
        // Inactive before the copy is made below it, so no copied component runs before it is
        // removed. The root becomes active only when just the animator is left, with its own
        // updates and events switched off.
        root.SetActive(false);
        SceneObject& copy = SceneObject::Copy(figure, &root);
        animator = copy.Get<Animator>();
        for (Component* component : copy.GetAllInChildren<Component>(true))
            if (component != animator) component->DestroyNow();
        animator->SetEnabled(false);
        animator->firesEvents = false;
        animator->extractsRootMotion = true;
        animator->speed = 1.0f;
        root.SetActive(true);
    }
    /// For each sample, how far the figure has moved and how high its hand is, in whole parts of 1/65536 metre.
    std::vector<int> Bake(const AnimatorController& base, const std::shared_ptr<Clip>& clip, const char* state)
    {
        // Works on a copy of the controller, so the figure it came from keeps its clips.
        auto clips = base.Copy();
        clips->SetClip("Default", clip);
        clips->SetClip(state, clip);
        animator->SetController(clips);
        animator->SetBool("Mirror", false);
        animator->Play(state);
        // A step of no time applies the start of the state, so that the first sample measures only
        // its own share of the way.
        animator->Step(0.0f);
        std::vector<int> table;
        double way = 0.0;
        // Rounding up makes the last sample fall on the clip's end: 0.97 s * 120 = 116.4 gives 117
        // samples of 0.97 / 117 s each.
        int samples = static_cast<int>(std::ceil(clip->Length() * 120.0f));
        for (int i = 0; i < samples; ++i) {
            animator->Step(clip->Length() / static_cast<float>(samples));
            way += animator->DeltaPosition().x;
            SceneObject& copy = animator->Object();
            // A point half a metre along the arm, taken in the figure's own space, so the figure's
            // place in the scene doesn't enter the table.
            Vec3 hand = copy.ToLocal(copy.FindDeep("ArmL")->ToWorld({0.5f, 0, 0}));
            table.push_back(static_cast<int>(std::nearbyint(way * 65536.0)));
            table.push_back(static_cast<int>(std::nearbyint(hand.y * 65536.0f)));
        }
        return table;
    }

    SceneObject& root = SceneObject::Create("rig");
    Animator* animator = nullptr;
};

}

TEST_F(AnimatorControlTest, AFigureStrippedToItsJointsBakesTheSameTableAgain)
{
    control.AddClip(MakeClip("lungeClip", {.length = 0.97f, .travel = {1.7f, 0, 0}}), "lunge", 1.0f, WrapMode::Once);
    // Registered before `BakeRig` copies the figure along with its `Listener`.
    ComponentTypes::Register<Listener>("Listener");
    Listener& listener = object.Add<Listener>();
    std::shared_ptr<Clip> clip = control.GetAnimationData("lunge")->clip;
    clip->AddEvent({0.3f, "OnHit", "heard"});
    control.Play("walk");
    Run(7);
    control.SetMirror(true, 0.3f); // begins a blend, which is still running when BakeRig copies the figure below
    Run(3);
    std::vector<uint32_t> pose = PoseBits(object);

    BakeRig rig(object);
    std::vector<int> table = rig.Bake(*control.controller, clip, "State1");
    // Each sample adds two numbers, so the one before the last is the whole way. In State3 it is
    // negative although `Bake` clears "Mirror": the state itself does the mirroring.
    EXPECT_NEAR(table.end()[-2], 1.7 * 65536.0, 1.0);
    std::vector<int> mirrored = rig.Bake(*control.controller, clip, "State3");
    EXPECT_NEAR(mirrored.end()[-2], -1.7 * 65536.0, 1.0);
    EXPECT_NE(mirrored.end()[-1], table.end()[-1]) << "the other arm is raised";
    // First the same rig after it has played another state, then a new rig from the same figure:
    // neither may leave a trace in the table.
    EXPECT_EQ(rig.Bake(*control.controller, clip, "State1"), table);
    EXPECT_EQ(BakeRig(object).Bake(*control.controller, clip, "State1"), table);
    EXPECT_EQ(PoseBits(object), pose);
    EXPECT_THAT(listener.heard, ElementsAre());
}
