// The squad's screens as a player uses them: looks at all characters, and trains them.
#include "backend/LeagueSource.h"
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/EnumTable.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/cards/CardCollection.h"
#include "fight/cards/Deck.h"
#include "fight/cards/NewDeck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/hud/manager/ePowerStatsAction.h"
#include "game/GameManager.h"
#include "game/SavedPlayer.h"
#include "game/StartedGame.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eTierType.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/events/RoadToGloryLeagues.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "roster/talents/TalentCollection.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/frame/PanelPopupCurrency.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "screens/squad/PanelMenuSquadInfoSelect.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/PanelPopupAbilityObject.h"
#include "screens/squad/details/PanelMenuSquadInfoDetailCheat.h"
#include "screens/squad/details/PanelMenuSquadInfoDetails.h"
#include "screens/squad/details/PanelMenuSquadInfoItemObject.h"
#include "screens/squad/details/PanelMenuSquadInfoOutfitObject.h"
#include "screens/squad/details/PanelPopUpStats.h"
#include "screens/squad/details/PanelPopupItemUse.h"
#include "screens/squad/details/PanelPopupMoves.h"
#include "screens/squad/details/PanelPopupOutfitUse.h"
#include "screens/squad/details/SquadShows.h"
#include "screens/squad/details/SquadSummary.h"
#include "screens/squad/managers/PanelMenuMgrInfoDetails.h"
#include "screens/squad/managers/PanelPopUpManagerActionInfo.h"
#include "screens/squad/managers/PanelSquadManagers.h"
#include "screens/squad/talents/PanelPopTalentStats.h"
#include "screens/squad/talents/PanelPopupTalentProgression.h"
#include "screens/squad/talents/PanelTalentNodeObject.h"
#include "screens/squad/talents/PanelTalentTree.h"
#include "screens/squad/upgrades/PanelSquadTraining.h"
#include "screens/squad/upgrades/TrainingLadder.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "shop/StoreDataManager.h"
#include "support/DataFiles.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "support/UiPlayer.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuHomeCharacterObject.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"
#include "ui/shared/filter/CharacterFilter.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"
#include "ui/shared/filter/PanelMenuFilterTypeObject.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::AnyOf;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

class Squads : public GameTest
{
protected:
    static PanelMenuSquadInfoSelect& OpenList()
    {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
        UiPlayer::RunSeconds(1.0f);
        return *Scenes::FindComponent<PanelMenuSquadInfoSelect>();
    }
    static PanelMenuSquadInfoDetails& OpenDetails()
    {
        UiPlayer::Click(OpenList(), "buttonDetails");
        UiPlayer::RunSeconds(0.5f);
        return *Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    }
    static void Give(eItemCategory item, int type, int subType, int count = 1)
    {
        RewardAnalyser::ProcessItem(ItemInfo::Of(item, type, subType, 1), count, "");
    }
    static void GiveWeights(int count)
    {
        Give(eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1),
             static_cast<int>(eCharacterColors::TRANSPERENT), count);
    }
    static CharacterDetails& Titan() { return *PlayerData::Current().GetTopCharacters(1).front()->m_character; }
    static PlayerWallet& GiveAllButOneCashForTraining()
    {
        GiveWeights(1);
        PlayerWallet& wallet = PlayerData::Current().m_wallet;
        const int price = Training::PriceOf(Training(Titan()).SuggestedUnits());
        wallet.AttemptCredit(eCurrency::Cash, price - 1 - static_cast<int>(wallet.Cash()), "");
        return wallet;
    }
    static std::vector<PanelMenuSquadListObject*> Cards(const PanelMenuSquadInfoSelect& list)
    {
        return list.gridSquad->Object().GetAllInChildren<PanelMenuSquadListObject>();
    }
};

TEST_F(Squads, PutOutfitsOnAndOff)
{
    StartGame();
    Give(eItemCategory::CHAR_OUTFIT, static_cast<int>(eCharOutFitIDs::TitanCrimson), 0);
    PanelMenuSquadInfoDetails& details = OpenDetails();
    details.tabs->At(static_cast<int>(eSquadDetailsState::OUTFITS)).OnButton_Select();
    UiPlayer::RunSeconds(0.2f);
    for (size_t look : {1, 0, 1}) {
        const auto looks = details.Object().GetAllInChildren<PanelMenuSquadInfoOutfitObject>();
        ASSERT_GE(looks.size(), 2u);
        UiPlayer::Picture("outfits");
        UiPlayer::Click(looks[look]->Object());
        UiPlayer::RunSeconds(0.5f);
        auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupOutfitUse>();
        ASSERT_TRUE(popup);
        UiPlayer::Click(*popup, "buttonUse");
        UiPlayer::RunSeconds(0.5f);
        EXPECT_EQ(Titan().GetCharacterPrefab(true), look == 1 ? "TitanCrimson" : "Titan");
    }
}

TEST_F(Squads, BuyAnOutfitWhereTheyTryItOn)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 100, "");
    PanelMenuSquadInfoDetails& details = OpenDetails();
    details.tabs->At(static_cast<int>(eSquadDetailsState::OUTFITS)).OnButton_Select();
    UiPlayer::RunSeconds(0.2f);
    const auto choose = [&](size_t look) {
        UiPlayer::Click(details.Object().GetAllInChildren<PanelMenuSquadInfoOutfitObject>()[look]->Object());
        UiPlayer::RunSeconds(0.5f);
        return PopupManager::GetInstance()->GetPopup<PanelPopupOutfitUse>();
    };
    const auto usual = choose(0);
    EXPECT_FALSE(usual->buttonPreview->IsActive()) << "the wrestler on the stage wears it";
    UiPlayer::Click(*usual, "buttonClose");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*choose(1), "buttonBuy");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>(), "buttonCost");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupBuy>(), "buttonRight");
    UiPlayer::RunSeconds(2.0f);
    while (PopupManager::GetInstance()->GetPopupActive()) PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(choose(1)->buttonUse->IsActive());
}

TEST_F(Squads, MarkWhoIsNewAndWhoCanBecomeStronger)
{
    StartGame();
    Give(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Falcon), static_cast<int>(eRarity::STAR_1));
    ASSERT_NO_FATAL_FAILURE(RestartGame()); // new wrestlers are only marked after a restart of the game
    const auto marks = [] {
        const PanelMenuSquadInfoSelect& list = OpenList();
        std::string marked = UiPlayer::TextOf(*list.widgetCharacter, "labelName") + " stands there ";
        for (auto* card : Cards(list)) {
            if (card->widgetNewBadge->IsActive()) marked += EnumText(card->CharID()) + " is new ";
            if (card->widgetUpgrade->IsActive()) marked += EnumText(card->CharID()) + " can train ";
        }
        UiPlayer::Picture("marks");
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        UiPlayer::RunSeconds(0.5f);
        return marked;
    };
    EXPECT_THAT(marks(), AllOf(HasSubstr("Falcon stands there"), HasSubstr("Falcon is new")));
    ASSERT_NO_FATAL_FAILURE(RestartGame());
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 10'000, "");
    GiveWeights(1);
    EXPECT_THAT(marks(), AllOf(HasSubstr("Titan can train"), Not(HasSubstr("is new"))));
}

