/*
 * Steps animators on small puppet figures and compares joint angles, travel, events and states
 * with values worked out by hand. Most tests use an Actor, which switches the animator's own
 * updates off, so that time passes only through explicit steps of a sixtieth of a second. A step
 * poses the joints and reports the travel as deltas, which the test itself adds to the object.
 * Listener records the events that clips raise, and the last tests cover rewinding and the frame
 * loop.
 */
#include "engine/anim/Animator.h"
#include "engine/anim/Poser.h"
#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "support/AnimatorRewind.h"
#include "support/Puppet.h"

#include <gmock/gmock.h>

using Puppet::LeftArm;
using Puppet::MakeClip;
using Puppet::PoseBits;
using Puppet::RightArm;
using testing::ElementsAre;

namespace {

constexpr float step = 1.0f / 60.0f;

std::shared_ptr<AnimatorController> ReadController(std::string_view json)
{
    auto controller = AnimatorController::Read(json);
    EXPECT_TRUE(controller) << controller.Error();
    return *controller;
}

/// A puppet whose animator has the states A, B, Reversed and Mirrored, and only moves when the test steps it.
struct Actor
{
    explicit Actor(const Puppet::ClipPlan& a = {}, const Puppet::ClipPlan& b = {}) : object(Puppet::Create())
    {
        // The states are parsed once for all actors. Each actor sets its clips on a copy, so that
        // they don't turn up in another test.
        static const auto states = ReadController(R"({"layers": [{"states": [
            {"name": "A"}, {"name": "B"}, {"name": "Reversed", "reversed": true},
            {"name": "Mirrored", "mirrored": true}]}]})");
        auto controller = states->Copy();
        for (const char* name : {"A", "Reversed", "Mirrored"}) controller->SetClip(name, MakeClip("a", a));
        controller->SetClip("B", MakeClip("b", b));
        animator.SetController(controller);
        animator.SetEnabled(false);
    }
    void Run(int steps)
    {
        for (int i = 0; i < steps; ++i) animator.Step(step);
    }

    // Has to stay above `animator`, whose initializer uses it. Both are ready before the
    // constructor's body runs.
    SceneObject& object;
    Animator& animator = object.Add<Animator>();
};

// Clips name these functions as text in their events, so a renamed function would no longer match
// the events in the tests.
struct Listener : Component
{
    std::vector<std::string> heard;

    void Describe(Fields& f) override
    {
        MEMBERS(f, &Listener::OnStep, &Listener::OnShout, &Listener::OnGone);
        SKIPPED(f, heard);
    }
    void OnStep(int foot) { heard.push_back("step " + std::to_string(foot)); }
    void OnShout(std::string word) { heard.push_back(word); }
    // Destroys the object at once, while the animator is still within its step.
    void OnGone() { Object().DestroyNow(); }
    // Empties the list, so that each check sees only what was heard since the one before.
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

}

TEST(Animator, ShowsTheRightMomentOfAClip)
{
    struct Case
    {
        const char* what;
        WrapMode mode;
        const char* state;
        float start, speed;
        int steps;
        float expected; // degrees by which the arm is raised; the clip turns it by 90 within a second
    };
    // A step turns the arm by 1.5 degrees at normal speed. 80 steps are 1.33 s: a loop is then at
    // 0.33 s (30 degrees), while there and back has returned to 0.67 s (60 degrees). Reversed,
    // 0.33 s are counted from the end, which also gives 60.
    const Case cases[] = {
        {"from its beginning", WrapMode::Once, "A", 0.0f, 1.0f, 20, 30.0f},
        {"from the middle", WrapMode::Once, "A", 0.5f, 1.0f, 20, 75.0f},
        {"posed without time", WrapMode::Once, "A", 0.5f, 1.0f, 0, 45.0f},
        {"at half speed", WrapMode::Once, "A", 0.0f, 0.5f, 20, 15.0f},
        {"once, held at its end", WrapMode::Once, "A", 0.0f, 1.0f, 90, 90.0f},
        {"looping", WrapMode::Loop, "A", 0.0f, 1.0f, 80, 30.0f},
        {"there and back", WrapMode::PingPong, "A", 0.0f, 1.0f, 80, 60.0f},
        {"backwards", WrapMode::Once, "Reversed", 0.0f, 1.0f, 20, 60.0f},
        {"backwards, looping", WrapMode::Loop, "Reversed", 0.0f, 1.0f, 80, 60.0f},
    };
    for (const Case& c : cases) {
        Actor actor({.wrapMode = c.mode});
        actor.animator.speed = c.speed;
        actor.animator.Play(c.state, 0, c.start);
        // Poses the figure without passing time; the case with no further steps depends on it.
        actor.animator.Step(0.0f);
        actor.Run(c.steps);
        EXPECT_NEAR(LeftArm(actor.object), c.expected, 0.5f) << c.what;
    }
}

