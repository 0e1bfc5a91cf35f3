#include "engine/input/Pointers.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/scene/Loop.h"

#include <gtest/gtest.h>

namespace {

std::string Show(const std::vector<Pointer>& pointers)
{
    std::string text;
    for (const Pointer& pointer : pointers) {
        text += text.empty() ? "" : "; ";
        text += std::to_string(pointer.id) + " at " + std::to_string(static_cast<int>(pointer.position.x)) + "," +
                std::to_string(static_cast<int>(pointer.position.y));
        if (pointer.isDown) text += " down";
        if (pointer.wasPressed) text += " pressed";
        if (pointer.wasReleased) text += " released";
    }
    return text;
}

std::string FrameWith()
{
    Loop::Frame(0.01f);
    return Show(Pointers::All());
}

struct PointersTest : testing::Test
{
    ~PointersTest() override
    {
        Input::RemoveAll();
        Input::Update();
    }
};

}

TEST_F(PointersTest, QuickClickOfTheMouseSpansTwoFramesAndStaysWhereItHappened)
{
    auto& mouse = Input::Add<Mouse>();
    mouse.MoveTo({10, 20});
    mouse.Press();
    mouse.MoveTo({300, 20}); // the whole drag happens within one slow frame
    mouse.Release();
    mouse.Turn({0, 1});
    mouse.Turn({0, 2});

    EXPECT_EQ(FrameWith(), "-1 at 10,20 down pressed");
    EXPECT_EQ(Pointers::Wheel(), Vec2(0, 3));
    EXPECT_EQ(FrameWith(), "-1 at 300,20 released");
    EXPECT_EQ(Pointers::All()[0].delta, Vec2(290, 0));
    EXPECT_EQ(Pointers::Wheel(), Vec2(0, 0));
    EXPECT_EQ(FrameWith(), "-1 at 300,20");
}

TEST_F(PointersTest, HasteOnASlowMachineIsForgottenButAHoldIsNot)
{
    auto& screen = Input::Add<Touchscreen>();
    for (int tap = 0; tap < 8; ++tap) {
        screen.TouchAt(0, {10, 20});
        screen.Lift(0);
    }
    screen.TouchAt(0, {30, 20});
    int presses = 0;
    std::string last;
    for (int frame = 0; frame < 8; ++frame) {
        last = FrameWith();
        presses += last.ends_with("pressed");
    }
    EXPECT_EQ(presses, 4) << "three of the quick taps should count, and the latest press";
    EXPECT_EQ(last, "0 at 30,20 down");
}

TEST_F(PointersTest, FingersLeaveTheFrameAfterTheyWereLifted)
{
    auto& screen = Input::Add<Touchscreen>();
    screen.TouchAt(0, {1, 1});
    screen.TouchAt(1, {5, 5});
    EXPECT_EQ(FrameWith(), "0 at 1,1 down pressed; 1 at 5,5 down pressed");
    screen.Lift(0);
    screen.Move(1, {6, 6});
    EXPECT_EQ(FrameWith(), "0 at 1,1 released; 1 at 6,6 down");
    EXPECT_EQ(FrameWith(), "1 at 6,6 down");
    Input::Remove(screen);
    EXPECT_EQ(FrameWith(), "1 at 6,6 released")
        << "the removed screen should end its press, so that listeners learn of it";
    EXPECT_EQ(FrameWith(), "");
}

TEST_F(PointersTest, TheMouseTouchesAScreenOfItsOwnButCountsOnce)
{
    auto& mouse = Input::Add<Mouse>();
    mouse.MoveTo({7, 7});
    mouse.Press();
    EXPECT_EQ(FrameWith(), "-1 at 7,7 down pressed");
    auto screens = Input::All<Touchscreen>();
    ASSERT_EQ(screens.size(), 1u);
    EXPECT_TRUE(screens[0]->IsSimulated());
    ASSERT_EQ(screens[0]->Touches().size(), 1u);
    EXPECT_EQ(screens[0]->Touches()[0].position, Vec2(7, 7));
    EXPECT_EQ(screens[0]->Touches()[0].phase, TouchPhase::Began);
}

TEST_F(PointersTest, AStandInTakesTheMousesPlaceWhileItIsThere)
{
    auto& mouse = Input::Add<Mouse>();
    mouse.MoveTo({7, 7});
    std::optional<Pointers::StandIn> cursor = Pointers::StandIn{{100, 100}, true};
    Pointers::SetMouseStandIn([&] { return cursor; });
    EXPECT_EQ(FrameWith(), "-1 at 100,100 down pressed");
    cursor->isDown = false;
    EXPECT_EQ(FrameWith(), "-1 at 100,100 released");
    cursor.reset();
    EXPECT_EQ(FrameWith(), "-1 at 7,7");
    Pointers::SetMouseStandIn({});
}
