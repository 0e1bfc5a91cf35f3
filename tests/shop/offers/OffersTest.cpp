/*
 * Delivers small offer files and checks when OfferManager, GoldOffers and UnownedCharacterOffers
 * let an offer appear, how long it runs and what follows it. Most tests write their JSON with
 * Offer(), deliver it before they first ask the manager, and then ask for a moment of play with
 * At() or AttemptOffer(). Asking changes state: it counts showings and starts an offer's time.
 * Tests move now to let offers run out, and products taken from an offer are bought through the
 * same Till as those of the store.
 */
#include "player/LocalPushNotificationManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "services/liveops/QVPushNotification.h"
#include "services/logging/Complaints.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/Shopping.h"
#include "shop/offers/GoldOffers.h"
#include "shop/offers/OfferManager.h"
#include "shop/offers/UnownedCharacterOffers.h"
#include "support/DataFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

class Offers : public Shopping
{
protected:
    // The manager is reset last, with the variables loaded, the tutorial completed and the gold in
    // place. The tests deliver their files after this, and the manager they then ask for works
    // with those.
    Offers()
    {
        EXPECT_TRUE(InitializeGameBalancing()); // loads the variables that switch offers on
        game.Make<TutorialProgressionData>().SetTutorialCompleteAll();
        Earn(eCurrency::Gold, 500);
        OfferManager::Reset();
    }
    ~Offers() override
    {
        OfferManager::Reset();
        // This count is kept in PlayerPrefsManager and not in the fixture, so it is deleted by
        // hand. Otherwise the next test would start with the purchases of this one.
        PlayerPrefsManager::DeleteKey("ProductPurchaseCount");
    }

    // Writes the JSON of one offer that sells a loot case. The text in more goes in right after
    // the placement, so it must begin with a comma unless there is nothing to add: Offer("5",
    // "14", R"(, "m_LevelUpNo": 6)") gives offer 5 at placement 14 for level 6.
    static std::string Offer(const std::string& number, const std::string& placement, const std::string& more)
    {
        return R"({"m_OfferId": )" + number + R"(, "m_OfferPlacement": )" + placement + more +
               R"(, "m_lstStoreDataItem": [{"m_ItemID": "com.quovanegames.kravix.gacha.main_event", "m_ItemCategory": 7}]})";
    }
    // Returns the numbers of the offers that come at this moment. It isn't a mere question: a call
    // uses up one of an offer's showings and starts its hours.
    std::vector<int> At(const OfferMoment& moment) { return OfferManager::Instance().GetIngameOffers(moment); }

    DataFiles m_files;
};

TEST_F(Offers, AreThereAtTheirMomentsAndForTheirTime)
{
    m_files.Deliver(
        "Offers/ingame_offer_data.txt",
        R"({"m_IngameOfferItemList": [)" + Offer("4", "14", R"(, "m_LevelUpNo": 5, "m_DurationHrs": 2, "m_Count": 2)") +
            "," + Offer("5", "14", R"(, "m_LevelUpNo": 6)") + "," +
            Offer("6", "16",
                  R"(, "m_PurchasedProductId": "com.quovanegames.kravix.gacha.main_event", "m_DurationHrs": 1)") +
            "]}");
    // Offer 4 fits this moment, offer 5 waits for level 6, and offer 6 belongs to placement 16,
    // which no test step asks for. It comes by itself once offer 4 has run out.
    OfferMoment level5{.placement = eIngameOfferPlacement::LEVEL_UP, .level = 5};
    EXPECT_THAT(At(level5), ElementsAre(4));
    EXPECT_THAT(At(level5), ElementsAre(4));
    EXPECT_THAT(At(level5), IsEmpty()); // empty: until the game is started again, an offer is shown at most twice
    EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), ElementsAre(4));

    now += 2 * 3600; // nobody bought the offer in time, so another one follows
    EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), ElementsAre(6));
    std::vector<StoreDataItem> products = OfferManager::Instance().GetStoreDataItem(6);
    ASSERT_EQ(products.size(), 1u);
    // The hour of offer 6 began when the active offers were listed above, and the clock hasn't
    // moved since, so all 3600 seconds are left. The product carries the offer's time as its own
    // sale.
    EXPECT_EQ(products[0].CurrentSale().secondsLeft, 3600);
    EXPECT_TRUE(Buys(products[0]));
    EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), IsEmpty());
    EXPECT_TRUE(OfferManager::Instance().HasPurchasedProduct(products[0].m_ItemID));
}

