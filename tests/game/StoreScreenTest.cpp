// The store, as a player walks through it.
#include "engine/ui/widgets/ScrollView.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/PanelMenuStoreItem.h"
#include "screens/store/PanelPopupStoreChainedOffers.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelPopupYesNo.h"
#include "ui/framework/PopupManager.h"

class StoreScreen : public GameTest
{
protected:
    void Enter()
    {
        StartGame();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORE);
        UiPlayer::RunSeconds(1.0f);
    }
    static void ChooseTab(int tab)
    {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        UiPlayer::RunSeconds(0.3f);
    }
    static std::vector<PanelMenuStoreItem*> Products()
    {
        return Scenes::FindComponent<PanelMenuStore>()->objGroups->GetAllInChildren<PanelMenuStoreItem>();
    }
    static void Earn(eCurrency currency, int amount)
    {
        PlayerData::Current().m_wallet.AttemptCredit(currency, amount, "");
    }
    template <class T> static Ref<T> Popup() { return PopupManager::GetInstance()->GetPopup<T>(); }
    /// To the question whether he wants to spend gold.
    static void SayYes()
    {
        UiPlayer::RunSeconds(0.5f);
        if (const auto question = Popup<PanelPopupYesNo>()) UiPlayer::Click(*question, "buttonRight");
        UiPlayer::RunSeconds(1.0f);
    }
};

TEST_F(StoreScreen, SellsWrestlers)
{
    Enter();
    Earn(eCurrency::Gold, 200);
    UiPlayer::Picture("store_best");
    for (int tab : {1, 2, 3, 4, 5}) {
        ChooseTab(tab);
        UiPlayer::Picture("store_" + std::to_string(tab));
        Scenes::FindComponent<PanelMenuStore>()->scrollGroups->SetProgress({1.0f, 0.0f});
        UiPlayer::RunSeconds(0.1f);
        UiPlayer::Picture("store_" + std::to_string(tab) + "b");
    }
    ChooseTab(1);
    const size_t known = PlayerData::Current().m_ownedCharacters.size();
    Products().front()->OnButton_Info();
    UiPlayer::RunSeconds(0.5f);
    const auto popup = Popup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("store_wrestler");
    UiPlayer::Click(*popup, "buttonCost");
    SayYes();
    EXPECT_TRUE(Popup<PanelPopupItemReward>());
    UiPlayer::Picture("store_bought");
    EXPECT_EQ(PlayerData::Current().m_ownedCharacters.size(), known + 1);
}
