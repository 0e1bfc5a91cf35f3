// What the screens say about who may enter a fight, and how the player pays for it.
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/kinds/eMoveGender.h"
#include "game/StartedGame.h"
#include "modes/events/EventData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/kinds/eShowType.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "shop/offers/IngameOffer.h"
#include "support/DataFiles.h"
#include "support/UiPlayer.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// The listed rules; "+" marks those that are met, "-" the others.
std::vector<std::string> Rules(const PanelPopupEntryCriteria& popup)
{
    std::vector<std::string> rules;
    const auto read = [&](const auto& rows) {
        for (const auto* row : rows)
            rules.push_back((row->spriteMark->SpriteName() == "IconTick" ? "+ " : "- ") + row->labelRule->Text());
    };
    read(popup.tableCriteria->Object().GetAllInChildren<PanelPopupEntryCriteriaObject>());
    read(popup.tableCriteria->Object().GetAllInChildren<PanelPopupEntryCriteriaCharacterObject>());
    return rules;
}

}

using EntryCriteria = GameTest;

TEST_F(EntryCriteria, AreMetByOneWrestlerOrEachByAnybody)
{
    StartGame(); // a new player has a man of the class "powerhouse", and a woman
    EntryEligibilty entry{.colorList = {eCharacterColors::POWERHOUSE}, .moveGender = {eMoveGender::FEMALE_ONLY}};
    for (const bool isOneEnough : {false, true}) {
        entry.useOrCondition = isOneEnough;
        const auto popup = Popups::Open<PanelPopupEntryCriteria>(entry);
        UiPlayer::RunSeconds(0.5f);
        EXPECT_THAT(Rules(*popup),
                    ElementsAre("+ Only: Women", isOneEnough ? "+ Only: Powerhouse" : "- Only: Powerhouse"));
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(0.5f);
    }
}

TEST_F(EntryCriteria, AreMetByAFreeAgentWhileTheContractWorks)
{
    StartGame();
    PlayerData& player = PlayerData::Current();
    player.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_1, 1, "");
    const auto baker = player.GetOwnedCharacter(eCharacterNames::Baker, eRarity::STAR_1);
    ASSERT_TRUE(baker->ApplyFreeAgent());
    for (const bool isActive : {true, false}) {
        baker->m_character->m_IsFreeAgentTypeActive = isActive;
        const auto popup = Popups::Open<PanelPopupEntryCriteria>(EntryEligibilty{.showTypeList = {eShowType::SKELDA}});
        EXPECT_THAT(Rules(*popup), ElementsAre(isActive ? "+ Only: Skelda" : "- Only: Skelda"));
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(0.5f);
    }
}

TEST_F(EntryCriteria, SayNoMoreThanTheyAsk)
{
    StartGame();
    EntryEligibilty pairs{.charRarityNameList = {eCharacterNames::Titan, eCharacterNames::Juniper},
                          .charRarityStarList = {eRarity::STAR_2}};
    EXPECT_EQ(pairs.GetEligibilityInfo(false), "Needs Titan (2 stars) / Iron Juniper") << "with any stars";
    EXPECT_EQ(pairs.GetEligibilityInfo(true), "Opens with Titan (2 stars) / Iron Juniper");
    EXPECT_EQ(EntryEligibilty{.moveGender = {eMoveGender::COMMON}}.GetEligibilityInfo(false), "Women and men");
}

TEST_F(EntryCriteria, JudgeATeamAsTheWayDoes)
{
    StartGame();
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const auto man = roster.MakeCharacter(eCharacterNames::Titan, eRarity::STAR_1);
    const auto woman = roster.MakeCharacter(eCharacterNames::Mantis, eRarity::STAR_5);
    man->m_currentRank = 2;
    const CharacterDetails::Squad team{man.get(), woman.get(), nullptr};
    const EntryEligibilty entries[] = {
        {.rarityList = {eRarity::STAR_5}, .characterList = {eCharacterNames::Titan}},
        {.colorList = {man->m_characterColors}, .moveGender = {eMoveGender::FEMALE_ONLY}},
        {.Rank = {1}},
        {.Rank = {1}, .useOrCondition = true}};
    for (const EntryEligibilty& entry : entries) {
        const bool isLetIn = entry.GetEligible(team);
        EXPECT_EQ(isLetIn, !entry.colorList.empty() || entry.useOrCondition)
            << "any member may fulfil a rule, but ranks are for all members, and stars for the named wrestler";
        const auto popup = Popups::Open<PanelPopupEntryCriteria>(entry, team);
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture("entry_team");
        for (const std::string& rule : Rules(*popup)) EXPECT_EQ(rule.front(), isLetIn ? '+' : '-') << rule;
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(0.5f);
    }
}

