/*
 * Checks that a picture with a Bystander inside is active in a wide window, inactive in a narrow
 * one and active again when the width returns. The window's size outlives the test, so the old one
 * is put back at the end.
 */
#include "ui/framework/Bystander.h"

#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "screens/UiFramework.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

TEST(Bystander, LeavesWhenTheWindowIsMadeNarrowAndComesBack)
{
    UiFramework::Start();
    TestLayouts layouts;
    layouts.Write("Attended", "<group><picture texture='03_UI_Assets/Textures/Heroes/Oak' size='400x800'><Bystander/>"
                              "</picture></group>");
    SceneObject& page = *Templates::Make("Attended", UiRoot::Get().Object());
    const auto& figure = *page.GetInChildren<Bystander>()->Get<Picture>();
    EXPECT_TRUE(figure.GetTexture());
    const int width = Screen::Width(), height = Screen::Height();
    // The height stays at 720, so the width alone decides.
    for (const bool isWide : {true, false, true}) {
        Screen::SetSize(isWide ? 1280 : 960, 720);
        UiPlayer::RunFrames(2);
        EXPECT_EQ(figure.IsActive(), isWide);
    }
    Screen::SetSize(width, height);
    page.DestroyNow();
}
