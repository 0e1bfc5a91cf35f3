/*
 * Checks that a dialog's frame fits itself to the printed text of its label instead of taking the
 * full size from the layout. The same dialog gets a short text, a long one and the short one
 * again, and the frame may grow but must not shrink back.
 */
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/UiBounds.h"
#include "screens/UiFramework.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

TEST(SnugFrame, IsAsLargeAsTheWordsNeedAndGrowsWithThem)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Snug", "<dialog size='1000x700' title='k_BUTTON_OK'>"
                          "<label name='words' y='20' size='900x300' font='50'/>"
                          "<button name='below' anchor='bottom' y='80' size='300x90'/></dialog>");
    EXPECT_TRUE(Templates::ProblemsOf("Snug").empty());
    SceneObject& popup = *Templates::Make("Snug", UiRoot::Get().Object());
    const SceneObject& frame = *popup.FindDeep("frame");
    auto& words = *popup.FindDeep("words")->Get<Label>();
    // Sets a text, gives the layout six frames to settle, checks that the words fit, and returns
    // the frame's area.
    const auto areaWith = [&](const std::string& text) {
        words.SetText(text);
        UiPlayer::RunFrames(6);
        const auto& widget = *frame.Get<Widget>();
        const Vec4 room = widget.LocalBounds(), button = UiBounds::InParent(*popup.FindDeep("below"));
        // A printed height of 100 around y = 20 would reach from -30 to 70.
        const float middle = words.Object().LocalPosition().y, half = 0.5f * words.PrintedSize().y;
        EXPECT_LT(middle + half, room.w - 62.0f) << "below the title";
        EXPECT_GT(middle - half, button.w) << "above the button";
        EXPECT_GT(button.y, room.y);
        EXPECT_LT(words.PrintedSize().x, room.z - room.x);
        return widget.Width() * widget.Height();
    };
    const int small = areaWith("Two words");
    // The layout's size would give 700000, so two words must leave the frame below 350000.
    EXPECT_LT(small, 1000 * 700 / 2);
    const int large = areaWith("A text of several lines,\nwhich needs much more room,\nboth at the sides\nand above");
    EXPECT_GT(large, small);
    EXPECT_EQ(areaWith("Two words"), large) << "the frame stays calm under changing texts, such as countdowns";
    popup.DestroyNow();
}
