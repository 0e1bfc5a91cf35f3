// The player's loot cases, opened from the menu.
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/frame/PanelPopupItemReward.h"
#include "ui/framework/PopupManager.h"
#include "ui/loot/PanelMenuLoot.h"

using Vault = GameTest;

TEST_F(Vault, OpensAllCasesAtOnce)
{
    StartGame();
    LootCases& cases = PlayerData::Current()->m_inventory->m_ItemsInventory.m_LootCases;
    cases.AddGacha(GachaType::MAIN_EVENT, 3);
    cases.AddGachaShards(GachaType::STORY_SHARDS, 150);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOOT);
    UiPlayer::RunSeconds(1.0f);
    auto* vault = Scenes::FindComponent<PanelMenuLoot>();
    ASSERT_TRUE(vault);
    UiPlayer::Picture("vault");
    UiPlayer::Click(*vault, "buttonOpenAll");
    UiPlayer::RunSeconds(2.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>());
    UiPlayer::Picture("vault_opened");
    EXPECT_EQ(cases.GetTotalOwnedGachaCount(), 0);
    EXPECT_EQ(cases.GetGachaShards(GachaType::STORY_SHARDS), 50);
}