TEST_F(Offers, OfMoreProductsThanCanBeShownAreLeftOut)
{
    const std::string product = R"({"m_ItemID": "com.quovanegames.kravix.gacha.main_event", "m_ItemCategory": 7})";
    m_files.Deliver("Offers/ingame_offer_data.txt",
                    R"({"m_IngameOfferItemList": [{"m_OfferId": 3, "m_OfferPlacement": 14, "m_lstStoreDataItem": [)" +
                        product + "," + product + "," + product + "]}," + Offer("4", "14", "") + "]}");
    // Must listen before At() is called, because the complaint about offer 3 comes when the
    // manager reads the file.
    Complaints complaints;
    EXPECT_THAT(At({.placement = eIngameOfferPlacement::LEVEL_UP, .level = 0}), ElementsAre(4));
    EXPECT_THAT(complaints.Heard(), testing::HasSubstr("Offer 3 is left out"));
}

/// An offer comes back every third time that the player could see it, even if the player closes the game in between.
TEST_F(Offers, ComeBackEveryThirdTime)
{
    m_files.Deliver("Offers/ingame_offer_data.txt",
                    R"({"m_IngameOfferItemList": [)" +
                        Offer("4", "14", R"(, "m_LevelUpNo": 5, "m_DurationHrs": 2, "m_lifeTimeFrequency": 3)") + "]}");
    auto& save = game.Make<PlayerSaveData>(std::vector<PlayerSaveData::Section>());
    // With a frequency of 3 the offer comes the first time, stays away twice and comes again. The
    // times without an offer have to be saved too, or closing the game would start the count anew;
    // so isKept must be true in all four rounds.
    for (const bool isThere : {true, false, false, true}) {
        EXPECT_EQ(At({.placement = eIngameOfferPlacement::LEVEL_UP, .level = 5}).size(), isThere ? 1u : 0u);
        bool isKept = false;
        const Connection hears =
            PlayerSaveData::OnChanged.Connect([&isKept](eSave changed) { isKept = Has(changed, eSave::PROGRESSION); });
        save.LateSaveStep(0);
        EXPECT_TRUE(isKept);
        now += 4 * 3600;
        EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), IsEmpty());
        // Saves what the end of the offer may have changed, so that the next round's save hears
        // only of the changes that At() makes.
        save.LateSaveStep(0);
    }
}

TEST_F(Offers, RunForTheirTimeThoughTheClockWasAhead)
{
    m_files.Deliver("Offers/ingame_offer_data.txt", R"({"m_IngameOfferItemList": [)" +
                                                        Offer("4", "14", R"(, "m_LevelUpNo": 5, "m_DurationHrs": 2)") +
                                                        "]}");
    const OfferMoment level5{.placement = eIngameOfferPlacement::LEVEL_UP, .level = 5};
    const int64_t today = now;
    // The offer starts while the clock is 30 days ahead. After the clock is put right it must run
    // for two hours from then, and not for 30 days and two hours. Packing and loading in between
    // shows that the corrected start is saved as well.
    now += 30 * 86'400;
    EXPECT_THAT(At(level5), ElementsAre(4));
    now = today;
    EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), ElementsAre(4));
    OfferSaveData kept;
    EXPECT_TRUE(kept.Load(PlayerProgressionData::Current().m_OfferData.Pack()));
    PlayerProgressionData::Current().m_OfferData = kept;
    now += 2 * 3600;
    EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), IsEmpty());
    EXPECT_THAT(At(level5), ElementsAre(4)) << "it comes again";
}

TEST_F(Offers, LeaveThePlayerAloneForAnHour)
{
    m_files.Deliver("Offers/ingame_offer_data.txt", R"({"m_IngameOfferItemList": [)" +
                                                        Offer("1", "2", R"(, "m_DurationHrs": 9)") + "," +
                                                        Offer("2", "14", R"(, "m_LevelUpNo": 5, "m_DurationHrs": 9)") +
                                                        "," + Offer("3", "3", R"(, "m_DurationHrs": 9)") + "," +
                                                        Offer("4", "8", R"(, "m_DurationHrs": 9)") + "]}");
    OfferManager& offers = OfferManager::Instance();
    const OfferMoment home{.placement = eIngameOfferPlacement::FTUE_END};
    EXPECT_TRUE(offers.AttemptOffer({.placement = eIngameOfferPlacement::HOME_SCREEN}));
    // Another offer was shown just now, so both attempts are refused. They differ in their effect:
    // offer 2, for the new level, is active from now on all the same, while for FTUE_END nothing
    // is added to the list.
    EXPECT_FALSE(offers.AttemptOffer(home));
    EXPECT_FALSE(offers.AttemptOffer({.placement = eIngameOfferPlacement::LEVEL_UP, .level = 5}));
    EXPECT_THAT(offers.GetAllActiveIngameOffer(), ElementsAre(1, 2)) << "the store has what else was meant for now";
    EXPECT_TRUE(offers.AttemptOffer({.placement = eIngameOfferPlacement::PVP_CHARACTER_UPSALE}))
        << "the player wants to know how to get in, and should see this offer at once";
    now += 3600;
    EXPECT_TRUE(offers.AttemptOffer(home));
}