static void ShowOnly(const PanelMenuSquadInfoSelect& list, eRarity stars)
{
    auto& filter = *list.Object().GetInChildren<PanelMenuFilterObject>(true);
    filter.FilterToggle(false);
    for (auto* button : filter.Object().GetAllInChildren<PanelMenuFilterTypeObject>())
        if (button->type == eFilterType::TIER && button->typeIndex == static_cast<int>(stars))
            button->OnButton_Select();
    filter.FilterToggle(false);
    UiPlayer::RunSeconds(0.5f);
}

TEST_F(Squads, LeadToTheStoreForAMissingWrestler)
{
    StartGame();
    PanelMenuSquadInfoSelect& list = OpenList();
    EXPECT_FALSE(list.buttonOffer->IsActive()) << "the player has the first wrestler already, and needs no offer";
    Cards(list).back()->OnSelect();
    ShowOnly(list, eRarity::STAR_2); // the list is empty, and the character still stands on the stage
    UiPlayer::Picture("recruit");
    UiPlayer::Click(list, "buttonOffer");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>());
    PopupManager::GetInstance()->AttemptClosePopup();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(list, "buttonDetails");
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::PressEnter();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupStoreItemInfo>()) << "Enter on the details";
}

TEST_F(Squads, NarrowTheListWithAFilter)
{
    StartGame();
    PanelMenuSquadInfoSelect& list = OpenList();
    const size_t all = Cards(list).size();
    auto& filter = *list.Object().GetInChildren<PanelMenuFilterObject>(true);
    UiPlayer::Click(filter, "widgetFilter");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("filter_open");
    const Button& reset = *filter.buttonFilterReset->Object().Get<Button>();
    EXPECT_FALSE(reset.IsEnabled()) << "there is nothing to reset yet";
    EXPECT_EQ(reset.plate->SpriteName(), "ButtonDisabled") << "though it was disabled while it was hidden";
    for (auto* button : filter.Object().GetAllInChildren<PanelMenuFilterTypeObject>())
        if (button->type == eFilterType::CLASS && button->typeIndex == static_cast<int>(eCharacterColors::HIGHFLYER))
            UiPlayer::Click(button->Object());
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("filter_highflyers");
    EXPECT_LT(Cards(list).size(), all);
    for (auto* card : Cards(list)) EXPECT_EQ(card->ShownCharacter()->m_characterColors, eCharacterColors::HIGHFLYER);
    EXPECT_TRUE(reset.IsEnabled());
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_FALSE(filter.FilterActive());
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::SQUAD);
    UiPlayer::Picture("filter_closed");

    ShowOnly(list, eRarity::STAR_7);
    UiPlayer::Picture("filter_nobody");
    const SceneObject& told = filter.labelFilterEmpty->Object();
    ASSERT_TRUE(told.IsActive());
    EXPECT_NEAR(told.Position().x, list.widgetList->Object().Position().x, 1.0f) << "it doesn't lie on the stage";
}

TEST_F(Squads, FindNamesAsPeopleWriteThem)
{
    StartGame();
    const auto isFound = [](const char* wrestler, const char* typed) {
        const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
        return CharacterFilter::IsWanted(*roster.GetCharacterDetailsNameString(wrestler), {{eFilterType::SEARCH, {}}},
                                         typed);
    };
    EXPECT_TRUE(isFound("Granite", "ladyg"));
    ASSERT_TRUE(Texts::SetLanguage("Arabic"));
    EXPECT_TRUE(isFound("Baker", "الخباز"))
        << "the name typed without signs should find Baker, whose Arabic name has a sign on a letter";
    EXPECT_TRUE(isFound("Thistle", "الانسة"));
    EXPECT_FALSE(isFound("Baker", "شوك"));
    Texts::SetLanguage("English");
}

/// Checks that no cell of the list lies beyond the screen's right edge, since these lists scroll only up and down.
static void ExpectOnScreen(const Grid& grid)
{
    ASSERT_FALSE(grid.Children().empty());
    const float edge = UIManager::GetRelativeSize().x / 2.0f;
    for (const SceneObject* child : grid.Children())
        EXPECT_LT(child->Position().x + grid.cellWidth * grid.Object().LocalScale().x / 2.0f, edge) << child->Path();
}

TEST_F(Squads, StandOnTheirCardsInAnyWindow)
{
    StartGame();
    const PanelMenuSquadInfoSelect& list = OpenList();
    const auto before = Cards(list).size();
    const auto first = Cards(list).front()->ShownCharacter();
    for (const auto [width, height] : {std::pair(844, 390), {960, 720}, {1280, 720}}) {
        Screen::SetSize(width, height);
        UiPlayer::RunSeconds(0.3f);
        EXPECT_EQ(Cards(list).front()->ShownCharacter(), first) << width;
    }
    EXPECT_EQ(Cards(list).size(), before);
    list.tabs->At(static_cast<int>(eSquadMenuState::MANAGER)).OnButton_Select();
    Screen::SetSize(960, 720);
    UiPlayer::RunSeconds(0.3f);
    EXPECT_FALSE(UiPlayer::IsShown(list, "widgetStage")) << "managers have words of their own";
    ExpectOnScreen(*list.objManager->gridManager);
}

TEST_F(Squads, ShowTheirGearInANarrowerWindow)
{
    StartGame();
    constexpr int severalLines = 12;
    GiveWeights(severalLines);
    const PanelSquadTraining& training = *OpenDetails().panelRightUpgrade;
    Screen::SetSize(960, 720);
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("gear_in_a_narrower_window");
    ExpectOnScreen(*training.gridLevelUp);
}

TEST_F(Squads, TrainWithOnePress)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 2'000, "");
    PanelSquadTraining& training = *OpenDetails().panelRightUpgrade;
    UiPlayer::Picture("gear");
    EXPECT_EQ(training.labelUpgradeTitle->Text(), "Get gear x5");
    training.OnButton_Info();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("training_explained");
    PopupManager::GetInstance()->GetPopup<PanelPopupOk>()->OnButton_Close();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(training, "buttonUpgrade");
    UiPlayer::RunSeconds(0.5f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(popup);
    UiPlayer::Click(*popup, "buttonCost");
    UiPlayer::RunSeconds(1.0f);
    PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>()->OnButton_Close();
    UiPlayer::RunSeconds(1.5f);
    GiveWeights(4);
    UiPlayer::RunSeconds(0.2f);
    UiPlayer::Picture("train");
    EXPECT_EQ(training.labelUpgradeTitle->Text(), "Train");
    const int xp = Training::XpOf(Training(Titan()).SuggestedUnits());
    EXPECT_GT(xp, 0);
    UiPlayer::Click(training, "buttonUpgrade");
    UiPlayer::RunFrames();
    EXPECT_GT(Titan().m_currentLevel, 0) << "whatever follows is only there to be looked at";
    for (const char* moment : {"flight", "tally1", "tally2", "tally3"}) {
        UiPlayer::RunSeconds(0.8f);
        UiPlayer::Picture(moment);
    }
    const PanelMenuSquadInfo& squad = *Scenes::FindComponent<PanelMenuSquadInfo>();
    EXPECT_EQ(squad.State(), eSquadInfoState::LEVELUP);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(squad.State(), eSquadInfoState::DETAILS);
    UiPlayer::Picture("trained");
}

