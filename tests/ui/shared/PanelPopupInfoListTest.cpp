#include "ui/shared/PanelPopupInfoList.h"

#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "screens/UiFramework.h"
#include "support/KeyPlayer.h"
#include "ui/framework/popups/Popups.h"

#include <gtest/gtest.h>

TEST(InfoPages, AreTurnedAndCanBeClosedAtOnce)
{
    UiFramework::Start();
    Texts::Add("English", {{"k_TEST_PAGE", "{0} beats {1}"}, {"k_TEST_LAST", "The end"}});
    using Pages = PanelPopupInfoList::Pages;
    const Pages pages{{"k_TEST_PAGE", "k_TEST_PAGE", "k_TEST_LAST"},
                      {"Managers", "Managers", "ManagersCorner"},
                      {{0, {"Paper", "stone"}}, {1, {"Paper"}}}};
    auto popup = Popups::Open<PanelPopupInfoList>("Rules", pages);
    ASSERT_TRUE(popup);
    const auto turn = [&](const char* button) {
        UiPlayer::RunSeconds(0.4f);
        UiPlayer::Click(*popup, button);
        return popup->labelInfo->Text();
    };
    EXPECT_EQ(popup->labelInfo->Text(), "Paper beats stone");
    EXPECT_TRUE(popup->buttonClose->IsSetActive());
    EXPECT_EQ(turn("buttonNext"), "{0} beats {1}") << "one value is missing";
    EXPECT_EQ(turn("buttonNext"), "The end");
    EXPECT_FALSE(popup->buttonNext->IsSetActive());
    EXPECT_EQ(turn("buttonPrev"), "{0} beats {1}");
    KeyPlayer keys;
    std::string read;
    for (const Key key : {Key::LeftArrow, Key::RightArrow, Key::Enter, Key::LeftArrow, Key::Enter}) {
        keys.Press(key);
        read += popup->labelInfo->Text() + "; ";
    }
    EXPECT_EQ(read, "Paper beats stone; {0} beats {1}; The end; {0} beats {1}; The end; ");
    Input::RemoveAll();
    popup->ClosePopup(true);
    UiPlayer::RunSeconds(0.4f);
    Popups::Open<PanelPopupInfoList>("Nothing", Pages{});
    UiPlayer::RunSeconds(0.4f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>());
}
