// All of the game's tables: most are loaded before the home menu appears, the others when they are first needed.
#include "fight/abilities/assist/AssistAbilityCard.h"
#include "game/StartedGame.h"
#include "player/Donations.h"
#include "services/logging/Complaints.h"
#include "shop/PriceTables.h"
#include "shop/offers/GoldOffers.h"
#include "shop/offers/UnownedCharacterOffers.h"
#include "social/events/EventSetItemsUsage.h"
#include "social/events/MapCosting.h"
#include "social/war/AllianceWarRewards.h"
#include "social/war/AllianceWarScoreInfo.h"
#include "support/DataFiles.h"

using Tables = GameTest;

TEST_F(Tables, AreReadWithoutARemark)
{
    Complaints complaints;
    StartGame();
    AssistAbilityCardCollection::Current();
    AssistAbilityBarFillData::Current();
    Donations::Load();
    GoldOffers::OfTitleMatches();
    GoldOffers::OfUpgrades();
    UnownedCharacterOffers::Current();
    EventSetItemsUsage::Load();
    BattleGroupsCosting::Load();
    AllianceWarRewards::Load();
    AllianceWarScoreInfo::Load();
    EXPECT_EQ(complaints.Heard(), "");
}

TEST_F(Tables, ComeAnewWhenTheGameBeginsAnew)
{
    StartGame();
    auto priceOfSecond = [] { return PriceTables::Current().GetIncrementalCost("rising", 1, 1, 10.0f); };
    auto offerFor = [] { return GoldOffers::OfTitleMatches().GenerateTitleOffer(1).value().CostTotal; };
    auto offerOfTitan = [] {
        return UnownedCharacterOffers::Current().GetValidPayload(eCharacterNames::Titan, eRarity::STAR_5);
    };
    EXPECT_EQ(priceOfSecond(), 10.0f);
    EXPECT_LT(offerFor(), 777);
    EXPECT_NE(offerOfTitan(), "OFFER_HOLD");

    DataFiles files;
    files.Deliver("StoreData/incrementalpricing.txt",
                  R"({"m_PriceTierLst": [{"TierName": "rising", "isMultiplier": true, "priceList": [3]}]})");
    files.Deliver("TitleOffer/TitleOfferRewards.txt", R"({"m_ListOfTiers": [{"m_CostBase": 1, "m_Weight": 1,
        "m_ListOfTiers": [{"m_GoldValue": 777, "m_Weight": 1}],
        "m_RewardList": {"m_rewardItemOptionList": [{"m_rewardItem": {"m_ItemCategory": 4, "m_quantity": 5}}]}}]})");
    files.Deliver("UnownedCharacterOffers/UnownedCharacterOffers.txt",
                  R"({"m_ListOfSuperstarOffers": [{"charName": 2, "rarity": 5, "offerId": ["HOLD"]}]})");
    ASSERT_NO_FATAL_FAILURE(RestartGame());
    EXPECT_EQ(priceOfSecond(), 30.0f);
    EXPECT_EQ(offerFor(), 777);
    EXPECT_EQ(offerOfTitan(), "OFFER_HOLD");
}
