// Events that the game's makers tell of: each comes so often and no more, and leads to where it says.
#include "game/StartedGame.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "screens/events/PanelPopupNewsEvent.h"
#include "screens/home/PromotionEvent.h"
#include "ui/framework/popups/PopupManager.h"

using Promotions = GameTest;

TEST_F(Promotions, LeadToTheEventAndRest)
{
    StartGame();
    EXPECT_FALSE(PromotionEvent::ShowAvailablePriorityPromotion()) << "he may not enter events yet";
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    ASSERT_TRUE(PromotionEvent::ShowAvailablePriorityPromotion());
    UiPlayer::RunSeconds(0.5f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>();
    ASSERT_TRUE(popup);
    const std::string first = UiPlayer::TextOf(*popup, "labelEvent");
    UiPlayer::Picture("promotion_campaign");
    popup->OnButton_Close();
    ASSERT_TRUE(PromotionEvent::ShowAvailablePriorityPromotion());
    UiPlayer::RunSeconds(0.5f);
    popup = PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>();
    EXPECT_NE(UiPlayer::TextOf(*popup, "labelEvent"), first) << "that one rests";
    UiPlayer::Picture("promotion_event");
    UiPlayer::Click(*popup, "enterButton");
    UiPlayer::RunSeconds(2.0f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::EVENTS);
    UiPlayer::Picture("promotion_entered");
}

TEST_F(Promotions, TellWhatAQuestGives)
{
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
    QuestSystemManager::Current().Update();
    const QuestSystemManager::EventQuest* season = QuestSystemManager::Current().GetValidSeasonQuest();
    ASSERT_TRUE(season);
    PanelPopupNewsEvent::Promote(season->event, "k_POP_NEWS_EV_INFO_1");
    UiPlayer::RunSeconds(0.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("promotion_quest");
    EXPECT_TRUE(UiPlayer::TextOf(*popup, "labelInfo").starts_with("What you do anyway"));
    EXPECT_TRUE(UiPlayer::IsShown(*popup, "DifficultyRewardTxt")) << "there is nothing to be won";
}
