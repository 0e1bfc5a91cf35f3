#include "engine/ui/tweens/Tweens.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/tweens/Spring.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "engine/ui/widgets/Widget.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

static SceneObject& MakeObject() { return SceneObject::Create("Object", &UiRoot::Get().Object()); }

TEST(Tween, MovesFromWhereTheObjectIsAndEndsExactly)
{
    SceneObject& object = MakeObject();
    object.SetLocalPosition({10.0f, 0.0f, 0.0f});
    int ends = 0;
    TweenPosition::Begin(object, 1.0f, {110.0f, 0.0f, 0.0f}, {.delay = 0.5f, .then = [&] { ++ends; }});
    UiPlayer::RunFrames(28);
    EXPECT_EQ(object.LocalPosition().x, 10.0f) << "still waiting";
    UiPlayer::RunFrames(32);
    EXPECT_NEAR(object.LocalPosition().x, 60.0f, 4.0f);
    UiPlayer::RunSeconds(0.6f);
    EXPECT_EQ(object.LocalPosition().x, 110.0f);
    EXPECT_EQ(ends, 1);
}

TEST(Tween, ANewOneReplacesTheRunningOneOfItsKindCompletionIncluded)
{
    SceneObject& object = MakeObject();
    std::vector<std::string> ends;
    TweenPosition::Begin(object, 0.2f, Vec3(100.0f), {.then = [&] { ends.push_back("first"); }});
    TweenScale::Begin(object, 0.2f, Vec3(2.0f), {.then = [&] { ends.push_back("scale"); }});
    UiPlayer::RunFrames(5);
    Vec3 between = object.LocalPosition();
    TweenPosition::Begin(object, 0.2f, Vec3(0.0f), {.then = [&] { ends.push_back("second"); }});
    EXPECT_EQ(object.LocalPosition(), between) << "it goes on from there";
    UiPlayer::RunSeconds(0.4f);
    EXPECT_THAT(ends, testing::UnorderedElementsAre("scale", "second"));
    EXPECT_EQ(object.LocalPosition(), Vec3(0.0f));
}

TEST(Tween, ADurationOfZeroActsAtOnce)
{
    SceneObject& object = MakeObject();
    object.Add<Widget>().SetColor({1.0f, 1.0f, 1.0f, 0.2f});
    bool hasEnded = false;
    TweenAlpha::Begin(object, 0.0f, 0.8f, {.then = [&] { hasEnded = true; }});
    EXPECT_TRUE(hasEnded);
    EXPECT_FLOAT_EQ(object.Get<Widget>()->Alpha(), 0.8f);

    auto& bar = object.Add<ProgressBar>();
    TweenProgressBar::Begin(object, 0.0f, 0.25f);
    EXPECT_FLOAT_EQ(bar.Value(), 0.25f);
}

TEST(Tween, TheEndMayBeginTheNextOrDestroyTheObject)
{
    SceneObject& object = MakeObject();
    Ref<SceneObject> ref = object;
    TweenPosition::Begin(object, 0.1f, Vec3(1.0f), {.then = [&] {
                             TweenPosition::Begin(object, 0.1f, Vec3(2.0f), {.then = [&] { object.DestroyNow(); }});
                         }});
    UiPlayer::RunSeconds(0.15f);
    ASSERT_TRUE(ref);
    EXPECT_GT(object.LocalPosition().x, 1.0f);
    UiPlayer::RunSeconds(0.2f);
    EXPECT_FALSE(ref);
}

TEST(Tween, RunsInRealTimeUnlessToldOtherwise)
{
    SceneObject& real = MakeObject();
    SceneObject& scaled = MakeObject();
    Time::SetScale(0.0f);
    TweenPosition::Begin(real, 0.1f, Vec3(5.0f));
    TweenPosition::Begin(scaled, 0.1f, Vec3(5.0f), {.isScaled = true});
    UiPlayer::RunSeconds(0.3f);
    Time::SetScale(1.0f);
    EXPECT_EQ(real.LocalPosition(), Vec3(5.0f));
    EXPECT_EQ(scaled.LocalPosition(), Vec3(0.0f));
}

TEST(Tween, OnePlacedByALayoutPlaysBothWaysAndAgainAndAgain)
{
    SceneObject& object = MakeObject();
    auto& tween = object.Add<TweenScale>();
    tween.SetEnabled(false);
    tween.to = Vec3(3.0f);
    tween.duration = 0.2f;
    tween.PlayForward();
    UiPlayer::RunSeconds(0.3f);
    EXPECT_EQ(object.LocalScale(), Vec3(3.0f));
    tween.PlayReverse();
    UiPlayer::RunSeconds(0.3f);
    EXPECT_EQ(object.LocalScale(), Vec3(1.0f));
    EXPECT_FALSE(tween.IsEnabled());

    tween.style = TweenStyle::PingPong;
    tween.ResetToBeginning();
    tween.PlayForward();
    float highest = 0.0f, lowest = 9.0f;
    for (int frame = 0; frame < 60; ++frame) {
        UiPlayer::RunFrames();
        highest = std::max(highest, object.LocalScale().x);
        if (frame > 12) lowest = std::min(lowest, object.LocalScale().x);
    }
    EXPECT_GT(highest, 2.7f);
    EXPECT_LT(lowest, 1.3f);
    EXPECT_TRUE(tween.IsEnabled());
}

TEST(Tween, ACurveShapesTheMovement)
{
    SceneObject& object = MakeObject();
    TweenPosition::Begin(object, 1.0f, {100.0f, 0.0f, 0.0f}, {.curve = {{{0.0f, 0.0f}, {0.5f, 1.5f}, {1.0f, 1.0f}}}});
    UiPlayer::RunFrames(31);
    EXPECT_NEAR(object.LocalPosition().x, 150.0f, 3.0f) << "beyond its end on the way";
    UiPlayer::RunSeconds(0.6f);
    EXPECT_EQ(object.LocalPosition().x, 100.0f);
}

TEST(Spring, ArrivesAndSwitchesItselfOff)
{
    SceneObject& object = MakeObject();
    Spring::Begin(object, {0.0f, 500.0f, 0.0f}, 10.0f);
    UiPlayer::RunFrames(6);
    float after = object.LocalPosition().y;
    EXPECT_GT(after, 250.0f) << "fast at first";
    EXPECT_TRUE(Spring::IsRunning(object));
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(object.LocalPosition().y, 500.0f);
    EXPECT_FALSE(Spring::IsRunning(object));
}