/// A training completes a task, whose reward opens a notice. The celebration of the training must wait until this is
/// closed.
TEST_F(Squads, CelebrateOnceNothingLiesOverThem)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 2'000, "");
    GiveWeights(4);
    UiPlayer::Click(*OpenDetails().panelRightUpgrade, "buttonUpgrade");
    const auto prize = Popups::Open<PanelPopupOk>("In the gym", "Done", false);
    UiPlayer::RunSeconds(6.0f);
    prize->OnButton_Close();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_EQ(Scenes::FindComponent<PanelMenuSquadInfo>()->State(), eSquadInfoState::LEVELUP);
}

/// A link leads the player to the store during the celebration, whose sounds must end.
TEST_F(Squads, FallSilentWhenACelebrationIsLeft)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 2'000, "");
    GiveWeights(4);
    UiPlayer::Click(*OpenDetails().panelRightUpgrade, "buttonUpgrade");
    const auto isHeard = [] { return AudioManager::Instance().IsPlaying(eAudioSource::UI_STATE); };
    UiPlayer::RunSeconds(2.5f); // waits until the price has been counted down in the bar at the top
    ASSERT_TRUE(UiPlayer::RunUntil(isHeard, 2.0f));
    ASSERT_EQ(Scenes::FindComponent<PanelMenuSquadInfo>()->State(), eSquadInfoState::LEVELUP);
    GameManager::OnDeepLink("zplkravix://STORE");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(isHeard());
}

TEST_F(Squads, KeepTheWeightsThatTheirPlayerChose)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 2'000, "");
    GiveWeights(4);
    PanelMenuSquadInfoDetails& details = OpenDetails();
    const Label& health = *details.summary->labelHealth;
    const std::string suggested = health.Text();
    EXPECT_THAT(suggested, StartsWith("560 > [6BE38A]")) << "the wrestler's own value comes first";
    const auto tiles = details.panelRightUpgrade->gridLevelUp->Object().GetAllInChildren<PanelMenuItemObject>();
    tiles.at(0)->OnSelect();
    tiles.at(1)->OnSelect();
    const std::string chosen = health.Text();
    EXPECT_NE(chosen, suggested);
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1, "");
    UiPlayer::RunSeconds(0.2f);
    EXPECT_EQ(health.Text(), chosen) << "the save has changed, but the weights that the player chose should stay";

    details.tabs->At(static_cast<int>(eSquadDetailsState::ITEMS)).OnButton_Select();
    EXPECT_THAT(health.Text(), Not(HasSubstr("[6BE38A]"))) << "nobody trains there";
    details.tabs->At(static_cast<int>(eSquadDetailsState::UPGRADE)).OnButton_Select();
    EXPECT_EQ(health.Text(), chosen);
}

TEST_F(Squads, LeadAWrestlerWithSevenStarsToTheRoad)
{
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    PlayerData::Current().AddedCharactersToOwnedList(eCharacterNames::Polar, eRarity::STAR_7, 1, "");
    const int64_t now = GameManager::TimeInSeconds();
    RoadToGloryLeagues::Current().AddLeagues(LeagueSource::Current(), now);
    EventManager::Current().Update(now);
    PanelMenuSquadInfo::ShowSquad({eCharacterNames::Titan, eRarity::STAR_1});
    UiPlayer::RunSeconds(1.0f);
    auto& details = *Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    EXPECT_FALSE(details.RTGButton->IsActive());
    const SquadInfo polar{eCharacterNames::Polar, eRarity::STAR_7};
    QV_League& league = *EventManager::Current().GetEventWRTLeagueID(RoadToGloryLeagues::IdFor(polar.ID))->league;
    league.SetStatus(QV_LeagueStatus::Completed);
    details.InitCharacter(polar, true);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("seven_stars_over");
    EXPECT_EQ(details.RTGButton->Get<Button>()->GetLook(), Button::Look::Disabled) << "it leads nowhere any more";
    league.SetStatus(QV_LeagueStatus::Started);
    details.InitCharacter(polar, true);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("seven_stars");
    UiPlayer::Click(*details.RTGButton);
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("his_road");
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::EVENTS);
}

TEST_F(Squads, ReadThousandsOfExperienceAsAnyOthers)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    player.AddedCharactersToOwnedList(eCharacterNames::Polar, eRarity::STAR_5, 1, "");
    player.GetOwnedCharacter(eCharacterNames::Polar, eRarity::STAR_5)
        ->m_character->InitCharacterDetailsForRankAndLevel(4, 0);
    PanelMenuSquadInfo::ShowSquad({eCharacterNames::Polar, eRarity::STAR_5});
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(Scenes::FindComponent<PanelMenuSquadInfoDetails>()->summary->ladder->labelExperience->Text(),
              "6,000 XP to level 2");
}

TEST_F(Squads, ListTheWrestlerShownLast)
{
    StartGame();
    PlayerData::Current().AddedCharactersToOwnedList(eCharacterNames::Polar, eRarity::STAR_7, 1, "");
    const SquadInfo titan{eCharacterNames::Titan, eRarity::STAR_1};
    PanelMenuSquadInfo::ShowSquad(titan);
    UiPlayer::RunSeconds(1.0f);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuSquadInfoSelect>()->buttonDetails);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(Scenes::FindComponent<PanelMenuSquadInfoDetails>()->Who(), titan)
        << "the details should show the wrestler who was shown last, not one who has joined since";
}

TEST_F(Squads, ListANewWrestlerOnTheNextVisit)
{
    StartGame();
    const SquadInfo titan{eCharacterNames::Titan, eRarity::STAR_1}, polar{eCharacterNames::Polar, eRarity::STAR_7};
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    UiPlayer::RunSeconds(1.0f);
    PanelMenuSquadInfo::ShowSquad(titan);
    UiPlayer::RunSeconds(1.0f);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    ASSERT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::STORY);
    PlayerData::Current().AddedCharactersToOwnedList(polar.ID, polar.Rarity, 1, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuSquadInfoSelect>()->buttonDetails);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(Scenes::FindComponent<PanelMenuSquadInfoDetails>()->Who(), polar);
}

TEST_F(Squads, TrainAManager)
{
    StartGame();
    Give(eItemCategory::TEAM_MANAGER, static_cast<int>(eTeamManagerName::Baron), 0);
    Give(eItemCategory::MGR_CONTRACT_MATERIAL, static_cast<int>(eMgrContractMatTier::CONTRACT_L), -1, 5);
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 10'000, "");
    PanelMenuSquadInfoSelect& list = OpenList();
    list.tabs->At(static_cast<int>(eSquadMenuState::MANAGER)).OnButton_Select();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("managers_explained");
    PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>()->OnButton_Close();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("managers");
    UiPlayer::Click(*list.objManager, "buttonDetails");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("manager");
    auto* details = Scenes::FindComponent<PanelMenuMgrInfoDetails>();
    ASSERT_TRUE(details);
    UiPlayer::Click(*details->panelRightUpgrade, "buttonUpgrade");
    UiPlayer::RunSeconds(2.5f);
    UiPlayer::Picture("manager_tally");
    const auto baron = PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Baron);
    EXPECT_GT(baron->m_TeamManager->m_currentLevel, 0);
    UiPlayer::RunSeconds(4.0f);
    for (const char* button : {"buttonAbilities", "buttonAction", "buttonStats", "buttonPower"}) {
        UiPlayer::Click(*details, button);
        UiPlayer::RunSeconds(0.5f);
        EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive()) << button;
        UiPlayer::Picture(button);
        PopupManager::GetInstance()->AttemptClosePopup();
        UiPlayer::RunSeconds(0.3f);
    }
}

