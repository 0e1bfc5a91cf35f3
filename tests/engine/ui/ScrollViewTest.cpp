/*
 * Checks how a scroll view moves its content under simulated drags, releases, springs and direct
 * calls. The tests start from the fixture's list, which is built from a written layout and given
 * two frames to settle, and some add a layout of their own. The scroll view's own object is what
 * moves, so its local y tells how far the list is scrolled, while the panel's clip offset goes the
 * opposite way and keeps the window in place. A simulated drag holds the pointer down until the
 * release, so what is read in between still belongs to the drag.
 */
#include "engine/ui/widgets/ScrollView.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/pointer/DragForwarder.h"
#include "engine/ui/tweens/Spring.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/CenterOnChild.h"
#include "engine/ui/widgets/Grid.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

namespace {

// Content of 1000 in a window of 400 leaves 600 to scroll. The window reaches from 200 down to
// -200, so row `i` has its middle at 150 - 100 * i + scrolled.
class ScrollViewTest : public testing::Test
{
protected:
    /// Ten rows of 100 units in a window of 400, and soft edges of 10.
    void SetUp() override
    {
        std::string rows;
        for (int i = 0; i < 10; ++i) rows += "<button name='row' size='300x100'/>";
        m_layouts.Write("List", "<screen><scroll name='list' size='400x420' softness='0,10'>"
                                "<grid name='grid' cell='300x100' perLine='1'>" +
                                    rows + "</grid></scroll></screen>");
        m_screen = *Templates::Make("List", UiRoot::Get().Object());
        m_screen->FindDeep("grid")->Get<Grid>()->Reposition();
        m_view = m_screen->FindDeep("list")->Get<ScrollView>();
        UiPlayer::RunFrames(2);
    }
    SceneObject& Row(int index) { return m_screen->FindDeep("grid")->Child(index); }
    /// The position of the window's middle, as the player sees it.
    Vec2 Window()
    {
        auto corners = m_view->Panel().WorldCorners();
        return Vec2(corners[0] + corners[2]) * 0.5f;
    }
    // Grows as the content moves up towards later rows, and is negative when the content is pulled
    // down past its first row.
    float Scrolled() { return m_view->Object().LocalPosition().y; }

    TestLayouts m_layouts;
    Ref<SceneObject> m_screen;
    Ref<ScrollView> m_view;
};

}

TEST_F(ScrollViewTest, TheWindowStaysWhileTheContentMoves)
{
    EXPECT_EQ(Scrolled(), 0.0f) << "a list begins at its first row";
    EXPECT_EQ(Row(0).Position().y, 150.0f);
    // Doesn't stop at the limits: the 5000 further down carries the content far past its end, and
    // only RestrictWithinBounds brings it back to 600.
    m_view->MoveRelative({0.0f, 250.0f, 0.0f});
    EXPECT_EQ(Row(0).Position().y, 400.0f);
    EXPECT_EQ(Window(), Vec2(0.0f));
    EXPECT_EQ(m_view->Panel().ClipOffset(), Vec2(0.0f, -250.0f));
    EXPECT_NEAR(m_view->Progress().y, 250.0f / 600.0f, 0.001f);
    m_view->ResetPosition();
    EXPECT_EQ(Scrolled(), 0.0f);
    m_view->MoveRelative({0.0f, 5000.0f, 0.0f});
    EXPECT_TRUE(m_view->RestrictWithinBounds(true));
    EXPECT_EQ(Scrolled(), 600.0f);
    // The result tells whether something had to be corrected, so a second call at the limit
    // returns false.
    EXPECT_FALSE(m_view->RestrictWithinBounds(true));
}