TEST(Animator, MirrorsSidesAndSidewaysTravel)
{
    Actor actor({.travel = {1, 0, 2}, .turnDegrees = 30});
    actor.animator.Play("Mirrored");
    for (int i = 0; i < 60; ++i) {
        actor.animator.Step(step);
        // The delta position is already in world space and is added as it is. The delta rotation
        // is relative to the figure, so it is multiplied on the right.
        actor.object.SetPosition(actor.object.Position() + actor.animator.DeltaPosition());
        actor.object.SetRotation(actor.object.Rotation() * actor.animator.DeltaRotation());
    }
    // The left arm's 90 degrees appear on the right arm with the opposite sign; sideways travel
    // and the turn change their signs as well, but forward travel doesn't.
    EXPECT_NEAR(RightArm(actor.object), -90.0f, 0.1f);
    EXPECT_NEAR(LeftArm(actor.object), 0.0f, 0.1f);
    EXPECT_LT(glm::distance(actor.object.Position(), Vec3(-1, 0, 2)), 1e-3f);
    // This test doesn't set `extractsRootMotion`, so the travel is in the pose of the root joint
    // as well as in the deltas.
    EXPECT_LT(glm::distance(actor.object.Find("Root")->LocalPosition(), Vec3(-1, 0, 2)), 1e-4f);
    EXPECT_NEAR(ToEuler(actor.object.Find("Root")->LocalRotation()).y, -30.0f, 0.1f);
}

TEST(Animator, FadesFromOneClipToTheNext)
{
    // The blend lasts 0.4 s, given as a fifth of the old clip's 2 s, or directly.
    for (bool isInSeconds : {false, true}) {
        Actor actor({.length = 2.0f, .leftArmDegrees = 0}, {.leftArmDegrees = 60});
        Animator& animator = actor.animator;
        if (isInSeconds)
            animator.CrossFadeSeconds("B", 0.4f, 0, 0.5f);
        else
            animator.CrossFade("B", 0.2f, 0, 0.5f);
        animator.Step(0.0f);
        EXPECT_NEAR(LeftArm(actor.object), 0.0f, 0.1f);
        EXPECT_EQ(animator.NextState().state, NameHash("B"));
        // 12 steps are 0.2 s, half of the blend. The new clip started at 0.5 and has reached 0.7.
        actor.Run(12);
        EXPECT_NEAR(animator.CurrentClip().weight, 0.5f, 1e-4f);
        // The old clip counts as the current one until the blend is over; until then the new one
        // is found through NextState.
        EXPECT_EQ(animator.CurrentClip().clip->Name(), "a");
        // the new clip counts half, and would raise the arm by 0.7 * 60 degrees
        EXPECT_NEAR(LeftArm(actor.object), 21.0f, 0.5f);
        // The blend ends after 24 steps. The 25th makes sure that rounding can't leave it
        // unfinished.
        actor.Run(13);
        EXPECT_FALSE(animator.IsInTransition());
        EXPECT_EQ(animator.CurrentState().state, NameHash("B"));
        EXPECT_NEAR(LeftArm(actor.object), 60.0f * (0.5f + 25 * step), 0.5f);
    }
}

