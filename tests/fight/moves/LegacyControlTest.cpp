/*
 * Plays small made-up clips on a puppet and checks where they stand after fixed steps or scene
 * frames. The fixture registers two clips with the control, which drives the animation component
 * on the same object. The tests then call Play, let time pass, and read the clip position and the
 * arm's angle. The flag overrideAnimatorUpdate decides whether DoFixedUpdate or Loop::Frame moves
 * a clip.
 */
#include "fight/moves/LegacyControl.h"

#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/ui/widgets/Label.h"
#include "support/Puppet.h"

#include <gmock/gmock.h>

using Puppet::LeftArm;
using Puppet::MakeClip;

namespace {

class LegacyControlTest : public testing::Test
{
protected:
    LegacyControlTest()
    {
        // A 64th of a second is exact in binary, so adding up steps brings no rounding error.
        Time::SetFixedDelta(1.0f / 64.0f);
        control.overrideAnimatorUpdate = true;
        control.AddClip(MakeClip("idleClip"), "idle", 1.0f, WrapMode::Loop);
        control.AddClip(MakeClip("kickClip", {.length = 0.5f, .leftArmDegrees = 60}), "kick", 2.0f,
                        WrapMode::ClampForever);
        Loop::Frame(0.0f);
    }

    // Members are built in this order, so the object exists before its components are added.
    SceneObject& object = Puppet::Create();
    LegacyAnimation& animation = object.Add<LegacyAnimation>();
    LegacyControl& control = object.Add<LegacyControl>();
};

}

TEST_F(LegacyControlTest, MovesClipsWithTheFixedStep)
{
    EXPECT_EQ(control.currentAnimationData->clipName, "idle");
    control.Play("kick", 0.0f, 0.25f);
    EXPECT_NEAR(LeftArm(object), 15.0f, 0.5f);
    EXPECT_EQ(control.GetSpeed(), 2.0f);
    // Eight steps make 0.125 s. At speed 2 that is 0.25 s of a 0.5 s clip, or half of it, so the
    // position goes from 0.25 to 0.75.
    for (int i = 0; i < 8; ++i) control.DoFixedUpdate();
    EXPECT_FLOAT_EQ(control.GetCurrentClipPosition(), 0.75f);
    EXPECT_NEAR(LeftArm(object), 45.0f, 0.5f);
    Loop::Frame(0.0f);
    EXPECT_FLOAT_EQ(control.GetCurrentClipPosition(), 0.75f) << "frames don't move it";

    control.AddClip(MakeClip("lateClip"), "late", 1.0f, WrapMode::Loop);
    control.Play("late", 0.0f, 0.0f);
    Loop::Frame(0.1f);
    EXPECT_EQ(control.GetCurrentClipPosition(), 0.0f) << "nor one that is added later";
    control.Play("kick", 0.0f, 0.75f);

    control.SetNormalizedSpeed("kick", 0.5f);
    EXPECT_EQ(control.GetSpeed(), 1.0f);
    // The position lies beyond the end, and ClampForever brings it back to 1 while the clip still
    // counts as playing.
    control.SetCurrentClipPosition(2.0f, true);
    control.DoFixedUpdate();
    EXPECT_FLOAT_EQ(control.GetCurrentClipPosition(), 1.0f);
    EXPECT_TRUE(control.IsPlaying("kick"));
    control.Play("unknown", 0.0f, 0.0f);
    EXPECT_EQ(control.currentAnimationData->clipName, "kick");

    object.SetLocalPosition({3, 4, 5});
    // Each call gives the way in x and y since the call before, so the second one gives zero.
    EXPECT_EQ(control.GetDeltaPosition(), Vec2(3, 4));
    EXPECT_EQ(control.GetDeltaPosition(), Vec2(0, 0));
}

TEST_F(LegacyControlTest, LeavesClipsToTheFramesWhenToldSo)
{
    control.overrideAnimatorUpdate = false;
    control.Play("kick", 0.0f, 0.0f);
    Loop::Frame(0.125f);
    EXPECT_FLOAT_EQ(control.GetCurrentClipPosition(), 0.5f) << "twice as fast, as registered";
    control.DoFixedUpdate();
    EXPECT_FLOAT_EQ(control.GetCurrentClipPosition(), 0.5f) << "fixed steps don't move it";
    control.SetSpeed("kick", 1.0f);
    Loop::Frame(0.125f);
    EXPECT_FLOAT_EQ(control.GetCurrentClipPosition(), 0.75f);

    // The kick passes its end during this frame and is held at 60 degrees, so the blend gives 30 +
    // 11.25 = 41.25.
    control.Play("idle", 0.5f, 0.0f);
    Loop::Frame(0.25f);
    // degrees, in the middle of the blend: half of the kick's 60 and half of the idle clip's 22.5
    EXPECT_NEAR(LeftArm(object), 41.0f, 1.0f);
    EXPECT_EQ(control.GetSpeed("kick"), 2.0f) << "as registered again";
}

TEST_F(LegacyControlTest, ShowsDevelopersWhatPlays)
{
    control.Play("kick", 0.0f, 0.5f);
    control.debugMode = true;
    Loop::Frame(0.0f);
    SceneObject* box = Scenes::FindObject("Animation Data");
    ASSERT_TRUE(box);
    EXPECT_THAT(box->Child(1).Get<Label>()->Text(),
                testing::AllOf(testing::HasSubstr("-Clip Name: kick"), testing::HasSubstr("-Normalized Time: 0.5")));
    control.debugMode = false;
    Loop::Frame(0.0f);
    EXPECT_FALSE(Scenes::FindObject("Animation Data"));
}
