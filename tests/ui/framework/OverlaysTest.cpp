/*
 * Runs the overlays that lie above a screen and checks them by what a player would read, see or
 * touch. Open builds a panel from its layout; the waiting notice, the toast and the blocker are
 * then driven through static functions and scoped objects such as Waiting and Hold. The lifetime
 * of such an object says how long its overlay is needed, so the order in which they end matters.
 * UiPlayer lets time or frames pass in between.
 */
#include "ui/framework/PanelConnecting.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Picture.h"
#include "game/GameManager.h"
#include "screens/UiFramework.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"
#include "ui/framework/PanelBlocker.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/UIManager.h"

#include <gtest/gtest.h>

template <class Panel> static Panel& Open(const char* path)
{
    UiFramework::Start();
    Panel& panel = *Templates::Make<Panel>(path, UiRoot::Get().Object());
    panel.Initialize(true);
    return panel;
}

TEST(PanelConnecting, ShowsWhileSomebodyWaits)
{
    using Waiting = PanelConnecting::Waiting;
    auto& panel = Open<PanelConnecting>("03_UI_Assets/Prefabs/PanelConnect");
    EXPECT_FALSE(panel.GetActive());
    auto search = std::make_unique<Waiting>("Searching for an opponent");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(panel.GetActive());
    UiPlayer::Picture("Connecting");
    // The newest wait supplies the text, and when it ends the label falls back to the older one
    // that still runs.
    auto gift = std::make_unique<Waiting>("Sending it");
    EXPECT_EQ(UiPlayer::TextOf(panel, "labelConnect"), "Sending it");
    gift = nullptr;
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(panel.IsOpen()) << "the other one still waits";
    EXPECT_EQ(UiPlayer::TextOf(panel, "labelConnect"), "Searching for an opponent");
    search = nullptr;
    // No time passes between the end of the last wait and this one, so the panel must stay open. A
    // wait with an empty text counts too.
    auto next = std::make_unique<Waiting>("");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(panel.IsOpen()) << "the next one waits already";
    next = nullptr;
    UiPlayer::RunSeconds(0.2f);
    EXPECT_FALSE(panel.Object().IsActive());
    (void)Waiting("");
    // The temporary ended within its own statement. These 0.6 s, longer than the 0.5 s in which
    // the panel appeared above, show that no late opening is pending.
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(panel.Object().IsActive()) << "it was over before it showed";
}

TEST(PanelConnecting, LetsGoOnceNobodyCanAnswer)
{
    auto& panel = Open<PanelConnecting>("03_UI_Assets/Prefabs/PanelConnect");
    int told = 0;
    // The wrapper counts as a wait until it is called or its last copy is gone. Two copies share
    // this wait, so clearing first leaves it to second.
    std::function<void(int)> first = PanelConnecting::WithOverlay([&](int answer) { told = answer; });
    std::function<void(int)> second = first;
    const std::function<void(int)> other = PanelConnecting::WithOverlay([](int) {});
    first = nullptr;
    EXPECT_TRUE(PanelConnecting::IsNeeded());
    other(1);
    EXPECT_TRUE(PanelConnecting::IsNeeded()) << "that was the other one's answer";
    second(7);
    EXPECT_EQ(told, 7);
    EXPECT_FALSE(PanelConnecting::IsNeeded());
    second = PanelConnecting::WithOverlay([](int) {});
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(panel.IsOpen());
    // Dropping the sole copy without a call must end the wait too, or the overlay would stay up
    // for an answer that cannot come.
    second = nullptr;
    UiPlayer::RunSeconds(0.2f);
    EXPECT_FALSE(panel.Object().IsActive());
}

TEST(PanelLoading, HasATipToRead)
{
    auto& panel = Open<PanelLoading>("03_UI_Assets/Prefabs/PanelLoading");
    panel.Enable(true);
    UiPlayer::Picture("Loading");
    EXPECT_GT(UiPlayer::TextOf(panel, "labelTip").size(), 20u);
    EXPECT_TRUE(UiPlayer::IsShown(panel, "textureMenu"));
    EXPECT_FALSE(UiPlayer::IsShown(panel, "textureGame"));
}

TEST(PanelLoading, HasAnotherPictureAfterEachFight)
{
    auto& panel = Open<PanelLoading>("03_UI_Assets/Prefabs/PanelLoading");
    GameManager::m_state = eGameState::MENU;
    GameManager::m_statePrev = eGameState::GAME;
    std::shared_ptr<Texture> before;
    for (int fight = 0; fight < 4; ++fight) {
        panel.Enable(true);
        EXPECT_TRUE(UiPlayer::IsShown(panel, "pictureMenu"));
        // The exchange hands back the previous round's picture and stores the current one. The
        // first round compares with null, so it just demands some picture; later rounds compare
        // neighbours, so A, B, A, B would pass.
        EXPECT_NE(std::exchange(before, panel.pictureMenu->GetTexture()), panel.pictureMenu->GetTexture());
        UiPlayer::Picture("AfterFight" + std::to_string(fight));
        panel.Disable(true);
    }
}