/// Characters that can't enter a fight show the reason.
TEST_F(EntryCriteria, CountOnlyWrestlersWhoCanFightThere)
{
    StartGame();
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const auto man = roster.MakeCharacter(eCharacterNames::Titan, eRarity::STAR_1);
    const auto woman = roster.MakeCharacter(eCharacterNames::Juniper, eRarity::STAR_2);
    const CharacterDetails::Squad team{man.get(), woman.get()};
    EpisodeNode node;
    node.m_nodeType = eNodeType::FIGHT_REWARD;
    node.m_nodeFightList.resize(1);
    node.m_nodeFightList.front().m_opponentList.resize(1);
    node.m_nodeFightList.front().m_opponentList.front().m_eName = eCharacterNames::Titan;
    node.m_entryEligibility = {.rarityList = {eRarity::STAR_2}};
    EXPECT_FALSE(node.GetEligible(team));
    const auto popup = Popups::Open<PanelPopupEntryCriteria>(node.RulesFor(team), team);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("entry_men");
    EXPECT_THAT(Rules(*popup), ElementsAre("- Only: 2 stars")) << "a woman has them, and men fight";
}

TEST_F(EntryCriteria, LetThePlayerGoOnOnceThePriceIsPaid)
{
    StartGame();
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    wallet.AttemptDebit(eCurrency::Cash, static_cast<int>(wallet.Cash()), "");
    const EntryEligibilty entry{.currencyList = {eCurrency::Cash}, .currencyAmountList = {50}};
    int entered = 0;
    const auto popup = Popups::Open<PanelPopupEntryCriteria>(entry, CharacterDetails::Squad(), [&] { ++entered; });
    UiPlayer::RunSeconds(0.5f);
    EXPECT_THAT(Rules(*popup), ElementsAre("- It costs 50 Cash\nYou have [FF9C8C]0[-]"));
    const auto pay = [&] {
        UiPlayer::Click(*popup, "buttonSpend");
        UiPlayer::RunSeconds(0.5f);
        PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>()->OnButton_Right();
        UiPlayer::RunSeconds(0.5f);
    };
    pay();
    EXPECT_EQ(entered, 0) << "the player can't pay, and shouldn't be let in";
    wallet.AttemptCredit(eCurrency::Cash, 60, "");
    pay();
    EXPECT_EQ(entered, 1);
    EXPECT_EQ(wallet.Cash(), 10);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopup<PanelPopupEntryCriteria>());
}

TEST_F(EntryCriteria, ShowThePriceWhereNobodyOfTheTeamOpensTheWay)
{
    StartGame();
    EntryEligibilty entry{.rarityList = {eRarity::STAR_7},
                          .colorList = {eCharacterColors::POWERHOUSE},
                          .characterList = {eCharacterNames::Titan},
                          .moveGender = {eMoveGender::FEMALE_ONLY},
                          .currencyList = {eCurrency::Cash},
                          .currencyAmountList = {50},
                          .useOrCondition = true};
    const auto popup = Popups::Open<PanelPopupEntryCriteria>(entry, CharacterDetails::Squad(), [] {});
    UiPlayer::RunSeconds(1.5f);
    ASSERT_TRUE(popup->scrollPanel->CanScroll(false));
    EXPECT_NEAR(popup->scrollPanel->Progress().y, 1.0f, 0.02f);
}

TEST_F(EntryCriteria, AreNamedBesideAnOfferThatHelps)
{
    DataFiles files;
    files.Deliver("Offers/ingame_offer_data.txt", R"({"m_IngameOfferItemList": [{"m_OfferId": 1, "m_OfferPlacement": 7,
        "m_RarityList": [6], "m_lstStoreDataItem": [{"m_ItemID": "com.quovanegames.kravix.gacha.main_event",
                                                      "m_ItemCategory": 7}]}]})");
    StartGame();
    EventData event;
    event.modeData.entry.rarityList = {eRarity::STAR_6};
    PanelPopupEntryCriteria::Refuse(event, eIngameOfferPlacement::EVENT_CHARACTER_UPSALE);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("event_refused");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>());
    EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelNotificationText>(), "labelText"),
              "Not everybody can take part here");
}