TEST(Animator, TravelAddsUpToTheClipsOverItsRounds)
{
    struct Case
    {
        const char* state;
        WrapMode mode;
        float turnDegrees;
        Vec3 expected; // the figure's position after two and a half seconds
    };
    // The clip moves the figure by 2 each second. There and back goes to 2, returns to 0 and ends
    // at 1. With a turn of 90 degrees the rounds lead to (0,0,2), then sideways to (2,0,2), and
    // the last half round comes back to (2,0,1).
    const Case cases[] = {
        {"A", WrapMode::Loop, 0, {0, 0, 5}},
        {"A", WrapMode::Once, 0, {0, 0, 2}},
        {"Reversed", WrapMode::Loop, 0, {0, 0, -5}},
        {"A", WrapMode::PingPong, 0, {0, 0, 1}},
        // each repetition of the clip starts where the last one has ended, and moves in the direction to which the
        // figure has turned
        {"A", WrapMode::Loop, 90, {2, 0, 1}},
    };
    for (const Case& c : cases) {
        Actor actor({.wrapMode = c.mode, .travel = {0, 0, 2}, .turnDegrees = c.turnDegrees});
        // Takes the travel out of the pose. Otherwise the root joint would move within an object
        // that the test moves by the same way.
        actor.animator.extractsRootMotion = true;
        actor.animator.Play(c.state);
        for (int i = 0; i < 150; ++i) {
            actor.animator.Step(step);
            actor.object.SetPosition(actor.object.Position() + actor.animator.DeltaPosition());
            actor.object.SetRotation(actor.object.Rotation() * actor.animator.DeltaRotation());
        }
        Vec3 end = actor.object.Position();
        EXPECT_LT(glm::distance(end, c.expected), 2e-3f)
            << c.state << " " << EnumText(c.mode) << " " << end.x << "," << end.y << "," << end.z;
        EXPECT_EQ(actor.object.Find("Root")->LocalPosition(), Vec3(0.0f)) << "the travel stayed in the pose";
    }
}

TEST(Animator, TravelIsToldInTheWorldAndGrowsWithTheFigure)
{
    Actor actor({.travel = {0, 0, 1}});
    // The clip's one unit forward becomes two through the scale, and points along x through the
    // turn of 90 degrees.
    actor.object.SetLocalPose({Vec3(5.0f), FromEuler({0, 90, 0}), Vec3(2.0f)});
    actor.animator.Step(1.0f);
    EXPECT_LT(glm::distance(actor.animator.DeltaPosition(), Vec3(2, 0, 0)), 1e-4f);
    EXPECT_EQ(actor.object.LocalPosition(), Vec3(5.0f)) << "told, never applied";

    SceneObject& tall = Puppet::Create("Tall");
    tall.FindDeep("Hips")->SetLocalPosition({0, 1.5f, 0});
    Animator& animator = tall.Add<Animator>();
    // Both animators play the same controller, but each has its own time: this one still travels
    // the whole clip.
    animator.SetController(actor.animator.Controller());
    animator.Step(1.0f);
    // Hips at 1.5 make the same clip travel 1.5 instead of 1.
    EXPECT_LT(glm::distance(animator.DeltaPosition(), Vec3(0, 0, 1.5f)), 1e-4f);
}

TEST(Animator, ACarriedFighterIsAsHighAsThePartnersHold)
{
    SceneObject& tall = Puppet::Create("Tall");
    tall.FindDeep("Hips")->SetLocalPosition({0, 1.5f, 0});
    ClipTracks tracks = Puppet::MakeClip("Lifted", {.travel = {0, 0, 1}})->Tracks();
    tracks.movers = {0, 1};
    std::vector<Vec3> places;
    // Positions are stored frame by frame, with one entry for each mover in the order of `movers`:
    // here the root, then the hips at height 2.
    for (Vec3 root : tracks.positions) places.insert(places.end(), {root, Vec3(0, 2, 0)});
    tracks.positions = places;
    auto lifted = std::make_shared<Clip>(std::move(tracks));
    lifted->hipHeight = 1.0f;
    // after half a second the figure is in the air, where its height no longer depends on its own size (0)
    lifted->ownSize = {{0.0f, 1.0f}, {0.5f, 0.0f}};

    Poser poser;
    poser.Bind(tall, Skeleton::Below(tall));
    struct Moment
    {
        float place, height, way;
    };
    // Scaled to this figure's hips the height is 2 * 1.5 = 3, unscaled it is 2. The share of its
    // own size falls from 1 to 0 within half a second, so at 0.25 s the height is half way between
    // them, 2.5. The forward way isn't scaled at any of these moments, unlike in the test above.
    for (auto [place, height, way] : {Moment{0, 3, 0}, Moment{0.25f, 2.5f, 0.25f}, Moment{0.75f, 2, 0.75f}}) {
        // Each moment is blended in with full weight and then written, so nothing of the moment
        // before remains in the result.
        poser.BlendIn({*lifted, place}, 1.0f);
        poser.Write();
        EXPECT_NEAR(tall.FindDeep("Hips")->LocalPosition().y, height, 1e-4f) << place;
        EXPECT_NEAR(tall.FindDeep("Root")->LocalPosition().z, way, 1e-4f) << "both go as far as they were made to";
    }
}