TEST_F(Squads, TellHowToFillAManagersMeterAtAPointer)
{
    StartGame();
    Give(eItemCategory::TEAM_MANAGER, static_cast<int>(eTeamManagerName::Baron), 0);
    const auto baron = PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Baron);
    Mouse& mouse = Input::Add<Mouse>();
    mouse.Press();
    UiPlayer::RunFrames(3);
    const Ref<PanelPopUpManagerActionInfo> popup = Popups::Open<PanelPopUpManagerActionInfo>(*baron->m_TeamManager);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("managers_meter");
    const auto rows = popup->gridActions->Object().GetAllInChildren<PanelManagerActionInfoObject>();
    const auto textOf = [&](ePowerStatsAction action) {
        return rows.at(static_cast<size_t>(action))->actionText->Text();
    };
    EXPECT_EQ(textOf(ePowerStatsAction::TAUNT_SUCCESS), "Taunt (drag up)");
    EXPECT_EQ(textOf(ePowerStatsAction::DODGE_SUCCESS), "Dodge (drag left)");
}

TEST_F(Squads, HaveTabsInALanguageChosenLater)
{
    StartGame();
    const PanelMenuSubNavigationObject& managers = OpenList().tabs->At(static_cast<int>(eSquadMenuState::MANAGER));
    const std::string before = managers.labelDeselected->Text();
    ASSERT_TRUE(Texts::SetLanguage("German"));
    const std::string after = managers.labelDeselected->Text();
    Texts::SetLanguage("English");
    EXPECT_EQ(before, "Managers");
    EXPECT_EQ(after, "Manager");
}

/// While a wrestler's details open, the list fades, but its tabs can still be pressed. That must not change which
/// wrestler is shown.
TEST_F(Squads, ComeBackToTheWrestlerShownLast)
{
    StartGame();
    PanelMenuSquadInfoSelect& list = OpenList();
    UiPlayer::Click(list, "buttonDetails");
    list.tabs->At(static_cast<int>(eSquadMenuState::MANAGER)).OnButton_Select();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(0.5f);
    const SquadInfo polar{eCharacterNames::Polar, eRarity::STAR_7};
    PlayerData::Current().AddedCharactersToOwnedList(polar.ID, polar.Rarity, 1, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    auto* details = Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    ASSERT_TRUE(details);
    EXPECT_FALSE(Scenes::FindComponent<PanelMenuMgrInfoDetails>());
    for (size_t i = PlayerData::Current().m_ownedCharacters.size(); i > 0 && details->Who() != polar; --i)
        details->onRightButton_Scroll();
    EXPECT_EQ(details->Who(), polar) << "who has joined meanwhile";

    // opens the manager's page as links in the news do, from any screen
    PanelMenuSquadInfo::ShowManager(eTeamManagerName::Baron);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(Scenes::FindComponent<PanelMenuMgrInfoDetails>());
    EXPECT_FALSE(Scenes::FindComponent<PanelMenuSquadInfoDetails>());
    // shows nobody: a link may name a manager whom a table loaded since doesn't have
    PanelMenuSquadInfo::ShowManager(eTeamManagerName::NONE);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(Scenes::FindComponent<PanelMenuMgrInfoDetails>());
    EXPECT_TRUE(Scenes::FindComponent<PanelMenuSquadInfoSelect>());
}

/// The other player of a linked match may leave while this one looks at a fighter's details. The way back must not lead
/// into their lobby.
TEST_F(Squads, LeadBackIntoNoLobbyThatHasEnded)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOCAL_MULTIPLAYER_CHARACTER_SELECT);
    UiPlayer::RunSeconds(0.5f);
    PanelMenuSquadInfo::ShowSquad(Titan().Info());
    UiPlayer::RunSeconds(0.5f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(0.5f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD); // shows the details of the last wrestler
    UiPlayer::RunSeconds(1.0f);
    UIManager::BackEvent(UIManager::MenuState::SQUAD)();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::HOME);
}

TEST_F(Squads, PromoteAManager)
{
    StartGame();
    Give(eItemCategory::TEAM_MANAGER, static_cast<int>(eTeamManagerName::Magpie), 0);
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "");
    TeamManager& magpie =
        *PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Magpie)->m_TeamManager;
    while (Training(magpie).Needed() > 0) {
        Give(eItemCategory::MGR_CONTRACT_MATERIAL, static_cast<int>(eMgrContractMatTier::CONTRACT_L), -1);
        Training(magpie).Train(Training(magpie).SuggestedUnits(), [](bool isPaid) { ASSERT_TRUE(isPaid); });
    }
    PanelMenuSquadInfo::ShowManager(eTeamManagerName::Magpie);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(Scenes::FindComponent<PanelMenuMgrInfoDetails>()->panelRightUpgrade->labelUpgradeTitle->Text(),
              "Get cards x5");
    // 16 kinds of promotion cards: each of the four team managers needs four of them
    for (int card = 0; card < 16; ++card) {
        const ItemInfo info = ItemInfo::Of(eItemCategory::MGR_RANKUP_CARDS, card, 0, 1);
        EXPECT_EQ(PanelMenuItemObject::GetSource(info), "Sold under Squad after a rank's last level");
        EXPECT_TRUE(StoreDataManager::Current().GetStoreDataItem(info)) << info.ToString();
    }
    const std::vector<ItemInfo> cards = Training(magpie).Materials();
    for (const ItemInfo& card : cards) Give(card.Item, card.Subtype1, card.Subtype2, card.Quantity);
    PanelMenuSquadInfo::ShowManager(eTeamManagerName::Magpie);
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("manager_cards");
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuMgrInfoDetails>()->panelRightUpgrade, "buttonUpgrade");
    UiPlayer::RunSeconds(3.0f);
    UiPlayer::Picture("manager_promoted");
    EXPECT_EQ(magpie.m_currentRank, 1);
}

