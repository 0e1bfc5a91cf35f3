/*
 * Shows the popup with one main button in several layouts, and checks its texts, its buttons, its
 * scrolling and the dimming of the stage behind it. Each test gets its popup from PopupManager by
 * the layout's name, fills it with ShowPopup or ShowWatchAdPopup, and then reads or clicks its
 * parts.
 */
#include "ui/framework/popups/PanelPopupOk.h"

#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "screens/UiFramework.h"
#include "support/UiPlayer.h"
#include "ui/framework/popups/PopupManager.h"

#include <gtest/gtest.h>

// Without a callback the delegate stays empty, and then the button closes the popup by itself.
// With one, closing is left to the listener.
static Ref<PanelPopupOk> Open(const char* name, PopupManagerButtonDelegate callback = {})
{
    UiFramework::Start();
    return PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>(name, "MESSAGE", std::move(callback));
}

TEST(PanelPopupOk, ClosesByItselfOnlyWhereNobodyListens)
{
    Ref<PanelPopupOk> popup = Open("PanelPopupOk");
    popup->ShowPopup("Offline", "There is no connection. Try again later.", false);
    UiPlayer::RunFrames();
    UiPlayer::Picture("PopupOk");
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelButton"), "OK");
    UiPlayer::Click(*popup, "buttonCenter");
    EXPECT_FALSE(popup);

    int presses = 0;
    popup = Open("PanelPopupOk", [&](auto&, auto, auto*) { ++presses; });
    popup->ShowPopup("A new season", "All points begin at zero.", "Got it", false);
    EXPECT_FALSE(UiPlayer::IsShown(*popup, "buttonClose"));
    UiPlayer::RunSeconds(0.8f); // the button works only after the popup has been shown for a moment
    UiPlayer::Click(*popup, "buttonCenter");
    EXPECT_TRUE(popup && presses == 1);
}

TEST(PanelPopupOk, ALongTextBeginsAtItsTop)
{
    Ref<PanelPopupOk> popup = Open("PanelPopupOkScroll");
    std::string terms = "The first line.";
    // The text has to be taller than the view, or there would be nothing to scroll.
    for (int i = 0; i < 80; ++i)
        terms += " Whoever wins three matches in a row gets a belt, and keeps it until he loses.";
    popup->ShowPopup("Terms", terms, true);
    UiPlayer::RunFrames(3);
    UiPlayer::Picture("PopupOkScroll");
    auto* text = UiPlayer::Find(*popup, "labelInfo").Get<Label>();
    EXPECT_GT(text->Height(), 1000);
    EXPECT_EQ(popup->scrollView->Progress().y, 0.0f);
    EXPECT_TRUE(popup->scrollView->CanScroll());
}

TEST(PanelPopupOk, AVideoIsOfferedOrAwaited)
{
    Ref<PanelPopupOk> popup = Open("PanelPopupWatchaAd");
    // The same popup is filled twice, so the second call must also undo the first: the timer and
    // the disabled button have to vanish again.
    for (bool isThere : {false, true}) {
        popup->ShowWatchAdPopup("Free gold", "Watch a video for 20 gold.", isThere, "04:59");
        UiPlayer::Picture(isThere ? "PopupVideo" : "PopupVideoLater");
        EXPECT_EQ(UiPlayer::IsShown(*popup, "buttonCenter"), isThere);
        EXPECT_EQ(UiPlayer::IsShown(*popup, "buttonCenterDisabled"), !isThere);
        EXPECT_EQ(UiPlayer::IsShown(*popup, "labelTimer"), !isThere);
    }
}

TEST(PanelPopupOk, TheStageIsDrawnLessFinelyOnceItLiesInTheDark)
{
    const auto isDimmedAfter = [](float seconds) {
        UiPlayer::RunSeconds(seconds);
        // Drops what earlier frames have left, so that the second call tells only of the frames
        // run in between.
        Screen::TakeDimmed();
        UiPlayer::RunFrames();
        return Screen::TakeDimmed();
    };
    Ref<PanelPopupOk> popup = Open("PanelPopupOk");
    popup->ShowPopup("Offline", "There is no connection. Try again later.", false);
    EXPECT_FALSE(isDimmedAfter(0.0f));
    EXPECT_TRUE(isDimmedAfter(0.5f));
    UiPlayer::Click(*popup, "buttonCenter");
    EXPECT_FALSE(isDimmedAfter(0.0f));
}