TEST(Animator, FiresEventsOnceARoundInOrderOfTheirTimes)
{
    Actor actor({.wrapMode = WrapMode::Loop}, {.length = 0.5f});
    Listener& listener = actor.object.Add<Listener>();
    Clip& walk = *actor.animator.Controller()->ClipOf(0, 0);
    // The events are added out of order on purpose: they must be raised by time, and those with
    // the same time in the order in which they were added. No component has a function "Nobody",
    // and that event must pass without effect.
    walk.AddEvent({1.0f, "OnStep", 3});
    walk.AddEvent({0.5f, "OnStep", 2});
    walk.AddEvent({0.0f, "OnStep", 1});
    walk.AddEvent({0.5f, "OnShout", "hey"});
    walk.AddEvent({0.6f, "Nobody", {}});
    actor.animator.Play("A");
    // A step without time raises nothing, not even the event at 0; the first real step does that.
    actor.animator.Step(0.0f);
    EXPECT_THAT(listener.Take(), ElementsAre());
    // 80 steps are one round and a third, so the event at 0 is raised again at the start of the
    // second round.
    actor.Run(80);
    EXPECT_THAT(listener.Take(), ElementsAre("step 1", "step 2", "hey", "step 3", "step 1"));
    // Goes from 0.33 s to the same place in the next round, and so passes each event exactly once.
    actor.animator.Step(1.0f); // plays the whole clip in one step
    EXPECT_THAT(listener.Take(), ElementsAre("step 2", "hey", "step 3", "step 1"));

    actor.animator.firesEvents = false;
    // A whole round passes in silence, and its events aren't made up for when they are switched on
    // again.
    actor.Run(60);
    actor.animator.firesEvents = true;
    EXPECT_THAT(listener.Take(), ElementsAre());

    // Events of the clip that is being left aren't raised; those of the new clip are raised from its start.
    actor.animator.Controller()->ClipOf(0, 1)->AddEvent({0.0f, "OnShout", "new"});
    actor.animator.Controller()->ClipOf(0, 1)->AddEvent({0.5f, "OnShout", "end"});
    // The fade lasts 0.9 s and is still going on after 40 steps, or 0.67 s. By then the old clip
    // has passed its events at 0.5 s, which must not be heard, and the new one has reached its end
    // at 0.5 s.
    actor.animator.CrossFade("B", 0.9f);
    actor.Run(40);
    EXPECT_THAT(listener.Take(), ElementsAre("new", "end"));
}

TEST(Animator, AnEventMayDestroyTheFigure)
{
    Actor actor;
    actor.object.Add<Listener>();
    for (const char* function : {"OnGone", "OnGone", "OnStep"})
        actor.animator.Controller()->ClipOf(0, 0)->AddEvent({0.1f, function, 1});
    // Passes all three events in one step. The first call destroys the object, so the step must
    // not touch the listener or the figure for the other two.
    actor.animator.Step(0.5f);
    EXPECT_TRUE(actor.object.IsDestroyed());
}

TEST(Animator, ParametersSteerTransitions)
{
    SceneObject& object = Puppet::Create();
    Animator& animator = object.Add<Animator>();
    animator.SetEnabled(false);
    // The transition to Hurt has no "from" and can begin in any state; here it starts from Run.
    // Having no duration, it is over within one step, while the one to Run takes 0.1 s, or six
    // steps.
    auto controller = ReadController(R"({
        "parameters": [{"name": "Speed"}, {"name": "Hit", "type": "Trigger"}],
        "layers": [{"states": [{"name": "Idle"}, {"name": "Run"}, {"name": "Hurt"}], "transitions": [
            {"to": "Hurt", "if": [{"parameter": "Hit"}]},
            {"from": "Idle", "to": "Run", "duration": 0.1, "inSeconds": true,
             "if": [{"parameter": "Speed", "test": "Greater", "value": 2}]},
            {"from": "Hurt", "to": "Idle", "exitTime": 1}]}]})");
    for (const char* name : {"Idle", "Run", "Hurt"}) controller->SetClip(name, MakeClip(name));
    animator.SetController(controller);
    auto state = [&] { return animator.CurrentState().state; };

    animator.SetFloat("Speed", 2.5f);
    animator.Step(0.0f);
    EXPECT_FALSE(animator.IsInTransition()) << "a step without time begins nothing";
    animator.Step(step);
    EXPECT_EQ(animator.NextState().state, NameHash("Run"));
    for (int i = 0; i < 7; ++i) animator.Step(step);
    EXPECT_EQ(state(), NameHash("Run"));

    // A trigger is set like a bool, but the transition that it starts resets it.
    animator.SetBool("Hit", true);
    animator.Step(step);
    EXPECT_EQ(state(), NameHash("Hurt"));
    EXPECT_FALSE(animator.Bool("Hit")) << "used up";
    // Hurt may only be left at the end of its clip of one second, so 59 steps aren't enough. Two
    // more leave room for rounding.
    for (int i = 0; i < 59; ++i) animator.Step(step);
    EXPECT_EQ(state(), NameHash("Hurt"));
    for (int i = 0; i < 2; ++i) animator.Step(step);
    EXPECT_EQ(state(), NameHash("Idle"));

    // A transition to a state that doesn't exist makes the whole controller unreadable.
    EXPECT_FALSE(AnimatorController::Read(R"({"layers": [{"states": [{"name": "A"}],
                                              "transitions": [{"from": "A", "to": "B"}]}]})"));
}