TEST_F(Squads, LearnTalentsAndTakeThemBack)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 10'000, "");
    TalentTreeManager& talents = TalentTreeManager::Current();
    talents.AddTalentPoints(4);
    const float health = Titan().m_Health;
    PanelMenuSquadInfoSelect& list = OpenList();
    list.tabs->At(static_cast<int>(eSquadMenuState::TALENT_TREE)).OnButton_Select();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("talents_explained");
    PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>()->OnButton_Close();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("talents");
    PanelTalentTree& tree = *list.panelTalentTree;
    EXPECT_EQ(UiPlayer::TextOf(*tree.priceReset, "labelPrice"), "100") << "what it will cost for each point";
    PanelMenuSubNavigationObject& defence = tree.tabs->At(static_cast<int>(eTalentCategoryType::DEFENCE));
    const auto hasNew = [&] { return defence.Object().GetInChildren<Badge>(true)->objDot->IsActive(); };
    EXPECT_TRUE(hasNew());
    defence.OnButton_Select();
    UiPlayer::RunSeconds(0.2f);
    EXPECT_FALSE(hasNew()) << "the mark should go when the player looks at the new talents";
    UiPlayer::Click(tree.Object().GetAllInChildren<PanelTalentNodeObject>().front()->Object());
    UiPlayer::RunSeconds(0.5f);
    auto talent = PopupManager::GetInstance()->GetPopup<PanelPopupTalentProgression>();
    ASSERT_TRUE(talent);
    const auto levels = talent->gridLevels->Object().GetAllInChildren<PanelPopTalentStats>();
    UiPlayer::Click(levels.at(3)->Object());
    EXPECT_EQ(talent->labelAmount->Text(), "4");
    UiPlayer::Click(levels.at(0)->Object());
    EXPECT_EQ(talent->labelAmount->Text(), "1");
    UiPlayer::Click(*talent, "widgetAmountAdd");
    UiPlayer::Picture("talent");
    UiPlayer::Click(*talent, "buttonCost");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "objButtonPositive");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("talent_learned");
    EXPECT_EQ(talents.m_PlayerTalentData.AvailableTalentPoints, 2);
    EXPECT_GT(Titan().m_Health, health);
    UiPlayer::Click(*talent, "buttonClose");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("talents_defence");
    for (const auto& [node, reason] : {std::pair(size_t{1}, "Thick skin"), {size_t{3}, "tier 2"}}) {
        UiPlayer::Click(tree.Object().GetAllInChildren<PanelTalentNodeObject>().at(node)->Object());
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture("talent_closed_" + std::to_string(node));
        talent = PopupManager::GetInstance()->GetPopup<PanelPopupTalentProgression>();
        EXPECT_THAT(UiPlayer::TextOf(*talent, "labelClosed"), HasSubstr(reason));
        EXPECT_FALSE(talent->buttonCost->Object().IsActive());
        UiPlayer::Click(*talent, "buttonClose");
        UiPlayer::RunSeconds(0.5f);
    }
    UiPlayer::Click(tree, "resetbutton");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "objButtonNegative");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(talents.m_PlayerTalentData.AvailableTalentPoints, 4);
    EXPECT_EQ(Titan().m_Health, health);
}

TEST_F(Squads, ReachEachTalentOfAFullTier)
{
    DataFiles files;
    files.Deliver("TalentFiles/TalentTreeConfig.txt", R"({"m_ListTalents": [{"TalentTiers": [{"TalentNodes": [
        {"TalentType": 1}, {"TalentType": 3}, {"TalentType": 4}, {"TalentType": 5}, {"TalentType": 10}]}]}]})");
    StartGame();
    PanelMenuSquadInfoSelect& list = OpenList();
    list.tabs->At(static_cast<int>(eSquadMenuState::TALENT_TREE)).OnButton_Select();
    UiPlayer::RunSeconds(0.5f);
    PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>()->OnButton_Close();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("talents_many");
    const auto nodes = list.panelTalentTree->Object().GetAllInChildren<PanelTalentNodeObject>();
    ASSERT_EQ(nodes.size(), 5u);
    for (const PanelTalentNodeObject* node : nodes) {
        UiPlayer::Click(node->Object());
        UiPlayer::RunSeconds(0.5f);
        const auto talent = PopupManager::GetInstance()->GetPopup<PanelPopupTalentProgression>();
        ASSERT_TRUE(talent);
        EXPECT_EQ(talent->labelTitle->Text(), node->NodeNameLabel->Text());
        UiPlayer::Click(*talent, "buttonClose");
        UiPlayer::RunSeconds(0.5f);
    }
}

TEST_F(Squads, SayWhatTalentsAddToSomebody)
{
    StartGame();
    TalentTreeManager::Current().m_PlayerTalentData.UnlockedTalents = {
        {eTalentCategoryType::DEFENCE, {{0, eTalentType::INCREASE_BASE_BLOCK_RATE, 1}}}};
    CharacterDetails& titan =
        *PlayerData::Current().GetOwnedCharacter(eCharacterNames::Titan, eRarity::STAR_1)->m_character;
    titan.InitCharacterDetailsForRankAndLevel(0, 1);
    titan.CalculateCharStatsForCurrentRankLevel(true);
    const auto popup = Popups::Open<PanelPopUpStats>(titan, "Block");
    EXPECT_EQ(popup->StatsValue->Text(), "64.33%");
    EXPECT_EQ(popup->Description->Text(), "Wrestler: 64.14%\nTalents: [6BE38A]+0.19%[-]") << "the sum above";
}

/// Talents must be marked as long as the player has points for one; new levels bring points.
TEST_F(Squads, MarkTalentsWhileThereIsOneToTake)
{
    StartGame();
    TalentTreeManager& talents = TalentTreeManager::Current();
    const int highest = PlayerData::Current().m_XpLevels.GetXpLevelMax();
    for (int level = 2; level <= highest; ++level)
        for (const RewardItem& reward : ItemTables::Current().GetXpLevelUpRewards(level))
            if (reward.m_ItemCategory == eItemCategory::TOKEN) talents.AddTalentPoints(reward.m_quantity);
    const int all = talents.m_PlayerTalentData.AvailableTalentPoints;
    EXPECT_GE(all, highest - 1);
    const auto isMarked = [] {
        const PanelMenuSquadInfoSelect& list = OpenList();
        return list.tabs->At(static_cast<int>(eSquadMenuState::TALENT_TREE)).widgetBadge->Object().IsActive();
    };
    EXPECT_TRUE(isMarked());
    int dearest = 0;
    for (const TalentCategory& category : Warehouse::Current().m_TalentTreeCollection.Categories())
        for (const TalentTier& tier : category.TalentTiers) {
            dearest = std::max(dearest, tier.TalentNodes.front().TalentPointCost);
            while (talents.UpgradeTalent(tier.TalentNodes.front().TalentType, tier.TierIndex, 1)) {
            }
        }
    EXPECT_LT(talents.m_PlayerTalentData.AvailableTalentPoints, dearest) << "of " << all;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(isMarked());
}

TEST_F(Squads, TellWhatEverybodyCanDo)
{
    StartGame();
    PanelMenuSquadInfoSelect& list = OpenList();
    for (auto* card : Cards(list)) {
        if (!card->spriteSelected->IsEnabled()) card->OnSelect();
        UiPlayer::Click(list, "buttonAbilities");
        UiPlayer::RunSeconds(0.5f);
        auto popup = PopupManager::GetInstance()->GetPopup<PanelPopUpAbility>();
        ASSERT_TRUE(popup);
        std::string name = UiPlayer::TextOf(*popup, "labelTitle");
        UiPlayer::Picture("abilities_" + name);
        EXPECT_GE(popup->tableContent->Object().ChildCount(), 3) << name;
        EXPECT_EQ(popup->labelLocked->Object().IsActive(), card->ShownCharacter()->m_characterRarity > eRarity::STAR_1)
            << name;
        for (const Label* label : popup->Object().GetAllInChildren<Label>())
            EXPECT_THAT(label->Text(), Not(AnyOf("", HasSubstr("k_"), HasSubstr("{")))) << name;
        if (popup->labelLocked->Object().IsActive()) {
            UiPlayer::TurnWheel(popup->scrollAbilities->Object(), -20.0f);
            UiPlayer::RunSeconds(1.0f);
            UiPlayer::Click(popup->labelLocked->Object());
            UiPlayer::RunSeconds(0.5f);
            UiPlayer::Picture("overdrive");
            EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>()) << "what an overdrive is";
            PopupManager::GetInstance()->AttemptClosePopup();
            UiPlayer::RunSeconds(0.5f);
        }
        UiPlayer::Click(*popup, "buttonClose");
        UiPlayer::RunSeconds(0.5f);
    }
}