TEST(PanelNotificationText, LinesWaitForEachOther)
{
    // Sent before this test has a panel, so it must be dropped, not queued: the first line read
    // below is "Copied".
    PanelNotificationText::AttemptShowText("Nobody hears this");
    auto& panel = Open<PanelNotificationText>("03_UI_Assets/Prefabs/PanelNotificationText");
    PanelNotificationText::AttemptShowText("Copied", 0.5f);
    PanelNotificationText::AttemptShowText("You are offline!", {1.0f, 0.0f, 0.0f, 1.0f}, 0.5f);
    UiPlayer::RunSeconds(0.2f);
    UiPlayer::Picture("Toast");
    EXPECT_EQ(UiPlayer::TextOf(panel, "labelText"), "Copied");
    UiPlayer::RunSeconds(0.4f);
    EXPECT_EQ(UiPlayer::TextOf(panel, "labelText"), "You are offline!");
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(panel.GetActive());
}

TEST(PanelNotificationText, IsReadOnceThoughPressesGoOn)
{
    auto& panel = Open<PanelNotificationText>("03_UI_Assets/Prefabs/PanelNotificationText");
    // A line equal to the one queued last is dropped, so seven calls leave three lines. "Copied"
    // counts again once "Enlisted" came between.
    for (const char* line : {"Copied", "Copied", "Copied", "Enlisted", "Enlisted", "Copied", "Copied"})
        PanelNotificationText::AttemptShowText(line, 0.5f);
    for (const char* line : {"Copied", "Enlisted", "Copied"}) {
        EXPECT_EQ(UiPlayer::TextOf(panel, "labelText"), line);
        // Slightly longer than a line lasts: the label is read at 0, 0.52 and 1.04 s, while the
        // lines change at 0.5 and 1 s.
        UiPlayer::RunSeconds(0.52f);
    }
    EXPECT_FALSE(panel.GetActive());
}

TEST(PanelBlocker, TakesTouchesAsLongAsSomebodyHoldsIt)
{
    auto& blocker = Open<PanelBlocker>("03_UI_Assets/Prefabs/PanelBlocker");
    UIManager::GetInstance()->_pnlBlocker = blocker;
    const auto isTaken = [&] {
        UiPlayer::RunFrames(2);
        return UiPointer::ObjectAt({5.0f, 5.0f}) == &UiPlayer::Find(blocker, "widgetBlock");
    };
    {
        const PanelBlocker::Hold hold;
        {
            // The inner hold ends first and must not free the touches while the outer one lives.
            const PanelBlocker::Hold another;
        }
        EXPECT_TRUE(isTaken());
    }
    EXPECT_FALSE(isTaken());
}

TEST(PanelBlocker, RemembersWhatThePlayerWantedButNotASecondPressOfTheFirst)
{
    auto& blocker = Open<PanelBlocker>("03_UI_Assets/Prefabs/PanelBlocker");
    UIManager::GetInstance()->_pnlBlocker = blocker;
    TestLayouts layouts;
    layouts.Write("Way", "<screen><button name='buttonGo'/></screen>");
    const Ref<SceneObject> screen = Templates::Make("Way", UiRoot::Get().Object());
    const SceneObject& go = *screen->FindDeep("buttonGo");
    int count = 0;
    const Connection counts = go.Get<Button>()->clicked.Connect([&] { ++count; });
    const auto press = [&] {
        UiPlayer::Drag(go, Vec2(0.0f), 1);
        UiPlayer::Release();
    };
    UiPlayer::RunFrames(2);
    press();
    EXPECT_EQ(count, 1);
    {
        const PanelBlocker::Hold hold;
        // Follows straight on the press that went through, so it is taken for a repeat of it and
        // not remembered. The press after a pause of 1 s is.
        press();
        EXPECT_FALSE(PanelBlocker::HasMissedPress());
        UiPlayer::RunSeconds(1.0f);
        press();
        EXPECT_TRUE(PanelBlocker::HasMissedPress());
        EXPECT_FALSE(PanelBlocker::RepeatMissedPress()) << "not yet";
        press();
    }
    EXPECT_EQ(count, 1);
    EXPECT_TRUE(PanelBlocker::RepeatMissedPress());
    EXPECT_EQ(count, 2);
    EXPECT_FALSE(PanelBlocker::RepeatMissedPress()) << "once";
    screen->DestroyNow();
}
