// What the squad offers for a wrestler: what he can wear, and a way to him for whoever lacks him.
#include "engine/base/EnumTable.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "game/StartedGame.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "player/COwnedCharacter.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "support/UiPlayer.h"
#include "ui/framework/PopupManager.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/PanelMenuHomeCharacterObject.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::AnyOf;
using testing::HasSubstr;
using testing::Not;
using Squads = GameTest;

TEST_F(Squads, PutOutfitsOnAndOff)
{
    StartGame();
    RewardAnalyser::ProcessItem(
        ItemInfo::Of(eItemCategory::CHAR_OUTFIT, static_cast<int>(eCharOutFitIDs::TitanCrimson), 0, 1), 1, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    auto* squad = Scenes::FindComponent<PanelMenuSquadInfo>();
    ASSERT_TRUE(squad);
    const PlayerData& player = PlayerData::Current();
    const CharacterDetails& titan = *player.GetTopCharacters(1).front()->m_character;
    for (const char* look : {"TitanCrimson", "Titan", "TitanCrimson"}) {
        UiPlayer::Click(*squad, "buttonOutfit");
        UiPlayer::RunSeconds(0.3f);
        EXPECT_EQ(titan.GetCharacterPrefab(true), look);
    }
    UiPlayer::Picture("outfit");
}

TEST_F(Squads, MarkWhoIsNewAndWhoCanBecomeStronger)
{
    StartGame();
    const auto give = [](eItemCategory item, int type, int subType) {
        RewardAnalyser::ProcessItem(ItemInfo::Of(item, type, subType, 1), 1, "");
    };
    give(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Falcon), static_cast<int>(eRarity::STAR_1));
    const auto marks = [] {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
        UiPlayer::RunSeconds(1.0f);
        auto* squad = Scenes::FindComponent<PanelMenuSquadInfo>();
        std::string marked = UiPlayer::TextOf(*squad->widgetCharacter, "labelName") + " stands there ";
        for (auto* card : squad->gridSquad->Object().GetAllInChildren<PanelMenuSquadListObject>()) {
            if (card->widgetNewBadge->IsActive()) marked += EnumText(card->CharID()) + " is new ";
            if (card->widgetUpgrade->IsActive()) marked += EnumText(card->CharID()) + " can train ";
        }
        UiPlayer::Picture("marks");
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        UiPlayer::RunSeconds(0.5f);
        return marked;
    };
    EXPECT_THAT(marks(), AllOf(HasSubstr("Falcon stands there"), HasSubstr("Falcon is new")));
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 10'000, "");
    give(eItemCategory::CHAR_LEVELUP_MATERIAL, 1, static_cast<int>(eCharacterColors::POWERHOUSE));
    EXPECT_THAT(marks(),
                AllOf(HasSubstr("Titan stands there"), HasSubstr("Titan can train"), Not(HasSubstr("is new"))));
}

TEST_F(Squads, LeadToTheStoreForWhoeverIsLacking)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    auto* squad = Scenes::FindComponent<PanelMenuSquadInfo>();
    ASSERT_TRUE(squad);
    EXPECT_FALSE(squad->buttonOffer->IsActive()) << "he has the first one";
    squad->gridSquad->Object().GetAllInChildren<PanelMenuSquadObject>().back()->OnSelect();
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("recruit");
    UiPlayer::Click(*squad, "buttonOffer");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>());
}

TEST_F(Squads, LeadToTheStoreForWhatTrainingTakes)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 500, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    auto* squad = Scenes::FindComponent<PanelMenuSquadInfo>();
    ASSERT_TRUE(squad);
    UiPlayer::Picture("gear");
    EXPECT_EQ(squad->labelTrain->Text(), "Get gear");
    UiPlayer::Click(*squad, "buttonTrain");
    UiPlayer::RunSeconds(0.5f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(popup);
    UiPlayer::Click(*popup, "buttonCost");
    UiPlayer::RunSeconds(1.0f);
    PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>()->OnButton_Close();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(squad->labelTrain->Text(), "Train");
}

TEST_F(Squads, TellWhatEverybodyCanDo)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    auto* squad = Scenes::FindComponent<PanelMenuSquadInfo>();
    ASSERT_TRUE(squad);
    for (auto* card : squad->gridSquad->Object().GetAllInChildren<PanelMenuSquadObject>()) {
        card->OnSelect();
        UiPlayer::Click(*squad, "buttonAbilities");
        UiPlayer::RunSeconds(0.5f);
        auto popup = PopupManager::GetInstance()->GetPopup<PanelPopUpAbility>();
        ASSERT_TRUE(popup);
        std::string name = UiPlayer::TextOf(*popup, "labelTitle");
        UiPlayer::Picture("abilities_" + name);
        EXPECT_GE(popup->tableContent->Object().ChildCount(), 3) << name;
        for (const Label* label : popup->Object().GetAllInChildren<Label>())
            EXPECT_THAT(label->Text(), Not(AnyOf("", HasSubstr("k_"), HasSubstr("{")))) << name;
        UiPlayer::Click(*popup, "buttonClose");
        UiPlayer::RunSeconds(0.5f);
    }
}
