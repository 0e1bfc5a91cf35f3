// Tests the game as it starts when a link opens it. Needs its own process, since only the first start receives the
// link.
#include "game/StartedGame.h"
#include "screens/DeepLinks.h"
#include "screens/home/PanelMenuIntro.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "services/platform/OpenedLinks.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/popups/PopupManager.h"

using OpenedByLink = GameTest;

/// Opens the game by a link, and checks that the link's screen comes without a press on the title.
static void Open(const std::string& link, UIManager::MenuState place)
{
    PluginsManager::launchLink = link;
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunUntilMenu(place));
    EXPECT_EQ(Scenes::FindComponent<PanelMenuIntro>() != nullptr, place == UIManager::MenuState::INTRO_TOUCH);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(UIManager::GetInstance()->_pnlConnect->Object().IsActive())
        << "the player is kept waiting by the sign that the game is connecting";
}

TEST_F(OpenedByLink, ShowsTheTabOfTheVaultThatItNames)
{
    Open("zplkravix://LOOT_ITEMS", UIManager::MenuState::LOOT);
    EXPECT_TRUE(UiPlayer::IsShown(*Scenes::FindComponent<PanelMenuLoot>(), "panelItems"));
}

TEST_F(OpenedByLink, LeadsPastTheTitleOfAGameThatHasJustStarted)
{
    Open({}, UIManager::MenuState::INTRO_TOUCH);
    ASSERT_TRUE(OpenedLinks::PassToRunningGame({}, "zplkravix://LOOT_ITEMS"));
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::LOOT));
}

TEST_F(OpenedByLink, ShowsTheProductThatItNames)
{
    Open("zplkravix://STORE//com.quovanegames.kravix.heal_revive_kit.heal_kit", UIManager::MenuState::STORE);
    auto product = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(product);
    UiPlayer::Picture("opened_by_link");
    const std::string title = UiPlayer::TextOf(*product, "labelTitle");
    EXPECT_NE(title, "");
    product->ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);
    DeepLinks::OpenLink("zplkravix://store?product_ID=com.quovanegames.kravix.heal_revive%5Fkit.heal_kit#top");
    UiPlayer::RunSeconds(0.5f);
    product = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(product);
    EXPECT_EQ(UiPlayer::TextOf(*product, "labelTitle"), title);
}
