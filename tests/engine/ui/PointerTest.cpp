/*
 * Plays mouse, touch and wheel input against small XML layouts and checks which object the UI
 * pointer gives it to. The tests queue input through UiPlayer or a Touchscreen, run frames so that
 * it is handled, and then read what a Listener on the button has heard or what a ScrollView has
 * done. Input devices outlive the layout they were used on, so tests that add a touchscreen take
 * it away again.
 */
#include "engine/ui/pointer/UiPointer.h"

#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

// Writes down each pointer event as a word, so that a test can compare both the events and their
// order. Take hands the words over and empties the list, which separates one step of a test from
// the next.
class Listener : public Component, public PointerTarget
{
public:
    std::vector<std::string> heard;
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
    void OnHover(bool isOver) override { heard.push_back(isOver ? "over" : "out"); }
    void OnPress(bool isPressed) override { heard.push_back(isPressed ? "press" : "release"); }
    void OnClick() override { heard.push_back("click"); }
    void OnDoubleClick() override { heard.push_back("double click"); }
    void OnDragStart() override { heard.push_back("drag"); }
    void OnDragEnd(bool) override { heard.push_back("drag end"); }
};

class PointerTest : public testing::Test
{
protected:
    // Layouts name this class in their XML, so it must be registered before one is made.
    void SetUp() override { ComponentTypes::Register<Listener>("Listener"); }

    SceneObject& Make(const std::string& xml)
    {
        m_layouts.Write("Test", xml);
        return *Templates::Make("Test", UiRoot::Get().Object());
    }
    TestLayouts m_layouts;
};

// A vertical list that contains a horizontal one and a vertical one. It is used to see which of
// several lists around a point answers a drag or the wheel.
constexpr const char* nested = R"(
    <screen>
      <scroll name="outer" size="600x600">
        <widget name="content" size="500x1600" touch="true">
          <scroll name="inner" size="400x200" y="650" movement="Horizontal">
            <widget name="wide" size="1000x150" touch="true" class="Listener"/>
          </scroll>
          <scroll name="innerList" size="400x200" y="330">
            <widget name="long" size="300x600" touch="true"/>
          </scroll>
        </widget>
      </scroll>
    </screen>)";

constexpr const char* twoButtons = R"(
    <screen>
      <widget name="button" size="200x200" touch="true" class="Listener"/>
      <widget name="other" x="400" size="200x200" touch="true"/>
    </screen>)";

// The name must belong to an object with a ScrollView, since neither lookup is checked.
ScrollView& ViewOf(const SceneObject& screen, const char* name) { return *screen.FindDeep(name)->Get<ScrollView>(); }

}

TEST_F(PointerTest, GivesASecondPressNothingThatHasJustCome)
{
    SceneObject& screen = Make(twoButtons);
    SceneObject& button = *screen.FindDeep("button");
    auto& listener = *button.Get<Listener>();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(button);
    // Makes the button ignore an immediate second click, since its text has changed, for example to "Buy".
    button.Get<TouchArea>()->Renew();
    listener.Take();
    UiPlayer::Click(button);
    // The button still shows that it is pressed, but no click follows.
    EXPECT_THAT(listener.Take(), ElementsAre("press", "release"));
    // Three pauses of 0.4 seconds make 1.2, which is more than the single pause of 0.8 that is
    // enough below. So the wait counts from the latest press, and impatient pressing prolongs it.
    for (int press = 0; press < 3; ++press) {
        UiPlayer::RunSeconds(0.4f);
        UiPlayer::Click(button);
        EXPECT_THAT(listener.Take(), Not(Contains("click")))
            << "the player hasn't looked up since the button came, so presses shouldn't count yet";
    }
    UiPlayer::RunSeconds(0.8f);
    UiPlayer::Click(button);
    EXPECT_THAT(listener.Take(), ElementsAre("press", "release", "click"));
    UiPlayer::Click(*screen.FindDeep("other"));
    // The button is renewed right after a press on something else, which is taken as the cause of
    // the change.
    button.Get<TouchArea>()->Renew();
    UiPlayer::Click(button);
    EXPECT_THAT(listener.Take(), Contains("click"))
        << "the player has brought the button by a press elsewhere, and may press it at once";
    UiPlayer::Click(*screen.FindDeep("other"));
    UiPlayer::RunSeconds(2.0f); // enough time for the player to look at something else
    button.Get<TouchArea>()->Renew();
    UiPlayer::RunSeconds(0.2f);
    UiPlayer::Click(button);
    // Here the press elsewhere is 2 seconds old when the button changes, so it no longer excuses a
    // quick click, and 0.2 seconds are too short a wait.
    EXPECT_THAT(listener.Take(), Not(Contains("click")));
}

