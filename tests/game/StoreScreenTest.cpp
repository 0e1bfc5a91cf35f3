// The store, as a player walks through it.
#include "engine/ui/widgets/Grid.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/PanelMenuStoreItem.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelPopupYesNo.h"
#include "ui/framework/PopupManager.h"

using StoreScreen = GameTest;

TEST_F(StoreScreen, SellsWrestlers)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    player.m_wallet.AttemptCredit(eCurrency::Gold, 200, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORE);
    UiPlayer::RunSeconds(1.0f);
    const auto products = [] {
        return Scenes::FindComponent<PanelMenuStore>()->gridItems->Object().GetAllInChildren<PanelMenuStoreItem>();
    };
    UiPlayer::Picture("store_best");
    for (int tab : {1, 2, 3, 4, 5}) {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        UiPlayer::RunSeconds(0.3f);
        UiPlayer::Picture("store_" + std::to_string(tab));
    }
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(1);
    UiPlayer::RunSeconds(0.3f);
    const size_t known = player.m_ownedCharacters.size();
    products().front()->OnButton_Select();
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("store_wrestler");
    UiPlayer::Click(*popup, "buttonCost");
    UiPlayer::RunSeconds(0.5f);
    if (const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()) // of gold
        UiPlayer::Click(*question, "buttonRight");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>());
    UiPlayer::Picture("store_bought");
    EXPECT_EQ(player.m_ownedCharacters.size(), known + 1);
}