TEST_F(Offers, ComeWithSeveralWrestlersOnlyIfThereIsOne)
{
    const auto ofStars = [](const char* number, const char* rarity) {
        return Offer(number, "1", std::string(R"(, "m_DurationHrs": 9, "m_Count": 9, "m_Rarity": )") + rarity);
    };
    m_files.Deliver("Offers/ingame_offer_data.txt",
                    R"({"m_IngameOfferItemList": [)" + ofStars("1", "2") + "," + ofStars("2", "3") + "]}");
    // Asks with one moment for each wrestler. Offer 1 is for rarity 2 and offer 2 for rarity 3, so
    // {0, 2, 1} finds a single offer and succeeds, whereas {0, 1} finds none and {2, 3} finds two,
    // and both fail. The nine showings and nine hours keep other limits out of the way.
    const auto attempt = [this](const std::vector<int>& rarities) {
        now += 3600; // an hour, so that the next offer doesn't come too soon after the last one
        std::vector<OfferMoment> moments;
        for (int rarity : rarities) moments.push_back({.placement = eIngameOfferPlacement::VAULT, .rarity = rarity});
        return OfferManager::Instance().AttemptSingleOffer(moments);
    };
    EXPECT_FALSE(attempt({0, 1}));
    EXPECT_TRUE(attempt({0, 2, 1}));
    EXPECT_FALSE(attempt({2, 3}));
    EXPECT_TRUE(attempt({3}));
}

/// An offer's time must not begin before the player can see the offer.
TEST_F(Offers, WaitUntilTheyCanBeShown)
{
    const std::string bundle =
        R"([{"m_ItemID": "com.quovanegames.kravix.item_bundle.bundle_1", "m_ItemCategory": 10}])";
    m_files.Deliver("Offers/ingame_offer_data.txt",
                    R"({"m_IngameOfferItemList": [)" + Offer("1", "2", R"(, "m_DurationHrs": 1)") +
                        R"(, {"m_OfferId": 2, "m_DurationHrs": 1, "m_minLevel": 9, "m_lstStoreDataItem": )" + bundle +
                        R"(}, {"m_OfferId": 3, "m_DurationHrs": 1, "m_OfferPlacement": 16,
                        "m_PurchasedProductId": "com.quovanegames.kravix.item_bundle.bundle_1", "m_lstStoreDataItem": )" +
                        bundle + "}]}");
    // Offer 2 needs level 9 and names no placement. Offer 3 follows when the bundle of offer 2
    // hasn't been bought in time, so it can come only after offer 2 has been shown and its hour is
    // over.
    OfferMoment home{.placement = eIngameOfferPlacement::HOME_SCREEN};
    EXPECT_THAT(At(home), ElementsAre(1)); // only the first offer comes, since the second one is for other players
    now += 3600;
    EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), IsEmpty()); // the second offer's time hasn't begun
    Player().m_XpLevels.m_CurrentXpLevel = 9;
    EXPECT_THAT(At(home), ElementsAre(1)); // an offer that the player has let pass comes again before any new one
    EXPECT_THAT(At(home), ElementsAre(2));
    now += 3600;
    EXPECT_THAT(OfferManager::Instance().GetAllActiveIngameOffer(), ElementsAre(3));
}