TEST_F(PointerTest, ClicksNothingThatHasBecomeAnotherThingUnderTheFinger)
{
    const SceneObject& button = *Make(twoButtons).FindDeep("button");
    // A drag by nothing holds the mouse down on the button, so that the button can change between
    // press and release.
    UiPlayer::Drag(button, Vec2(0.0f), 3);
    button.Get<TouchArea>()->Renew();
    UiPlayer::Release();
    EXPECT_THAT(button.Get<Listener>()->Take(), Not(Contains("click")));
}

TEST_F(PointerTest, TellsAStoryInOrder)
{
    SceneObject& screen =
        Make(R"(<screen><widget name="button" size="200x200" touch="true" class="Listener"/></screen>)");
    SceneObject& button = *screen.FindDeep("button");
    auto& listener = *button.Get<Listener>();
    UiPlayer::Click(button);
    // The mouse comes from elsewhere, so "over" is heard first. It stays there afterwards, and the
    // later clicks begin with "press".
    EXPECT_THAT(listener.Take(), ElementsAre("over", "press", "release", "click"));
    EXPECT_EQ(UiPointer::Hovered(), &button);
    EXPECT_EQ(UiPointer::Selected(), &button);
    UiPlayer::Click(button);
    // The second click is reported as an ordinary click first and as a double click after it.
    EXPECT_THAT(listener.Take(), ElementsAre("press", "release", "click", "double click"));

    UiPlayer::Drag(button, {8.0f, 0.0f});
    UiPlayer::Release();
    EXPECT_THAT(listener.Take(), ElementsAre("press", "release", "click")) << "a finger is never quite still";
    UiPlayer::Drag(button, {60.0f, 0.0f});
    UiPlayer::Release();
    // The release comes before the end of the drag, and 60 pixels are far enough to turn the press
    // into a drag while 8 are not.
    EXPECT_THAT(listener.Take(), ElementsAre("press", "drag", "release", "drag end")) << "a drag is no click";
}

TEST_F(PointerTest, NothingLightsUpUnderAMouseAtRest)
{
    SceneObject& button =
        *Make(R"(<screen><widget name="button" size="200x200" touch="true"/></screen>)").FindDeep("button");
    UiPlayer::Click(button);
    auto& fingers = Input::Add<Touchscreen>();
    // A corner of the screen, away from the button on which the mouse still lies.
    fingers.TouchAt(0, {1.0f, 1.0f});
    UiPlayer::RunFrames();
    fingers.Lift(0);
    UiPlayer::RunFrames(2);
    EXPECT_EQ(UiPointer::Hovered(), nullptr) << "nothing should light up below the mouse while the player uses fingers";
    // A small movement of the mouse is enough to make it the pointer again.
    UiPlayer::Drag(button, {2.0f, 0.0f});
    UiPlayer::Release();
    EXPECT_EQ(UiPointer::Hovered(), &button) << "and now the mouse again";
    Input::RemoveAll();
}

TEST_F(PointerTest, WhatTheMouseLayOnGoesDarkWhenSomethingElseIsPressed)
{
    SceneObject& screen = Make(twoButtons);
    SceneObject& button = *screen.FindDeep("button");
    auto& listener = *button.Get<Listener>();
    const Vec2 elsewhere = UiRoot::WorldToScreen(screen.FindDeep("other")->Position());
    UiPlayer::Click(button);
    listener.Take();
    auto& fingers = Input::Add<Touchscreen>();
    fingers.TouchAt(0, elsewhere);
    UiPlayer::RunFrames();
    fingers.Lift(0);
    UiPlayer::RunFrames(2);
    // The press on the other widget isn't heard here, just that the mouse no longer counts as
    // lying on this one.
    EXPECT_THAT(listener.Take(), ElementsAre("out"));

    UiPlayer::Click(button);
    listener.Take();
    auto& mouse = *Input::Current<Mouse>();
    mouse.MoveTo(elsewhere); // moves to another place, and presses in the same frame
    // No frame may run between moving and pressing, or the button would go dark through the
    // movement alone.
    mouse.Press();
    UiPlayer::RunFrames();
    UiPlayer::Release();
    EXPECT_THAT(listener.Take(), ElementsAre("out"));
    Input::Remove(fingers);
}