TEST_F(Squads, PromiseWhatAnOverdriveBrings)
{
    StartGame();
    Give(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Falcon), static_cast<int>(eRarity::STAR_3));
    CharacterDetails& falcon =
        *PlayerData::Current().GetOwnedCharacterDetails(eCharacterNames::Falcon, eRarity::STAR_3);
    const auto told = [&](Ref<Grid> PanelPopUpAbility::* grid) {
        const Ref<PanelPopUpAbility> popup = Popups::Open<PanelPopUpAbility>(falcon);
        UiPlayer::RunSeconds(0.5f);
        const std::string text =
            (popup.Get()->*grid)->Object().GetInChildren<PanelPopupAbilityObject>()->labelDescription->Text();
        PopupManager::GetInstance()->AttemptClosePopup();
        UiPlayer::RunSeconds(0.5f);
        return text;
    };
    const std::string promised = told(&PanelPopUpAbility::gridLockedAbilities);
    falcon.InitCharacterDetailsForRankAndLevel(0, 0, 1);
    EXPECT_EQ(told(&PanelPopUpAbility::gridPassiveAbilities), promised);
}

TEST_F(Squads, TellWhatADrawnAbilityHasBecome)
{
    StartGame();
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetSharedAbilities_Revamp(Titan()))
        ability->randomType = eCharacterAbility::RANDOM_BUFF; // as if the ability had been drawn at random
    const Ref<PanelPopUpAbility> popup = Popups::Open<PanelPopUpAbility>(Titan());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("drawn_ability");
    EXPECT_THAT(
        UiPlayer::TextOf(*popup->gridAbilities->Object().GetInChildren<PanelPopupAbilityObject>(), "labelTitle"),
        testing::StartsWith("SURPRISE BUFF: "));
}

TEST_F(Squads, TellWhatSomebodyIsAndDoes)
{
    StartGame();
    PanelMenuSquadInfoDetails& details = OpenDetails();
    for (const char* button : {"buttonMoves", "buttonTags", "buttonSynergy", "buttonAbilities"}) {
        UiPlayer::Click(details, button);
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture(button);
        ASSERT_TRUE(PopupManager::GetInstance()->GetPopupActive()) << button;
        PopupManager::GetInstance()->AttemptClosePopup();
        UiPlayer::RunSeconds(0.5f);
    }
}

TEST_F(Squads, PromoteAFullyTrainedWrestler)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "");
    GiveWeights(50);
    for (const ItemInfo& material : Training::MaterialsOf(Titan()))
        Give(material.Item, material.Subtype1, material.Subtype2, material.Quantity);
    PanelSquadTraining& training = *OpenDetails().panelRightUpgrade;
    const PanelMenuSquadInfo& squad = *Scenes::FindComponent<PanelMenuSquadInfo>();
    for (int press = 0; press < 20 && Titan().m_currentRank == 0; ++press) {
        UiPlayer::Picture("promote_" + std::to_string(press));
        UiPlayer::Click(training, "buttonUpgrade");
        UiPlayer::RunSeconds(1.5f); // the used items fly to the character before the celebration begins
        for (int i = 0; i < 20 && squad.State() != eSquadInfoState::DETAILS; ++i) {
            UIManager::GetInstance()->OnInput_Back();
            UiPlayer::RunSeconds(0.5f);
        }
        UiPlayer::RunSeconds(0.5f);
    }
    EXPECT_EQ(Titan().m_currentRank, 1);
    UiPlayer::Picture("promoted");
}

TEST_F(Squads, SayAllThatAPromotionTakesBeforeAnyOfItIsBought)
{
    StartGame();
    const int needed = Training(Titan()).Needed();
    Titan().UpgradeLevel(needed);
    const ItemInfo belts = Training(Titan()).MissingItem().value();
    PanelSquadTraining& training = *OpenDetails().panelRightUpgrade;
    std::string told;
    for (const Label* label : training.gridRankUp->Object().GetAllInChildren<Label>()) told += label->Text() + "\n";
    EXPECT_THAT(told, HasSubstr(Texts::Fill("/ {0:n0}", Training(Titan()).PromotionPrice())));

    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "");
    const auto owned = [&] { return PlayerData::Current().m_inventory->m_ItemsInventory.Count(belts.Id()); };
    const int before = owned();
    UiPlayer::Click(training, "buttonUpgrade");
    UiPlayer::RunSeconds(0.5f);
    const auto offer = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(offer);
    UiPlayer::Click(*offer, "widgetAmountAdd");
    const int counted = std::stoi(UiPlayer::TextOf(*offer, "labelAmount"));
    UiPlayer::Click(*offer, "buttonCost");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(owned() - before, counted);
}

TEST_F(Squads, UseWhatLastsForever)
{
    StartGame();
    using enum eItemCategory;
    const int rarity = static_cast<int>(eRarity::STAR_3);
    Give(CHARACTERS, static_cast<int>(eCharacterNames::Baker), rarity);
    CharacterDetails& baker = *PlayerData::Current().GetOwnedCharacterDetails(eCharacterNames::Baker, eRarity::STAR_3);
    const int color = static_cast<int>(baker.m_characterColors);
    Give(OVERDRIVE_MATERIAL, rarity, color);
    for (eItemCategory skill : {SKILL_MATERIAL_SMASH, SKILL_MATERIAL_STEAL}) Give(skill, rarity, color);
    Give(FREE_AGENT, 0, 0);
    PanelMenuSquadInfo::ShowSquad(baker.Info());
    UiPlayer::RunSeconds(1.0f);
    auto& details = *Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    details.tabs->At(static_cast<int>(eSquadDetailsState::ITEMS)).OnButton_Select();
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("items");
    int number = 0;
    for (auto* item : details.Object().GetAllInChildren<PanelMenuSquadInfoItemObject>()) {
        const std::string picture = "item" + std::to_string(++number);
        item->OnButton_Select();
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture(picture);
        auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupItemUse>();
        ASSERT_TRUE(popup);
        if (!popup->objValid->IsActive()) {
            PopupManager::GetInstance()->AttemptClosePopup();
            UiPlayer::RunSeconds(0.5f);
            continue;
        }
        popup->OnButton_UseItem();
        UiPlayer::RunSeconds(2.5f);
        UiPlayer::Picture(picture + "_used");
        for (int i = 0; i < 20 && !details.IsActive(); ++i) {
            UIManager::GetInstance()->OnInput_Back();
            UiPlayer::RunSeconds(0.5f);
        }
    }
    UiPlayer::Picture("items_used");
    EXPECT_EQ(baker.m_OverDriveLevel, 1);
    baker.CalculateProjectedCharStats(baker.m_currentRank, baker.m_currentLevel);
    EXPECT_NEAR(baker.m_projectedCritRate, baker.m_CritPercent, 0.0001f)
        << "training should promise no more than the wrestler has already";
    EXPECT_TRUE(CharacterAbilities::GetDefaultPassiveAbility_Revamp(baker)) << "overdrive has opened it";
    EXPECT_EQ(baker.m_iCountAppliedStealSkill, 1);
    EXPECT_TRUE(baker.m_IsFreeAgentTypeActive);
    EXPECT_EQ(details.shows->labelShow->Text(), Texts::Get("k_SHOW_FREE_AGENTS"));
    CharacterDetails& resting =
        *PlayerData::Current().GetOwnedCharacterDetails(baker.m_eNames, baker.m_characterRarity);
    resting.m_IsFreeAgentTypeActive = false;
    resting.m_ShowList.clear();
    details.shows->Show(resting);
    EXPECT_TRUE(details.shows->objFreeAgentTimer->IsActive())
        << "the wrestler belongs to no show, but has a contract whose time should be shown";

    baker.InitCharacterDetailsForRankAndLevel(baker.MaxRank(), 4);
    const auto advice = [&] {
        for (const eSquadDetailsState tab : {eSquadDetailsState::ITEMS, eSquadDetailsState::UPGRADE})
            details.tabs->At(static_cast<int>(tab)).OnButton_Select();
        return details.panelRightUpgrade->labelOverdrive->Text();
    };
    EXPECT_EQ(advice(), Texts::Get("k_SQUAD_MAXED_OVERDRIVE"));
    baker.m_iCountAppliedODMatsMyType = GameVariables::Instance().CharData.MAX_OVERDRIVE_ITEM_COUNT;
    EXPECT_EQ(advice(), Texts::Get("k_SQUAD_MAXED_COPIES")) << "no further stone works";
    UiPlayer::Picture("overdrive_left");
}