TEST_F(ScrollViewTest, AFlickGlidesOnAndATouchStopsIt)
{
    int clicks = 0;
    // Row 4 covers the window's middle while the list is scrolled by 200 to 300, since its own
    // middle lies at scrolled - 250.
    Connection clicked = Row(4).Get<Button>()->clicked.Connect([&] { ++clicks; });
    UiPlayer::Drag(Row(2), {0.0f, 120.0f}, 6);
    UiPlayer::Release();
    float released = Scrolled();
    UiPlayer::RunFrames(10);
    EXPECT_GT(Scrolled(), released + 50.0f);
    EXPECT_TRUE(m_view->IsMoving());
    // A drag of no distance is a mere touch. It goes to the view's parent, which stays in place
    // while the rows glide by.
    UiPlayer::Drag(*m_view->Object().Parent(), {0.0f, 0.0f}, 1);
    float caught = Scrolled();
    UiPlayer::RunFrames(5);
    EXPECT_EQ(Scrolled(), caught);
    UiPlayer::Release();
    EXPECT_EQ(clicks, 0) << "a touch that stops a moving list should press no button";
    EXPECT_NEAR(Window().y, 0.0f, 0.01f);
}

TEST_F(ScrollViewTest, ContentPulledTooFarSpringsBack)
{
    // Without resistance the content would follow the pointer to -200; the two limits below show
    // that it moves, but lags behind.
    UiPlayer::Drag(Row(1), {0.0f, -200.0f}, 20);
    EXPECT_LT(Scrolled(), -60.0f);
    EXPECT_GT(Scrolled(), -150.0f) << "it resists";
    UiPlayer::Release();
    bool hasStopped = false;
    // Connected after the release, so the signal has to come from the end of the spring back and
    // not from the drag.
    Connection stopped = m_view->stopped.Connect([&] { hasStopped = true; });
    UiPlayer::RunSeconds(1.5f);
    EXPECT_NEAR(Scrolled(), 0.0f, 0.2f);
    EXPECT_TRUE(hasStopped);
}

TEST_F(ScrollViewTest, ContentPulledTooFarIsBackWhenItsScreenComesAgain)
{
    // The view is switched off once with the pointer still down and once while it is already
    // springing back. The first pass has to end at 0, because the second starts from there.
    for (const bool isHeld : {true, false}) {
        UiPlayer::Drag(Row(1), {0.0f, -200.0f}, 20);
        if (!isHeld) UiPlayer::Release();
        m_view->Object().SetActive(false);
        UiPlayer::Release();
        // Nothing moves the content while it is inactive, so the way back has to begin when it is
        // active again.
        EXPECT_LT(Scrolled(), -60.0f);
        m_view->Object().SetActive(true);
        UiPlayer::RunSeconds(1.5f);
        EXPECT_NEAR(Scrolled(), 0.0f, 0.2f);
    }
}

TEST_F(ScrollViewTest, ContentThatFitsStays)
{
    // Three rows of 100 remain, which is less than the window's 400.
    for (int i = 3; i < 10; ++i) Row(i).SetActive(false);
    UiPlayer::RunFrames();
    EXPECT_FALSE(m_view->CanScroll());
    UiPlayer::Drag(Row(1), {0.0f, 100.0f});
    UiPlayer::Release();
    EXPECT_EQ(Scrolled(), 0.0f);
    // The result is the part of the movement that the view didn't use.
    EXPECT_EQ(m_view->ScrollBy({0.0f, 50.0f}), Vec2(0.0f, 50.0f)) << "all of it is left for others";
}

TEST_F(ScrollViewTest, DragsCanBeHeldBackFromIt)
{
    auto isScrolledBy = [&](SceneObject& object) {
        m_view->ResetPosition();
        UiPlayer::Drag(object, {0.0f, 60.0f});
        // Read before the release, so that only the drag counts and no glide or spring after it.
        float scrolled = Scrolled();
        UiPlayer::Release();
        return scrolled > 0.0f;
    };
    // A disabled forwarder on the row itself is enough to hold its drags back, although the one on
    // the view's parent is still enabled.
    Row(1).Add<DragForwarder>().SetEnabled(false);
    EXPECT_FALSE(isScrolledBy(Row(1)));
    EXPECT_TRUE(isScrolledBy(Row(2)));
    // without this component, which each `scroll` element has, drags on a row don't reach the list
    m_view->Object().Parent()->Get<DragForwarder>()->SetEnabled(false);
    EXPECT_FALSE(isScrolledBy(Row(2)));
}