TEST_F(PointerTest, AFingerThatIsTakenAwayPressesNothing)
{
    SceneObject& screen =
        Make(R"(<screen><widget name="button" size="200x200" touch="true" class="Listener"/></screen>)");
    SceneObject& button = *screen.FindDeep("button");
    auto& fingers = Input::Add<Touchscreen>();
    fingers.TouchAt(0, UiRoot::WorldToScreen(button.Position()));
    UiPlayer::RunFrames(2);
    // The device goes while its finger is still down. The button must be let go, or it would stay
    // pressed, but that must not count as a click.
    Input::Remove(fingers);
    UiPlayer::RunFrames(2);
    EXPECT_THAT(button.Get<Listener>()->heard, AllOf(Contains("release"), Not(Contains("click"))));
}

TEST_F(PointerTest, NothingIsHandledAfterAFailure)
{
    SceneObject& button =
        *Make(R"(<screen><widget name="button" size="200x200" touch="true"/></screen>)").FindDeep("button");
    // The exception has to pass through to the caller, and the object being handled must be
    // forgotten on the way.
    EXPECT_THROW(UiPointer::HandleFor(button, [] { throw std::runtime_error("a mistake"); }), std::runtime_error);
    EXPECT_EQ(UiPointer::Handling(), nullptr);
}

TEST_F(PointerTest, AListFollowsOneFingerAfterAnotherHasLeftIt)
{
    SceneObject& screen = Make(nested);
    UiPlayer::RunFrames(2);
    ScrollView& list = ViewOf(screen, "innerList");
    const auto corners = list.Panel().WorldCorners();
    // Corners 0 and 2 lie opposite each other, so halfway between them is the middle of the panel.
    const Vec2 place = UiRoot::WorldToScreen((corners[0] + corners[2]) * 0.5f);
    auto& fingers = Input::Add<Touchscreen>();
    for (int finger : {0, 1}) fingers.TouchAt(finger, place + Vec2(20.0f * static_cast<float>(finger), 0.0f));
    UiPlayer::RunFrames();
    fingers.Move(0, place + Vec2(0.0f, 30.0f));
    UiPlayer::RunFrames();
    // With two fingers down the pointer follows the one that moves.
    EXPECT_EQ(UiPointer::Position(), place + Vec2(0.0f, 30.0f)) << "the other one rests";
    fingers.Lift(1);
    UiPlayer::RunSeconds(0.5f);
    // Measured after half a second, so that movement left over from the lifted finger isn't
    // mistaken for dragging.
    const float before = list.Progress().y;
    fingers.Move(0, place + Vec2(0.0f, 60.0f));
    UiPlayer::RunFrames();
    // Finger 0 has never left the screen, so its drag goes on without a new press.
    EXPECT_TRUE(list.IsDragging());
    EXPECT_GT(list.Progress().y, before + 0.05f);
    Input::Remove(fingers);
}

TEST_F(PointerTest, TwoFingersPressOneThingOnce)
{
    SceneObject& screen =
        Make(R"(<screen><widget name="button" size="200x200" touch="true" class="Listener"/></screen>)");
    auto& listener = *screen.FindDeep("button")->Get<Listener>();
    const Vec2 middle = UiRoot::WorldToScreen(screen.FindDeep("button")->Position());
    Touchscreen& fingers = Input::Add<Touchscreen>();
    // Both fingers come down in the same frame, 10 pixels apart and well within the button.
    for (int finger : {0, 1}) fingers.TouchAt(finger, middle + Vec2(10.0f * static_cast<float>(finger), 0.0f));
    UiPlayer::RunFrames(2);
    for (int finger : {0, 1}) fingers.Lift(finger);
    UiPlayer::RunFrames(2);
    // Exactly one: neither a click for each finger nor none at all.
    EXPECT_EQ(std::ranges::count(listener.heard, "click"), 1);
    Input::RemoveAll();
}