TEST_F(Offers, ThePlayerIsRemindedOfTheFirstOne)
{
    constexpr int packaged = 40;
    Player().m_XpLevels.m_CurrentXpLevel = 4;
    game.Make<LocalPushNotificationManager>().LoadConfig();
    // Reminders are planned when the game is paused, so each call pauses it and then looks up the
    // plan. The result is cut to whole hours, and -1 means that no such reminder is planned.
    const auto hoursUntil = [&](LP_TYPE type) {
        game.OnPause(true);
        const auto planned = QVPushNotification::planned.find(static_cast<int>(type));
        return planned == QVPushNotification::planned.end() ? -1 : planned->second.timeInMillis / 3'600'000;
    };
    EXPECT_EQ(hoursUntil(LP_TYPE::STARTER_PACK_LAST_DAY), -1);
    EXPECT_THAT(At({.placement = eIngameOfferPlacement::FTUE_END}), ElementsAre(packaged));
    // After 23 hours the first reminder is one hour away and the second 24, so they fall on about
    // hours 24 and 47 of the offer.
    now += 23 * 3600;
    EXPECT_EQ(hoursUntil(LP_TYPE::STARTER_PACK_HALF_TIME), 1);
    EXPECT_EQ(hoursUntil(LP_TYPE::STARTER_PACK_LAST_DAY), 24);
    EXPECT_TRUE(Buys(OfferManager::Instance().GetStoreDataItem(packaged)[0]));
    EXPECT_EQ(hoursUntil(LP_TYPE::STARTER_PACK_LAST_DAY), -1)
        << "the player has bought the pack, and needs no reminder";
}

/// Some offers come only in a later session. Their hours count from then.
TEST_F(Offers, ForALaterSessionComeWheneverThatIs)
{
    m_files.Deliver("Offers/ingame_offer_data.txt",
                    R"({"m_IngameOfferItemList": [)" +
                        Offer("1", "2", R"(, "m_ShowAfterSessions": 1, "m_DurationHrs": 99, "m_ActiveHrs": 1,
                                           "m_CoolDownHrs": 9)") +
                        "]}");
    OfferMoment home{.placement = eIngameOfferPlacement::HOME_SCREEN};
    EXPECT_THAT(At(home), IsEmpty());
    // Had the hours counted from the first question, the active hour would be over by now and the
    // nine hours of cooldown would still run. The offer comes nevertheless, so its time begins in
    // the later session.
    ++Player().m_sessionCount;
    now += 5 * 3600;
    EXPECT_THAT(At(home), ElementsAre(1));
}

TEST_F(Offers, ForACharacterWhomThePlayerLacks)
{
    m_files.Deliver("UnownedCharacterOffers/UnownedCharacterOffers.txt", R"({"m_ListOfSuperstarOffers": [
        {"charName": 2, "rarity": 2, "offerId": ["", "com.quovanegames.kravix.nothing", "com.quovanegames.kravix.gacha.main_event"]},
        {"charName": 2, "rarity": 5, "offerId": ["com.quovanegames.kravix.season_pass"]},
        {"charName": 6, "rarity": 2, "offerId": ["com.quovanegames.kravix.nothing"]},
        {"charName": 6, "rarity": 5, "offerId": ["soon"]}]})");
    // GetValidPayload goes through the list of the matching entry and takes the first ID that can
    // be sold, here the third. If there is none, the text tells why: OFFER_INVALID for an ID that
    // the store lacks, OFFER_HOLD for "soon", and NA for a wrestler without an entry.
    const UnownedCharacterOffers& offers = UnownedCharacterOffers::Current();
    EXPECT_EQ(offers.GetValidPayload(eCharacterNames::Titan, eRarity::STAR_3),
              "com.quovanegames.kravix.gacha.main_event");
    // This wrestler isn't offered at the player's level.
    EXPECT_EQ(offers.GetValidPayload(eCharacterNames::Titan, eRarity::STAR_5), "OFFER_NA");
    EXPECT_EQ(offers.GetValidPayload(eCharacterNames::Falcon, eRarity::STAR_3), "OFFER_INVALID");
    EXPECT_EQ(offers.GetValidPayload(eCharacterNames::Falcon, eRarity::STAR_5), "OFFER_HOLD");
    EXPECT_EQ(offers.GetValidPayload(eCharacterNames::Juniper, eRarity::STAR_3), "NA");
}

TEST_F(Offers, OfTheDayBeginsAtSixInTheMorning)
{
    now = 1'798'761'600 + 5 * 3600; // Friday, the first of January
    m_files.Deliver("Offers/daily_offer_data.txt", R"({"m_StoreDailyOfferItemList": [
        {"m_Day": 4, "m_StoreDataItem": {"m_ItemID": "com.quovanegames.kravix.gacha.main_event", "m_ItemCategory": 7, "m_subType1": 6}},
        {"m_Day": 5, "m_StoreDataItem": {"m_ItemID": "com.quovanegames.kravix.boosts.xp_boost_1", "m_ItemCategory": 6, "m_subType1": 7}}]})");
    // At five on Friday the offer of day 4, Thursday, still holds. Once it is bought there is none
    // for the last hour, and the offer of day 5 doesn't come early. At six it does.
    std::optional<StoreDataItem> offer = OfferManager::Instance().GetTodaysOffer();
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->m_ItemCategory, eItemCategory::GACHA);
    EXPECT_TRUE(Buys(*offer));
    EXPECT_FALSE(OfferManager::Instance().GetTodaysOffer());
    now += 3600;
    ASSERT_TRUE(OfferManager::Instance().GetTodaysOffer());
    EXPECT_EQ(OfferManager::Instance().GetTodaysOffer()->m_ItemCategory, eItemCategory::BOOSTS);
}

