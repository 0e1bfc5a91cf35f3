// The game as an address opens it. A process of its own: only the first start hears of it.
#include "game/StartedGame.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "services/remotedata/PluginsManager.h"
#include "ui/framework/PopupManager.h"

using OpenedByLink = GameTest;

TEST_F(OpenedByLink, ShowsTheProductThatItNames)
{
    PluginsManager::launchLink = "zplkravix://STORE//com.quovanegames.kravix.heal_revive_kit.heal_kit";
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::STORE));
    UiPlayer::RunSeconds(0.5f);
    auto product = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(product);
    UiPlayer::Picture("opened_by_link");
    EXPECT_NE(UiPlayer::TextOf(*product, "labelTitle"), "");
}
