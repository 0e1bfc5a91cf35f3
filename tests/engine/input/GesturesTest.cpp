#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/Loop.h"
#include "support/Mishaps.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

struct GesturesTest : testing::Test
{
    Touchscreen& screen = Input::Add<Touchscreen>();
    std::vector<Connection> connections;
    std::string heard;
    Gesture last;

    void SetUp() override
    {
        for (int i = 0; i < GestureKindCount; ++i) {
            auto kind = static_cast<GestureKind>(i);
            connections.push_back(Gestures::On(kind).Connect([this, kind](const Gesture& gesture) {
                last = gesture;
                // `TouchDown` is raised in every frame for every finger, so it isn't noted
                if (kind == GestureKind::TouchDown) return;
                std::string name = EnumText(kind) + (gesture.finger > 0 ? std::to_string(gesture.finger) : "") + " ";
                if (!heard.ends_with(" " + name) && heard != name) heard += name;
            }));
        }
    }
    ~GesturesTest() override
    {
        Gestures::Settings() = {};
        Gestures::SetBlocker({});
        Input::RemoveAll();
        Input::Update();
    }

    void Wait(float seconds)
    {
        for (; seconds > 0.005f; seconds -= 0.01f) Loop::Frame(0.01f);
    }
    /// "x,y" puts the finger down or moves it, "up" lifts it, and a number waits that many milliseconds.
    std::string Play(std::initializer_list<const char*> steps)
    {
        heard.clear();
        bool isDown = false;
        for (std::string step : steps) {
            size_t comma = step.find(',');
            if (step == "up") {
                screen.Lift(0);
                isDown = false;
            } else if (comma != std::string::npos) {
                Vec2 position(std::stof(step), std::stof(step.substr(comma + 1)));
                std::exchange(isDown, true) ? screen.Move(0, position) : screen.TouchAt(0, position);
            } else {
                Wait(std::stof(step) / 1000.0f);
                continue;
            }
            Loop::Frame(0.01f);
        }
        Wait(1.0f);
        return heard;
    }
};

}

TEST_F(GesturesTest, ATouchIsOneThingAtATime)
{
    struct Case
    {
        const char* what;
        std::initializer_list<const char*> steps;
        const char* expected;
    };
    for (const Case& c : {
             Case{"tap", {"100,100", "100", "110,100", "up"}, "TouchStart TouchUp SimpleTap "},
             {"double tap",
              {"9,9", "up", "100", "9,9", "up"},
              "TouchStart TouchUp SimpleTap TouchStart TouchUp DoubleTap "},
             {"taps far apart",
              {"9,9", "up", "400,9", "up"},
              "TouchStart TouchUp SimpleTap TouchStart TouchUp SimpleTap "},
             {"slow taps",
              {"9,9", "up", "400", "9,9", "up"},
              "TouchStart TouchUp SimpleTap TouchStart TouchUp SimpleTap "},
             {"hold", {"9,9", "500", "up"}, "TouchStart LongTapStart LongTap TouchUp LongTapEnd "},
             {"swipe", {"9,9", "60,9", "120,9", "500", "up"}, "TouchStart SwipeStart Swipe TouchUp SwipeEnd "},
             {"hold, then swipe",
              {"9,9", "400", "60,9", "up"},
              "TouchStart LongTapStart LongTap SwipeStart Swipe LongTapEnd TouchUp SwipeEnd "},
         })
        EXPECT_EQ(Play(c.steps), c.expected) << c.what;
}

TEST_F(GesturesTest, AFlickWithinOneSlowFrameIsASwipe)
{
    screen.TouchAt(0, {500, 100});
    screen.Move(0, {300, 100});
    screen.Lift(0);
    Wait(0.05f);
    EXPECT_EQ(heard, "TouchStart SwipeStart Swipe TouchUp SwipeEnd ");
    EXPECT_EQ(last.angle, 180.0f);
    EXPECT_EQ(last.position, Vec2(300, 100));
}