TEST_F(Offers, ForGoldComeAsOftenAsTheirGroupsSay)
{
    const std::string tiers = R"("m_ListOfTiers": [{"m_ValueTier": 1, "m_GoldValue": 5, "m_Weight": 1}], )";
    const auto option = [](int boost) {
        return R"({"m_probability": 0.5, "m_rewardItem": {"m_ItemCategory": 6, "m_subType1": )" +
               std::to_string(boost) + R"(, "m_quantity": 1}})";
    };
    m_files.Deliver("TitleOffer/TitleOfferRewards.txt", R"({"m_ListOfTiers": [{"m_CostBase": 1, "m_Weight": 1, )" +
                                                            tiers + R"("m_RewardList": {"m_rewardItemOptionList": [)" +
                                                            option(1) + "]}}," +
                                                            R"({"m_CostBase": 2, "m_Weight": 1, )" + tiers +
                                                            R"("m_RewardList": {"m_rewardItemOptionList": [)" +
                                                            option(2) + "," + option(3) + "," + option(4) + "]}}]}");
    constexpr int draws = 2000;
    int ofFirst = 0;
    // CostBase tells which group an offer came from. Both groups weigh the same, so each should
    // come in about 1000 of 2000 draws, although the second has three options and the first only
    // one. A draw among the four options would give the first group about 500. The tolerance of
    // 100 is more than four standard deviations, since one is about 22.
    for (int i = 0; i < draws; ++i) ofFirst += GoldOffers::OfTitleMatches().GenerateTitleOffer(1).value().CostBase == 1;
    EXPECT_NEAR(ofFirst, draws / 2, 100);
}

TEST_F(Offers, ForGoldHoldDifferentRewards)
{
    std::optional<TitleMatchOfferItem> offer = GoldOffers::OfTitleMatches().GenerateTitleOffer(3);
    ASSERT_TRUE(offer && offer->Valid());
    ASSERT_EQ(offer->RewardsItemList.size(), 3u);
    for (int i : {0, 1}) EXPECT_FALSE(offer->RewardsItemList[2].IsSame(offer->RewardsItemList[static_cast<size_t>(i)]));
    TitleMatchOfferItem read;
    // Everything that makes up the offer must survive packing, so the copy is packed again and
    // compared. The purchase is then made with the copy, which can be bought once.
    read.Load(offer->Pack());
    EXPECT_EQ(read.Pack(), offer->Pack());
    EXPECT_TRUE(read.Buy());
    EXPECT_FALSE(read.Buy());
    EXPECT_EQ(Player().m_wallet.Gold(), 500 - read.CostTotal);
    // This offer itself hasn't been bought, only its copy, so the refusal comes from the reward
    // that no longer exists. The gold must stay as it was.
    offer->RewardsItemList[1].m_subType1 = 9999;
    EXPECT_FALSE(offer->Buy()) << "one of the rewards has left the game since the player saw the offer";
    EXPECT_EQ(Player().m_wallet.Gold(), 500 - read.CostTotal);

    EXPECT_FALSE(GoldOffers::GetUpgradeOffer()) << "newcomers who have lost are helped for nothing";
    // The refusal for a newcomer doesn't start the wait of an hour, since the next call succeeds
    // at the same time. An offer that was given does start it.
    Player().m_XpLevels.m_CurrentXpLevel = 8;
    EXPECT_TRUE(GoldOffers::GetUpgradeOffer());
    EXPECT_FALSE(GoldOffers::GetUpgradeOffer());
    now += 3600;
    EXPECT_TRUE(GoldOffers::GetUpgradeOffer());
    // The time of the last offer lies in PlayerPrefsManager, and the fixture's destructor doesn't
    // delete this key.
    PlayerPrefsManager::DeleteKey("UPGRADE_OFFER_DISPLAY_TIME");
}
