#include "engine/ui/widgets/Widget.h"

#include "engine/render/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/widgets/Label.h"

#include <gmock/gmock.h>

static Widget& MakeWidget(int width, int height, SceneObject* parent = nullptr)
{
    Widget& widget = SceneObject::Create("Widget", parent ? parent : &UiRoot::Get().Object()).Add<Widget>();
    widget.SetSize(width, height);
    return widget;
}

static Vec4 WorldBounds(const Widget& widget)
{
    auto corners = widget.WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x, corners[2].y};
}

TEST(Widget, LiesAboutItsPivot)
{
    const std::pair<Pivot, Vec4> cases[] = {
        {Pivot::TopLeft, {100, -50, 300, 50}},
        {Pivot::Center, {0, 0, 200, 100}},
        {Pivot::Right, {-100, 0, 100, 100}},
        {Pivot::Bottom, {0, 50, 200, 150}},
    };
    Widget& widget = MakeWidget(200, 100);
    widget.Object().SetLocalPosition({100, 50, 0});
    for (const auto& [pivot, bounds] : cases) {
        widget.SetPivot(pivot);
        EXPECT_EQ(WorldBounds(widget), bounds) << EnumText(pivot);
    }
}

TEST(Widget, AlphaIsMultipliedDownTheTree)
{
    Widget& parent = MakeWidget(10, 10);
    SceneObject& plain = SceneObject::Create("Plain", &parent.Object());
    SceneObject& layer = SceneObject::Create("Layer", &plain);
    DrawGroup& group = layer.Add<DrawGroup>();
    Widget& child = MakeWidget(10, 10, &layer);
    parent.SetAlpha(0.5f);
    group.SetAlpha(0.5f);
    child.SetAlpha(0.8f);
    EXPECT_FLOAT_EQ(group.FinalAlpha(), 0.25f);
    EXPECT_FLOAT_EQ(child.FinalAlpha(), 0.2f);
    EXPECT_EQ(child.Group(), &group);
}

/// These tests run frames without drawing them, as a game without a window does.
struct Anchored : testing::Test
{
    void SetUp() override { Screen::SetSize(1920, 1080); }
    void TearDown() override { Screen::SetSize(1280, 720); }
};

TEST_F(Anchored, SidesFollowTheScreenAndOtherWidgets)
{
    SceneObject& screen = UiRoot::Get().Object();
    Widget& bar = MakeWidget(300, 60);
    bar.leftAnchor = {&screen, 0.0f, 20};
    bar.rightAnchor = {&screen, 1.0f, -20};
    bar.topAnchor = {&screen, 1.0f, -10};
    Widget& badge = MakeWidget(40, 40);
    badge.leftAnchor = {&bar.Object(), 0.5f, 0};
    badge.topAnchor = {&bar.Object(), 0.0f, -5};

    Loop::Frame(0.0f);
    EXPECT_EQ(WorldBounds(bar), Vec4(-940, 470, 940, 530)) << "both sides stretch, one side carries along";
    EXPECT_EQ(WorldBounds(badge), Vec4(0, 425, 40, 465));

    Screen::SetSize(1440, 1080);
    Loop::Frame(0.0f);
    EXPECT_EQ(WorldBounds(bar), Vec4(-700, 470, 700, 530));

    bar.ClearAnchors();
    bar.Object().SetLocalPosition({100, 0, 0});
    Loop::Frame(0.0f);
    EXPECT_EQ(WorldBounds(badge), Vec4(100, -75, 140, -35));
}

TEST_F(Anchored, FollowsWidgetsThatComeLaterInTheTree)
{
    SceneObject& screen = UiRoot::Get().Object();
    Widget& first = MakeWidget(40, 40);
    Widget& second = MakeWidget(40, 40);
    Widget& third = MakeWidget(40, 40);
    first.leftAnchor = {&second.Object(), 1.0f, 0};
    second.leftAnchor = {&third.Object(), 1.0f, 0};
    third.leftAnchor = {&screen, 0.0f, 0};
    Loop::Frame(0.0f);
    EXPECT_EQ(WorldBounds(first).x, -960.0f + 80.0f);
}

TEST_F(Anchored, AHeldSideStaysWhenTheSizeChanges)
{
    Label& label = SceneObject::Create("Label", &UiRoot::Get().Object()).Add<Label>();
    label.rightAnchor = {&UiRoot::Get().Object(), 1.0f, 0};
    label.SetOverflow(Overflow::Grow);
    for (const char* text : {"9", "12,500", "7"}) {
        label.SetText(text);
        Loop::Frame(0.0f);
        EXPECT_EQ(WorldBounds(label).z, 960.0f) << text;
    }
}

TEST_F(Anchored, StaysPutUnderAScaledOrMovedParent)
{
    Widget& panel = MakeWidget(400, 200);
    panel.Object().SetLocalPosition({50, 0, 0});
    panel.Object().SetLocalScale(Vec3(0.5f));
    Widget& close = MakeWidget(40, 40, &panel.Object());
    close.rightAnchor = {&panel.Object(), 1.0f, -10};
    close.UpdateAnchors();
    EXPECT_EQ(WorldBounds(close), Vec4(125, -10, 145, 10));
    panel.Object().SetLocalPosition({0, 4096, 0});
    EXPECT_FALSE(close.UpdateAnchors());
}

TEST(Widget, KeepsItsTouchAreaAsLargeAsItself)
{
    SceneObject& object = SceneObject::Create("Button", &UiRoot::Get().Object());
    TouchArea& area = object.Add<TouchArea>();
    Widget& widget = object.Add<Widget>();
    widget.resizesTouchArea = true;
    widget.SetPivot(Pivot::Left);
    widget.SetSize(200, 50);
    EXPECT_TRUE(area.Contains({199, 24, 0}));
    EXPECT_FALSE(area.Contains({-1, 0, 0}));
    object.SetLocalRotation(FromEuler({0, 0, 90}));
    EXPECT_TRUE(area.Contains({0, 199, 0}));
}

TEST(UiRoot, TurnsPixelsIntoUnitsAndBack)
{
    Screen::SetSize(1280, 720);
    EXPECT_FLOAT_EQ(UiRoot::Width(), 1920.0f);
    EXPECT_EQ(UiRoot::ScreenToWorld({0, 720}), Vec3(-960, 540, 0));
    EXPECT_EQ(UiRoot::WorldToScreen({480, 0, 0}), Vec2(960, 360));
    EXPECT_EQ(&UiRoot::Get(), &UiRoot::Get());
    EXPECT_EQ(UiRoot::Get().Object().Name(), "UICamera");
}