TEST_F(ScrollViewTest, ASpringScrolls)
{
    Spring::Begin(m_view->Object(), {0.0f, 300.0f, 0.0f}, 8.0f);
    UiPlayer::RunSeconds(2.0f);
    // Compared exactly: the spring has to end on its target, not just near it.
    EXPECT_EQ(Scrolled(), 300.0f);
    EXPECT_EQ(Window(), Vec2(0.0f));
}

TEST_F(ScrollViewTest, CentringTurnsPages)
{
    SceneObject& grid = *m_screen->FindDeep("grid");
    auto& center = grid.Add<CenterOnChild>();
    std::vector<int> pages;
    Connection centered = center.centered.Connect([&](SceneObject& page) { pages.push_back(page.SiblingIndex()); });
    // Row 4 reaches the window's middle at a scroll of 250, well within the 600, so the limits
    // don't interfere.
    center.CenterOn(Row(4));
    UiPlayer::RunSeconds(2.0f);
    EXPECT_NEAR(Row(4).Position().y, 0.0f, 0.5f);
    UiPlayer::Drag(Row(4), {0.0f, 30.0f});
    UiPlayer::Release();
    UiPlayer::RunSeconds(2.0f);
    EXPECT_NEAR(Row(4).Position().y, 0.0f, 0.5f) << "too short to be meant";
    center.nextPageThreshold = 20.0f;
    // After 45 units row 4 is still nearer to the middle than row 5, which is 55 away. It is the
    // threshold of 20 that turns the page.
    UiPlayer::Drag(Row(4), {0.0f, 45.0f});
    UiPlayer::Release();
    UiPlayer::RunSeconds(2.0f);
    EXPECT_NEAR(Row(5).Position().y, 0.0f, 0.5f);
    // Row 4 is listed once, although the short drag made the view return to it.
    EXPECT_THAT(pages, testing::ElementsAre(4, 5));
}

TEST_F(ScrollViewTest, APoolOfRowsCanServeALongList)
{
    // `count`: rows in the list; `pool`: widgets for them, which are moved to the other end when they leave the window
    constexpr int count = 40, pool = 10;
    constexpr float cell = 100.0f;
    SceneObject& grid = *m_screen->FindDeep("grid");
    // Moves widgets by the length of the whole pool, 1000, once they are more than half of that
    // from the window's middle. With the middle at -650, the widget at 0 is 650 away and goes to
    // -1000, where it serves row 10.
    auto wrap = [&](DrawGroup& panel) {
        auto corners = panel.WorldCorners();
        float middle = grid.ToLocal((corners[0] + corners[2]) * 0.5f).y;
        for (int i = 0; i < pool; ++i) {
            Vec3 place = grid.Child(i).LocalPosition();
            float distance = place.y - middle, way = pool * cell;
            if (std::abs(distance) <= way * 0.5f) continue;
            float moved = place.y - std::copysign(way, distance);
            int row = static_cast<int>(std::lround(-moved / cell));
            // At the ends there are no rows to serve. With the middle at -150, the widget at -900
            // would go to 100, which is row -1, so it stays where it is.
            if (row >= 0 && row < count) grid.Child(i).SetLocalPosition({place.x, moved, 0.0f});
        }
    };
    Vec4 bounds = m_view->Bounds();
    // The ten widgets cover only 1000 units, so the view is told the full 4000, measured down from
    // the upper edge `w`. Without this it would stop at the end of the pool.
    m_view->SetWholeContent(Vec4(bounds.x, bounds.w - count * cell, bounds.z, bounds.w));
    Connection moved = m_view->Panel().clipMoved.Connect(wrap);
    // The drags add up to 3000, but the end lies at 3600, so the glides after the releases have to
    // bring the rest.
    for (int flick = 0; flick < 20; ++flick) {
        UiPlayer::Drag(*m_view->Object().Parent(), {0.0f, 150.0f}, 5);
        UiPlayer::Release();
        UiPlayer::RunSeconds(0.3f);
    }
    UiPlayer::RunSeconds(3.0f);
    EXPECT_NEAR(Scrolled(), (count - 4) * cell, 1.0f) << "the last row rests at the window's lower edge";
    EXPECT_NEAR(Window().y, 0.0f, 0.01f);
}