TEST_F(GesturesTest, AnglesAndDirections)
{
    struct Case
    {
        Vec2 movement;
        float angle;
        SwipeDirection direction;
    };
    using enum SwipeDirection;
    for (Case c : {Case{{10, 0}, 0, Right}, Case{{10, 10}, 45, UpRight}, Case{{0, 10}, 90, Up},
                   Case{{-10, 10}, 135, UpLeft}, Case{{-10, 0}, 180, Left}, Case{{-10, -0.0f}, 180, Left},
                   Case{{-10, -10}, -135, DownLeft}, Case{{0, -10}, -90, Down}, Case{{10, -10}, -45, DownRight},
                   Case{{-100, -1}, -179.427f, Left}, Case{{0, 0}, 0, None}}) {
        EXPECT_NEAR(Gestures::AngleOf(c.movement), c.angle, 0.001f);
        EXPECT_EQ(Gestures::DirectionOf(c.movement), c.direction) << c.angle;
    }
    Gestures::Settings().swipeTolerance = 10.0f;
    EXPECT_EQ(Gestures::DirectionOf({10, 1}), Right);
    EXPECT_EQ(Gestures::DirectionOf({10, 4}), Other);
}

TEST_F(GesturesTest, FingersAreToldApartAndCounted)
{
    screen.TouchAt(0, {10, 10}); // the first finger holds on the left
    Wait(0.5f);
    screen.TouchAt(1, {900, 10}); // the second finger taps on the right
    Wait(0.05f);
    EXPECT_EQ(last.fingerCount, 2);
    screen.Lift(1);
    Loop::Frame(0.01f);
    EXPECT_EQ(heard, "TouchStart LongTapStart LongTap TouchStart1 LongTap TouchUp1 SimpleTap1 ");
    Wait(0.05f);
    EXPECT_EQ(last.fingerCount, 1);
}

TEST_F(GesturesTest, AFingerThatIsTakenAwayLeavesWithoutATap)
{
    screen.TouchAt(0, {10, 10});
    Wait(0.05f);
    Input::Remove(screen);
    Wait(0.05f);
    EXPECT_EQ(heard, "TouchStart TouchUp ");
}

TEST_F(GesturesTest, EveryFingersEndIsHeardWhateverFailsForAnother)
{
    Mishaps::Expect();
    Connection failing = Gestures::On(GestureKind::TouchUp).Connect([](const Gesture& gesture) {
        if (gesture.finger == 0) throw std::runtime_error("a mistake");
    });
    for (int finger : {0, 1}) screen.TouchAt(finger, {10, 10});
    Wait(0.05f);
    heard.clear();
    for (int finger : {0, 1}) screen.Lift(finger);
    Wait(0.05f);
    EXPECT_EQ(heard, "TouchUp SimpleTap TouchUp1 DoubleTap1 ");
}

TEST_F(GesturesTest, SettingsAndBlockedPlaces)
{
    Gestures::Settings().stationaryTolerance = 100.0f;
    EXPECT_EQ(Play({"9,9", "60,9", "up"}), "TouchStart TouchUp SimpleTap ");
    Gestures::SetBlocker([](Vec2 position) { return position.x < 100; });
    EXPECT_EQ(Play({"9,9", "500,9", "up"}), "");
    EXPECT_EQ(Play({"500,9", "9,9", "up"}), "TouchStart SwipeStart Swipe TouchUp SwipeEnd ");
}

TEST_F(GesturesTest, ASwipeIsAsLongAPartOfEveryWindow)
{
    const std::initializer_list<const char*> thirtyPixels = {"500,9", "530,9", "up"};
    EXPECT_EQ(Play(thirtyPixels), "TouchStart SwipeStart Swipe TouchUp SwipeEnd ");
    Screen::SetSize(3840, 2160);
    EXPECT_EQ(Play(thirtyPixels), "TouchStart TouchUp SimpleTap ");
    Screen::SetSize(1280, 720);
    EXPECT_EQ(Play(thirtyPixels), "TouchStart SwipeStart Swipe TouchUp SwipeEnd ");
}

TEST_F(GesturesTest, TheMouseIsAFingerWithItsLeftButtonOnly)
{
    auto& mouse = Input::Add<Mouse>();
    mouse.MoveTo({5, 5});
    mouse.Press(MouseButton::Right);
    mouse.Release(MouseButton::Right);
    Wait(0.05f);
    EXPECT_EQ(heard, "");
    mouse.Press();
    mouse.Release();
    Wait(0.05f);
    EXPECT_EQ(heard, "TouchStart TouchUp SimpleTap ");
}