TEST_F(Squads, LearnASmashThatTheyDontHaveYet)
{
    StartGame();
    const auto deck = Resources::Load<NewDeck>("07_CardCollection/CharacterConfigs/Male/BasicDecks/Deck_BASIC");
    DeckObject& taught = deck->m_characterDeckCollection.front().m_playerDeckList.front();
    taught.m_isSmashingSkillMove = true;
    const_cast<Card*>(CardCollection::Get().GetCardBy(taught.m_cardType))->m_loopDamageMove = true;

    const int rarity = static_cast<int>(eRarity::STAR_3);
    Give(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Baker), rarity);
    CharacterDetails& baker = *PlayerData::Current().GetOwnedCharacterDetails(eCharacterNames::Baker, eRarity::STAR_3);
    const ItemInfo lesson =
        ItemInfo::Of(eItemCategory::SKILL_MATERIAL_SMASH, rarity, static_cast<int>(baker.m_characterColors), 1);
    Give(lesson.Item, lesson.Subtype1, lesson.Subtype2);
    baker.m_OverDriveLevel = 1;
    PanelMenuSquadInfo::ShowSquad(baker.Info());
    UiPlayer::RunSeconds(1.0f);
    auto& details = *Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    details.tabs->At(static_cast<int>(eSquadDetailsState::ITEMS)).OnButton_Select();
    UiPlayer::RunSeconds(0.3f);
    const std::string name = PanelMenuItemObject::GetTitle(lesson);
    const auto items = details.Object().GetAllInChildren<PanelMenuSquadInfoItemObject>();
    const auto listed = std::ranges::find(items, name, [](const auto* item) { return item->labelName->Text(); });
    ASSERT_NE(listed, items.end()) << name;
    (*listed)->OnButton_Select();
    UiPlayer::RunSeconds(0.5f);
    PopupManager::GetInstance()->GetPopup<PanelPopupItemUse>()->OnButton_UseItem();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(baker.m_iCountAppliedSmashSkill, 1);
}

TEST_F(Squads, AskForGoldWhereCashIsOneShort)
{
    StartGame();
    PlayerWallet& wallet = GiveAllButOneCashForTraining();
    const int64_t gold = wallet.Gold();
    PanelSquadTraining& training = *OpenDetails().panelRightUpgrade;
    for (const char* answer : {"buttonClose", "buttonCenter"}) {
        EXPECT_EQ(Titan().m_currentXp, 0);
        UiPlayer::Click(training, "buttonUpgrade");
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture("one_short");
        auto question = PopupManager::GetInstance()->GetPopup<PanelPopupCurrency>();
        ASSERT_TRUE(question);
        UiPlayer::Click(*question, answer);
        UiPlayer::RunSeconds(0.5f);
    }
    EXPECT_GT(Titan().m_currentXp + Titan().m_currentLevel, 0);
    EXPECT_EQ(wallet.Gold(), gold - 1);
    EXPECT_EQ(wallet.Cash(), 0);
    EXPECT_TRUE(Training(Titan()).All().empty());
}

/// A player who trains with Enter keeps pressing when the cash has run out. That must not spend gold.
TEST_F(Squads, PayNoGoldForMissingCashByEnterAlone)
{
    StartGame();
    PlayerWallet& wallet = GiveAllButOneCashForTraining();
    const int64_t gold = wallet.Gold();
    OpenDetails();
    KeyPlayer player;
    int asked = 0;
    for (int presses = 0; presses < 10; ++presses) {
        player.Press(Key::Enter);
        UiPlayer::RunSeconds(1.0f);
        asked += PopupManager::GetInstance()->GetPopupActive<PanelPopupCurrency>();
    }
    EXPECT_GT(asked, 0);
    EXPECT_EQ(wallet.Gold(), gold);
}

/// After the button has sold the missing gear, it asks for the training's price. A press that was meant for the gear
/// must not pay for the training.
TEST_F(Squads, PayNothingByEnterThatHasJustTakenAnothersPlace)
{
    StartGame();
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    wallet.AttemptCredit(eCurrency::Cash, 5'000, "");
    OpenDetails();
    KeyPlayer player;
    const auto press = [&] {
        player.Press(Key::Enter);
        UiPlayer::RunSeconds(1.5f);
    };
    for (int presses = 0; presses < 10 && Training(Titan()).All().empty(); ++presses) press();
    ASSERT_FALSE(Training(Titan()).All().empty());
    const int64_t cash = wallet.Cash();
    while (PopupManager::GetInstance()->GetPopupActive()) press();
    press();
    EXPECT_EQ(wallet.Cash(), cash);
    press();
    EXPECT_LT(wallet.Cash(), cash);
}

TEST_F(Squads, ObeyAGamepad)
{
    StartGame();
    PadPlayer player;
    PanelMenuSquadInfoSelect& list = OpenList();
    const PanelMenuSquadInfo& squad = *Scenes::FindComponent<PanelMenuSquadInfo>();
    player.Click(Cards(list)[1]->Object());
    EXPECT_TRUE(Cards(list)[1]->spriteSelected->IsEnabled());
    player.Click(UiPlayer::Find(list, "buttonDetails"));
    UiPlayer::RunSeconds(0.5f);
    ASSERT_EQ(squad.State(), eSquadInfoState::DETAILS);
    auto& details = *Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    player.Click(details.tabs->At(static_cast<int>(eSquadDetailsState::OUTFITS)).Object());
    EXPECT_EQ(details.State(), eSquadDetailsState::OUTFITS);
    player.Press("buttonEast"); // returns to the screen before
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(squad.State(), eSquadInfoState::SELECT);
    player.Press("buttonEast");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::HOME);
    Input::RemoveAll();
}

TEST_F(Squads, OfferOnceWhatSomebodyIsStuckFor)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "");
    GiveWeights(50);
    Training(Titan()).Train(Training(Titan()).SuggestedUnits(), [](bool isPaid) { EXPECT_TRUE(isPaid); });
    OpenDetails();
    const PanelMenuSquadInfo& squad = *Scenes::FindComponent<PanelMenuSquadInfo>();
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("offer");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive());
    EXPECT_EQ(squad.State(), eSquadInfoState::DETAILS);
    PopupManager::GetInstance()->AttemptClosePopup();
    UiPlayer::RunSeconds(0.5f);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(squad.State(), eSquadInfoState::SELECT);
}

