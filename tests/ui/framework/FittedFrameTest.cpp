/*
 * Checks that a dialog with fits='true' gives up the height that its list leaves empty, and that
 * the labels above and below the list move with the edges. The same popup is measured with two,
 * four and no rows shown.
 */
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "screens/UiFramework.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

TEST(FittedFrame, ClosesUpAroundItsListAndOpensWithIt)
{
    UiFramework::Start();
    TestLayouts layouts;
    std::string rows;
    for (const char* name : {"a", "b", "c", "d"}) rows += "<widget name='" + std::string(name) + "' size='600x100'/>";
    layouts.Write("Fitted",
                  "<dialog size='800x700' fits='true'><label name='above' text='Above' y='260' size='600x40'/>"
                  "<scroll name='list' size='600x440' softness='0,0'><grid name='rows' cell='600x100' perLine='1'>" +
                      rows + "</grid></scroll><label name='below' text='Below' y='-260' size='600x40'/></dialog>");
    EXPECT_TRUE(Templates::ProblemsOf("Fitted").empty());
    SceneObject& popup = *Templates::Make("Fitted", UiRoot::Get().Object());
    const auto find = [&](const char* name) -> SceneObject& { return *popup.FindDeep(name); };
    const auto heightWith = [&](int count) {
        for (int i = 0; i < 4; ++i) find("rows").Child(i).SetActive(i < count);
        find("rows").Get<Grid>()->Reposition();
        UiPlayer::RunFrames(6);
        return find("frame").Get<Widget>()->Height();
    };
    // Two rows of 100 fill 200 of the list's 440, so the frame loses 240. Each end moves in by
    // 120, which takes the labels from 260 to 140.
    EXPECT_EQ(heightWith(2), 700 - 240);
    EXPECT_EQ(find("above").LocalPosition().y, 140.0f);
    EXPECT_EQ(find("below").LocalPosition().y, -140.0f);
    // The two rows make the area 200 high, so its top is 100 above its centre.
    const float top = find("listArea").Position().y + 100.0f * find("listArea").WorldScale().y;
    EXPECT_NEAR(find("a").Position().y, top - 50.0f * find("a").WorldScale().y, 1.0f) << "the list begins at its top";
    EXPECT_EQ(heightWith(4), 700 - 40);
    EXPECT_EQ(heightWith(0), 700) << "room for words in its place";
    popup.DestroyNow();
}