TEST_F(PointerTest, TheTopmostAreaTakesTheTouch)
{
    struct Case
    {
        const char* what;
        const char* xml;
        const char* top;
    };
    // Each layout puts both widgets over the middle of the screen, and top names the one that must
    // be found there. In the last one the clipped group is at y 300 and b is moved back by -300,
    // which puts it on the middle but far outside the area of 100 by 100 that its group shows.
    const Case cases[] = {
        {"the later one of equals", R"(<widget name="a" touch="true"/><widget name="b" touch="true"/>)", "b"},
        {"a higher widget", R"(<widget name="a" touch="true" depth="1"/><widget name="b" touch="true"/>)", "a"},
        {"a higher group before a higher widget",
         R"(<group depth="1"><widget name="a" touch="true"/></group><widget name="b" touch="true" depth="9"/>)", "a"},
        {"a child before its parent", R"(<widget name="a" touch="true"><widget name="b" touch="true"/></widget>)", "b"},
        {"what is faded out lets it through",
         R"(<widget name="a" touch="true"/><widget name="b" touch="true" color="FFFFFF00"/>)", "a"},
        {"what is clipped away, too",
         R"(<widget name="a" touch="true"/>
            <group y="300"><DrawGroup isClipping="true" baseClip="0,0,100,100"/>
              <widget name="b" y="-300" touch="true"/></group>)",
         "a"},
    };
    for (const Case& test : cases) {
        m_layouts.Write("Test", std::string("<screen>") + test.xml + "</screen>");
        // A mistake in the XML could otherwise pass for a wrong order.
        ASSERT_THAT(Templates::ProblemsOf("Test"), testing::IsEmpty()) << test.what;
        SceneObject& screen = *Templates::Make("Test", UiRoot::Get().Object());
        SceneObject* top = UiPointer::ObjectAt(UiRoot::WorldToScreen(Vec3(0.0f)));
        EXPECT_EQ(top ? top->Name() : "nothing", test.top) << test.what;
        // Goes at once, since the screen of the next case would compete with this one for the same
        // point.
        screen.DestroyNow();
    }
}

TEST_F(PointerTest, APressEndsWhenItsObjectGoes)
{
    SceneObject& screen =
        Make(R"(<screen><widget name="button" size="200x200" touch="true" class="Listener"/></screen>)");
    SceneObject& button = *screen.FindDeep("button");
    auto& listener = *button.Get<Listener>();
    UiPlayer::Drag(button, {0.0f, 0.0f}, 1);
    // Switched off and on again while it is held. The release then falls on an active button, but
    // the press has ended before.
    button.SetActive(false);
    UiPlayer::RunFrames();
    button.SetActive(true);
    UiPlayer::Release();
    // Read before the button is destroyed, as the listener goes with it.
    EXPECT_THAT(listener.heard, testing::Not(testing::Contains("click")));
    UiPlayer::Drag(button, {0.0f, 0.0f}, 1);
    button.DestroyNow();
    UiPlayer::Release(); // must not access the destroyed object
    EXPECT_EQ(UiPointer::Hovered(), nullptr);
}

TEST_F(PointerTest, ADragGoesToTheListThatGoesItsWay)
{
    struct Case
    {
        const char* from;
        Vec2 way;
        const char* moved;
    };
    // The larger part of the movement decides the direction. From "wide", (-100, 20) is sideways
    // and moves the inner list, while (-20, 100) is upright, which that list can't follow, so the
    // outer one takes it. From "long" both vertical lists could move, and the inner one goes
    // first.
    const Case cases[] = {
        {"wide", {-100.0f, 20.0f}, "inner"},
        {"wide", {-20.0f, 100.0f}, "outer"},
        {"long", {10.0f, 100.0f}, "innerList"},
        {"content", {0.0f, 100.0f}, "outer"},
    };
    for (const Case& test : cases) {
        SceneObject& screen = Make(nested);
        UiPlayer::RunFrames(2);
        UiPlayer::Drag(*screen.FindDeep(test.from), test.way);
        for (const char* name : {"outer", "inner", "innerList"})
            EXPECT_EQ(ViewOf(screen, name).IsDragging(), std::string(name) == test.moved) << test.from << " " << name;
        UiPlayer::Release();
        EXPECT_FALSE(ViewOf(screen, test.moved).IsDragging());
        screen.DestroyNow();
    }
}

TEST_F(PointerTest, TheWheelsRemainderGoesOutwards)
{
    SceneObject& screen = Make(nested);
    UiPlayer::RunFrames(2);
    ScrollView &outer = ViewOf(screen, "outer"), &list = ViewOf(screen, "innerList"), &wide = ViewOf(screen, "inner");
    SceneObject& inside = *screen.FindDeep("long");
    UiPlayer::TurnWheel(inside, -1.0f);
    EXPECT_GT(list.Progress().y, 0.1f);
    // As long as the inner list can take the whole turn, the outer one must not move.
    EXPECT_EQ(outer.Progress().y, 0.0f);
    UiPlayer::TurnWheel(inside, -3.0f);
    // The inner list stops exactly at its end, and what is left of the turn moves the outer one.
    EXPECT_EQ(list.Progress().y, 1.0f);
    EXPECT_GT(outer.Progress().y, 0.0f);

    outer.ResetPosition();
    // A list that only scrolls sideways uses the ordinary wheel if there is no other list around it.
    wide.Object().Parent()->SetParent(&screen);
    UiPlayer::TurnWheel(wide.Object(), -1.0f);
    EXPECT_GT(wide.Progress().x, 0.1f);
}