TEST_F(ScrollViewTest, ATableBeginsAtItsTop)
{
    m_layouts.Write("Tall", "<screen><scroll name='list' size='400x420' softness='0,10'><table>"
                            "<widget size='300x300'/><widget size='300x100'/><widget size='300x200'/>"
                            "</table></scroll></screen>");
    SceneObject& screen = *Templates::Make("Tall", UiRoot::Get().Object());
    UiPlayer::RunFrames(2);
    auto& view = *screen.GetInChildren<ScrollView>();
    EXPECT_EQ(view.Progress().y, 0.0f);
    // The table is 600 high and the window 400, so a table that begins at its top has its upper
    // edge at 200, half the window's height.
    EXPECT_NEAR(view.Bounds().w, 200.0f, 0.1f);
    EXPECT_EQ(view.Object().LocalPosition().y, 0.0f);
}

TEST_F(ScrollViewTest, TheBeginningStaysVisibleInANarrowerWindow)
{
    m_layouts.Write("Cards",
                    "<screen><widget name='area' size='800x200'><group name='cards'><DrawGroup isClipping='true'/>"
                    "<ScrollView fillsParent='true' movement='Horizontal' contentPivot='Left'/>"
                    "<widget name='wide' size='2000x100'/></group></widget></screen>");
    const Ref<SceneObject> screen = *Templates::Make("Cards", UiRoot::Get().Object());
    auto& cards = *screen->FindDeep("cards")->Get<ScrollView>();
    const auto resize = [&](int width) {
        screen->FindDeep("area")->Get<Widget>()->SetSize(width, 200);
        UiPlayer::RunFrames(2);
        return cards.Progress().x;
    };
    UiPlayer::RunFrames(2);
    // The first step narrows the window from 800, the second widens it and the third narrows it
    // again. The left end has to stay visible each time.
    for (const int width : {500, 1100, 800}) EXPECT_NEAR(resize(width), 0.0f, 0.001f) << width;
    cards.SetProgress({0.5f, 0.0f});
    // The content is 2000 wide, so at half progress its middle at 1000 is in the window's middle,
    // and has to remain there when the width goes from 800 to 500.
    EXPECT_NEAR(resize(500), 0.5f, 0.001f) << "elsewhere, the middle stays";
    screen->DestroyNow();
}

TEST_F(ScrollViewTest, WhatFitsStaysInTheMiddleOfAnotherWindowWhateverItHangsOn)
{
    m_layouts.Write("Few",
                    "<screen><widget name='area' size='800x200'><group name='cards'><DrawGroup isClipping='true'/>"
                    "<ScrollView fillsParent='true' movement='Horizontal' contentPivot='Center'/>"
                    "<widget name='card' size='300x100' anchor='left' x='20'/></group></widget></screen>");
    const Ref<SceneObject> screen = *Templates::Make("Few", UiRoot::Get().Object());
    // The card hangs on the left edge, which lies at -400, -250 and -550 for these widths. The
    // view has to make up for that to keep the card's middle at 0.
    for (const int width : {800, 500, 1100}) {
        screen->FindDeep("area")->Get<Widget>()->SetSize(width, 200);
        UiPlayer::RunFrames(3);
        const auto corners = screen->FindDeep("card")->Get<Widget>()->WorldCorners();
        EXPECT_NEAR((corners[0].x + corners[2].x) * 0.5f, 0.0f, 1.0f) << width;
    }
    // Now the card of 300 no longer fits, and the reset has to go to its left end in spite of the
    // central pivot.
    screen->FindDeep("area")->Get<Widget>()->SetSize(200, 200);
    UiPlayer::RunFrames(3);
    auto& view = *screen->FindDeep("cards")->Get<ScrollView>();
    view.ResetPosition();
    EXPECT_NEAR(view.Progress().x, 0.0f, 0.001f) << "what doesn't fit begins at its beginning";
    screen->DestroyNow();
}
