/*
 * Checks that a held button goes on clicking, and that hiding it ends this even if the release
 * comes while it is hidden.
 */
#include "ui/shared/HoldToRepeat.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gtest/gtest.h>

TEST(HoldToRepeat, CountsWhileItIsHeldAndSeen)
{
    TestLayouts layouts;
    layouts.Write("More", "<screen><button name='buttonMore' text='+'/></screen>");
    const Ref<SceneObject> screen = Templates::Make("More", UiRoot::Get().Object());
    SceneObject& more = *screen->FindDeep("buttonMore");
    more.Add<HoldToRepeat>();
    int count = 0;
    const Connection counts = more.Get<Button>()->clicked.Connect([&] { ++count; });
    UiPlayer::RunFrames(2);
    // A drag over no distance presses the button and keeps it down until Release.
    UiPlayer::Drag(more, {0.0f, 0.0f}, 1);
    UiPlayer::RunSeconds(1.0f);
    // A single press would count 1, so more than that must come from repeating.
    EXPECT_GT(count, 1);
    more.SetActive(false); // the button is hidden while it is pressed, for example because nothing is left
    UiPlayer::Release();
    more.SetActive(true);
    const int before = count;
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(count, before) << "the player has let go of the button, which shouldn't repeat any more";
    screen->DestroyNow();
}