TEST_F(Squads, ObeyTheKeyboard)
{
    StartGame();
    Keyboard& keyboard = Input::Add<Keyboard>();
    const auto press = [&](Key key) {
        keyboard.Press(key);
        UiPlayer::RunFrames();
        keyboard.Release(key);
        UiPlayer::RunSeconds(0.1f);
    };
    const auto choose = [&](const SceneObject& target) {
        const MenuKeyboard& player = *MenuKeyboard::GetInstance();
        for (int i = 0; i < 60 && !(player.Framed() && player.Framed()->IsBelow(target)); ++i) press(Key::Tab);
        UiPlayer::Picture("framed_" + target.Name());
        press(Key::Enter);
        UiPlayer::RunSeconds(0.6f);
    };
    PanelMenuSquadInfoSelect& list = OpenList();
    const PanelMenuSquadInfo& squad = *Scenes::FindComponent<PanelMenuSquadInfo>();
    choose(Cards(list)[1]->Object());
    EXPECT_TRUE(Cards(list)[1]->spriteSelected->IsEnabled());
    choose(UiPlayer::Find(list, "buttonDetails"));
    ASSERT_EQ(squad.State(), eSquadInfoState::DETAILS);
    auto& details = *Scenes::FindComponent<PanelMenuSquadInfoDetails>();
    choose(details.tabs->At(static_cast<int>(eSquadDetailsState::OUTFITS)).Object());
    EXPECT_EQ(details.State(), eSquadDetailsState::OUTFITS);
    press(Key::F5);
    auto& forDevelopers = *Scenes::FindComponent<PanelMenuSquadInfoDetailCheat>();
    UiPlayer::Picture("for_developers");
    forDevelopers.OnButton_Max();
    EXPECT_TRUE(Titan().IsMaxedOut());
    forDevelopers.OnButton_Close();
    EXPECT_FALSE(forDevelopers.Object().IsActive());
    press(Key::Escape);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(squad.State(), eSquadInfoState::SELECT);
    Input::RemoveAll();
}

/// Lists must scroll smoothly, however many wrestlers there are. Measures processor time, without drawing.
TEST_F(Squads, ScrollSmoothlyHoweverManyThereAre)
{
    constexpr int many = 200;
    constexpr double patience = 4.0; // factor on all time limits, since the machine may be slow or busy
    StartGame();
    Warehouse& warehouse = *GameManager::Manager<Warehouse>();
    CharMasterCollection& all = warehouse.m_CharMasterCollection;
    std::vector<CharacterDefinition> models, definitions;
    for (const auto& [key, character] : all.CharacterDictionary()) models.push_back(*character);
    for (int i = 0; i < many; ++i) {
        definitions.push_back(models[static_cast<size_t>(i) % models.size()]);
        definitions.back().m_eNames = static_cast<eCharacterNames>(i + 2);
    }
    all.SetDefinitions(std::move(definitions));
    all.InitializeData(warehouse.m_CharRankConfigCollection, warehouse.m_synergyCollection);
    for (const auto& [key, character] : all.CharacterDictionary())
        if (static_cast<int>(key.characterNames) % 2)
            PlayerData::Current().AddedCharactersToOwnedList(key.characterNames, key.rarity, 1, "");

    double longest = 0.0, total = 0.0;
    int frames = 0;
    const auto watch = [&](int count) {
        for (int i = 0; i < count; ++i, ++frames) {
            const double begun = SavedPlayer::WorkSeconds();
            UiPlayer::RunFrames();
            const double took = SavedPlayer::WorkSeconds() - begun;
            longest = std::max(longest, took);
            total += took;
        }
    };
    PanelMenuSquadInfoSelect& list = OpenList();
    UiPlayer::Picture("many");
    watch(60);
    for (int notch = 0; notch < 40; ++notch) {
        UiPlayer::TurnWheel(list.gridSquad->Object(), notch < 30 ? -3.0f : 3.0f);
        watch(5);
    }
    UiPlayer::Picture("many_scrolled");
    const float seen = list.scrollView->Progress().y;
    EXPECT_GT(seen, 0.0f);
    UiPlayer::Click(list, "buttonDetails");
    UiPlayer::RunSeconds(0.5f);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("many_again");
    EXPECT_NEAR(list.scrollView->Progress().y, seen, 0.01f) << "the player should find the list as it was left";
    auto& filter = *list.Object().GetInChildren<PanelMenuFilterObject>(true);
    UiPlayer::Click(filter, "widgetFilter");
    for (auto* button : filter.Object().GetAllInChildren<PanelMenuFilterTypeObject>()) {
        button->OnButton_Select();
        watch(5);
    }
    std::printf("a frame takes %.2f ms, the longest %.2f ms\n", total / frames * 1000.0, longest * 1000.0);
    EXPECT_LT(longest, 0.012 * patience);
}

TEST_F(Squads, MarkTheMovesThatSomebodyDoesBest)
{
    StartGame();
    using Marks = std::vector<bool>;
    const auto marksFor = [](ePreferredMove best, Ref<Grid> PanelPopupMoves::* grid) {
        Titan().m_PreferredMove = best;
        const auto popup = Popups::Open<PanelPopupMoves>(Titan());
        Marks marks;
        for (const auto* row : (popup.Get()->*grid)->Object().GetAllInChildren<PanelPopupMovesObject>())
            marks.push_back(row->labelName->HasGradient());
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(0.5f);
        return marks;
    };
    const auto &supers = &PanelPopupMoves::gridSuper, &signatures = &PanelPopupMoves::gridSignature;
    EXPECT_EQ(marksFor(ePreferredMove::ALL, supers), Marks{false}) << "they are left out";
    EXPECT_EQ(marksFor(ePreferredMove::ALL, signatures), (Marks{true, true}));
    Marks holds = marksFor(ePreferredMove::SUBMISSION, signatures);
    EXPECT_EQ(std::ranges::count(holds, true), 1);
    holds.flip();
    EXPECT_EQ(marksFor(ePreferredMove::SIGNATURE, signatures), holds);
}

TEST_F(Squads, NameThePartnersOfAMove)
{
    StartGame();
    const CharacterDetails& wrestler = *PlayerData::Current().GetTopCharacters(1).front()->m_character;
    Heap heap;
    const Ptr<Deck> deck = PlayerDeck::GetDeckForKey(heap, wrestler);
    const auto special = std::ranges::find_if(
        deck->m_cardDict, [](const auto& entry) { return entry.second->m_specialTier == eCardTier::SP_SIGNATURE; });
    ASSERT_NE(special, deck->m_cardDict.end());
    special->second->m_isTandemTagMove = true;
    special->second->m_teamMate = {eCharacterNames::Falcon, eCharacterNames::Baker};
    const auto popup = Popups::Open<PanelPopupMoves>(wrestler, *deck);
    UiPlayer::RunSeconds(0.6f);
    auto* row = popup->gridTandem->Object().GetInChildren<PanelPopupMovesObject>();
    ASSERT_TRUE(row);
    UiPlayer::Click(row->textureCharacterAlt->Object());
    UiPlayer::RunSeconds(0.4f);
    UiPlayer::Picture("moves_with_partners");
    EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelTooltip>(), "labelTooltip"), "The Baker");
}
