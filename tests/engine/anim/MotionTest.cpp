/*
 * Runs the frame loop by hand with chosen frame lengths and compares what is drawn with what the
 * scene holds afterwards. Handlers on the draw event read positions in the middle of a frame;
 * reading them again after the frame shows that the simulated ones came back. The smoother's tests
 * set the fixed step to 0.02 seconds, since their numbers follow from how many steps fit into a
 * frame. The clip test measures an arm's angle instead, after a frame or a direct sample has posed
 * it.
 */
#include "engine/anim/LegacyAnimation.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "support/Puppet.h"

#include <gtest/gtest.h>

using Puppet::LeftArm;
using Puppet::MakeClip;

TEST(MotionSmoother, DrawsBetweenTheStepsAndPutsEverythingBack)
{
    // Static, because a local class can't use the automatic variables of its function.
    static float stride = 0.25f;
    struct Mover : Component
    {
        void OnFixedStep() override
        {
            Object().SetLocalPosition(Object().LocalPosition() + Vec3(stride, 0, 0));
            Object().Child(0).SetLocalPosition(Object().Child(0).LocalPosition() + Vec3(0, 0.25f, 0));
        }
    };
    Time::SetFixedDelta(0.02f);
    SceneObject& object = SceneObject::Create("fighter");
    SceneObject& hand = SceneObject::Create("hand", &object);
    object.Add<Mover>();
    object.Add<MotionSmoother>();
    Vec3 drawn{0.0f};
    Connection draw = Loop::Draw().Connect([&] { drawn = hand.Position(); });

    Loop::Frame(0.05f); // this frame lasts two and a half fixed steps
    // The two steps put the hand at 0.25 and then 0.5 on both axes, and the half step left over
    // draws it midway, at 0.375.
    EXPECT_LT(glm::distance(drawn, Vec3(0.375f, 0.375f, 0)), 1e-3f);
    EXPECT_EQ(hand.Position(), Vec3(0.5f, 0.5f, 0));

    object.SetLocalPosition({100, 0, 0}); // moved outside of a fixed step, so the object is drawn there at once
    Loop::Frame(0.001f);
    EXPECT_EQ(drawn.x, 100.0f);
    Loop::Frame(0.02f);
    Loop::Frame(0.02f);
    EXPECT_GT(drawn.x, 100.0f);
    EXPECT_LT(drawn.x, object.Position().x);

    stride = 5.0f; // a step this long is a cut: the object isn't drawn between its positions
    Loop::Frame(0.03f);
    EXPECT_EQ(drawn.x, object.Position().x);
}

TEST(MotionSmoother, GlidesOverCuts)
{
    Time::SetFixedDelta(0.02f);
    SceneObject& object = SceneObject::Create("fighter");
    SceneObject& hand = SceneObject::Create("hand", &object);
    MotionSmoother& smoother = object.Add<MotionSmoother>();
    float drawn = 0.0f, turn = 0.0f;
    Connection draw = Loop::Draw().Connect([&] {
        drawn = hand.Position().x;
        turn = ToEuler(hand.LocalRotation()).z;
    });
    auto cutTo = [&](float place, float degrees) {
        smoother.BeginCut();
        hand.SetLocalPosition({place, 0, 0});
        hand.SetLocalRotation(FromEuler({0, 0, degrees}));
        smoother.EndCut();
    };
    Loop::Frame(0.03f);
    cutTo(1.0f, 60.0f);
    float last = 0.0f;
    for (int i = 0; i < 48; ++i) {
        if (i == 8) cutTo(-1.0f, 0.0f); // the second cut comes while the hand still glides from the first one
        if (i == 12)
            // The object is reactivated, as when a fight runs steps again.
            for (const bool isActive : {false, true}) object.SetActive(isActive);
        Loop::Frame(0.005f);
        // An unsmoothed cut would move the hand by 1 or more within one frame. The limit also
        // holds through the second cut and the reactivation.
        EXPECT_LT(std::abs(drawn - last), 0.11f) << i;
        EXPECT_EQ(hand.LocalPosition().x, i < 8 ? 1.0f : -1.0f);
        last = drawn;
    }
    // The second cut is 40 frames or 0.2 seconds old by now, so its glide is over and the exact
    // pose is drawn.
    EXPECT_EQ(drawn, -1.0f);
    EXPECT_EQ(turn, 0.0f);
}

TEST(LegacyAnimation, PlaysItsClipsByNameAndByHand)
{
    SceneObject& object = Puppet::Create();
    LegacyAnimation& animation = object.Add<LegacyAnimation>();
    animation.AddClip(MakeClip("raise"), "raise");
    animation.AddClip(MakeClip("loop", {.wrapMode = WrapMode::Loop, .leftArmDegrees = 40}), "loop");
    EXPECT_FALSE(animation.Play("nothing"));

    animation.Play("raise");
    Loop::Frame(0.2f);
    // The clip turns the arm by 90 degrees in a second, so 0.2 seconds give 18.
    EXPECT_NEAR(LeftArm(object), 18.0f, 0.5f);
    for (int i = 0; i < 5; ++i) Loop::Frame(0.2f);
    EXPECT_FALSE(animation.IsPlaying("raise"));
    EXPECT_NEAR(LeftArm(object), 90.0f, 0.5f) << "its last pose stays";

    animation.CrossFade("loop", 0.4f);
    Loop::Frame(0.2f);
    EXPECT_NEAR(LeftArm(object), 49.0f, 0.7f); // half of the old pose's 90 degrees, and half of the new one's 8
    for (int i = 0; i < 7; ++i) Loop::Frame(0.2f);
    EXPECT_TRUE(animation.IsPlaying("loop"));
    // The loop has run for 1.6 seconds and is 0.6 into its second round: 0.6 * 40 = 24.
    EXPECT_NEAR(LeftArm(object), 24.0f, 0.5f);

    animation.Play("raise");
    LegacyState& state = *animation.State("raise");
    // Speed 0 holds the time at 0.5 during the frame; at full speed it would reach 0.7, which is
    // 63 degrees.
    state.speed = 0.0f;
    state.SetNormalizedTime(0.5f);
    Loop::Frame(0.2f);
    EXPECT_NEAR(LeftArm(object), 45.0f, 0.5f);
    state.SetNormalizedTime(0.25f);
    animation.Sample();
    EXPECT_NEAR(LeftArm(object), 22.5f, 0.5f);
}