TEST(Animator, ALayerMovesOnlyItsJoints)
{
    SceneObject& object = Puppet::Create();
    Animator& animator = object.Add<Animator>();
    auto controller = ReadController(R"({"layers": [{"states": [{"name": "Walk"}]},
        {"weight": 0.5, "joints": ["Spine"], "states": [{"name": "Wave"}]}]})");
    controller->SetClip("Walk", MakeClip("walk", {.leftArmDegrees = 20, .travel = {0, 0, 1}}));
    controller->SetClip("Wave", MakeClip("wave", {.leftArmDegrees = 80, .travel = {9, 9, 9}}));
    animator.SetController(controller);
    animator.Step(1.0f);
    // Half way from 20 to 80 degrees. The layer names only the spine, but it also moves the arm
    // below it.
    EXPECT_NEAR(LeftArm(object), 50.0f, 0.5f);
    // The upper layer's travel of 9 must not show, since the root isn't among its joints.
    EXPECT_EQ(object.Find("Root")->LocalPosition(), Vec3(0, 0, 1));
}

TEST(Animator, GoesOnWithTheSameBitsAfterARewindWithinAFade)
{
    // Uneven lengths and speed keep the clips from ending exactly on a step, so that differences
    // in rounding would show in the bits.
    Actor actor({.length = 1.37f, .wrapMode = WrapMode::Loop, .travel = {0.3f, 0, 1}},
                {.length = 0.71f, .leftArmDegrees = -40, .travel = {0, 0.2f, 2}});
    Animator& animator = actor.animator;
    animator.speed = 1.13f;
    actor.Run(37);
    animator.CrossFade("B", 0.31f, 0, 0.1f);
    actor.Run(11);
    ASSERT_TRUE(animator.IsInTransition());

    auto record = [&] {
        // The first entry is taken before any step, so putting the state back must restore the
        // pose at once, not only with the next step.
        std::vector<std::vector<uint32_t>> bits = {PoseBits(*actor.object.Find("Root"))};
        for (int i = 0; i < 40; ++i) {
            animator.Step(step);
            // moves the object by the animator's delta, so that `PoseBits` contains it, too
            actor.object.SetLocalPosition(animator.DeltaPosition());
            bits.push_back(PoseBits(actor.object));
        }
        return bits;
    };
    AnimatorRewind saved(animator);
    auto first = record();
    EXPECT_FALSE(animator.IsInTransition());
    // Changes everything that the rewind has to undo: the controller, a clip and the state. The
    // clip is removed from the copy only, so the saved controller still has it.
    animator.SetController(animator.Controller()->Copy());
    animator.Controller()->SetClip("B", nullptr);
    animator.Play("Mirrored", 0, 0.9f);
    saved.PutBack(animator);
    EXPECT_TRUE(AnimatorRewind(animator) == saved);
    EXPECT_EQ(record(), first);
}

TEST(Animator, RunsWithTheFrameUntilItIsDisabled)
{
    Actor actor;
    actor.animator.SetEnabled(true);
    // Two frames of 0.1 s raise the arm by 18 degrees. Once disabled, a frame must leave the pose
    // exactly as it is, while an explicit step still works and adds 9.
    Loop::Frame(0.1f);
    Loop::Frame(0.1f);
    float raised = LeftArm(actor.object);
    EXPECT_NEAR(raised, 18.0f, 0.5f);
    actor.animator.SetEnabled(false);
    Loop::Frame(0.1f);
    EXPECT_EQ(LeftArm(actor.object), raised);
    actor.animator.Step(0.1f);
    EXPECT_NEAR(LeftArm(actor.object), 27.0f, 0.5f);
}
