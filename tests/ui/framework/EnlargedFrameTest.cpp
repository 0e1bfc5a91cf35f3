/*
 * Opens dialogs of several sizes in windows of several shapes and measures the frame on the
 * screen: how far it is enlarged, and whether it leaves room for a guest beside it. Each case
 * writes its own layout, opens it, lets half a second pass before it measures, and destroys the
 * popup before the next one. The window's size is shared with other tests, so both tests restore
 * it.
 */
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "screens/UiFramework.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"
#include "ui/shared/LivingGuest.h"

#include <gtest/gtest.h>

TEST(EnlargedFrame, GrowsAsFarAsTheWindowHasRoom)
{
    struct Case
    {
        const char* size;
        int width, height; // size of the window in pixels
        float scale;
    };
    // The scale is the room divided by the dialog's size, at most 1.2 and at least 1. At 1280x720,
    // 1020 units of height are free: 1020 / 500 is cut to 1.2, 1020 / 960 gives 1.0625, and 1020 /
    // 1060 would shrink the frame, so it stays 1. At 960x720 the width of 1380 is the limit: 1380
    // / 1300 is about 1.06.
    constexpr Case cases[] = {{"900x500", 1280, 720, 1.2f},
                              {"1200x960", 1280, 720, 1020.0f / 960.0f},
                              {"1200x1060", 1280, 720, 1.0f},
                              {"1300x500", 960, 720, 1380.0f / 1300.0f}};
    UiFramework::Start();
    TestLayouts layouts;
    const int width = Screen::Width(), height = Screen::Height();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.size);
        layouts.Write("Enlarged", "<dialog size='" + std::string(each.size) + "'/>");
        SceneObject& popup = *Templates::Make("Enlarged", UiRoot::Get().Object());
        UiPlayer::RunFrames(2);
        Screen::SetSize(each.width, each.height); // the screen's size may also change while the popup is open
        UiPlayer::RunSeconds(0.5f);
        const SceneObject& frame = *popup.FindDeep("frame");
        EXPECT_NEAR(frame.WorldScale().x / popup.WorldScale().x, each.scale, 0.001f);
        popup.DestroyNow();
    }
    Screen::SetSize(width, height);
}

TEST(EnlargedFrame, MovesAsideForTheWholeGuestOrStandsAlone)
{
    struct Case
    {
        const char* size;
        int width, height; // size of the window in pixels
        bool hasGuest;
    };
    // Width decides: 1500 leaves no place for the guest at 1280 pixels but does at 1600, whereas
    // 1400 still fits despite its greater height.
    constexpr Case cases[] = {{"900x500", 1280, 720, true},
                              {"1400x960", 1280, 720, true},
                              {"1500x900", 1280, 720, false},
                              {"1500x900", 1600, 720, true},
                              {"900x500", 960, 720, false}};
    UiFramework::Start();
    TestLayouts layouts;
    const int width = Screen::Width(), height = Screen::Height();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.size);
        Screen::SetSize(each.width, each.height);
        layouts.Write("Visited", "<dialog size='" + std::string(each.size) + "'/>");
        SceneObject& popup = *Templates::Make("Visited", UiRoot::Get().Object());
        LivingGuest& place = *popup.GetInChildren<LivingGuest>(true);
        place.SetEnabled(false); // so that the place stays, although no player has a wrestler yet
        place.Object().SetActive(true);
        UiPlayer::RunSeconds(0.5f);
        const auto& guest = *popup.FindDeep("textureGuest")->Get<Picture>();
        const float left = UiRoot::WorldToScreen(popup.FindDeep("frame")->Get<Widget>()->WorldCorners()[0]).x;
        const float right = UiRoot::WorldToScreen(popup.FindDeep("frame")->Get<Widget>()->WorldCorners()[2]).x;
        EXPECT_EQ(guest.IsActive(), each.hasGuest);
        EXPECT_LT(right, static_cast<float>(each.width));
        // The edges of a centred frame add up to the window's width, such as 100 + 860 = 960.
        if (each.hasGuest)
            EXPECT_LE(UiRoot::WorldToScreen(guest.WorldCorners()[2]).x, left + 0.5f);
        else
            EXPECT_NEAR(left + right, static_cast<float>(each.width), 0.5f) << "the popup should be in the middle";
        popup.DestroyNow();
    }
    Screen::SetSize(width, height);
}
