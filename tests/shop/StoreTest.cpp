/*
 * Buys products from the packaged catalogue and checks what the player's wallet, inventory, passes
 * and subscriptions hold afterwards. A test usually looks a product up in
 * StoreDataManager::Current(), earns the money, buys through Till, and then moves now, the clock
 * by which sales, limits, memberships and passes are timed. Catalogue products are shared, so
 * tests that need an odd product change a copy of the StoreDataItem; a change to its PricingItem
 * reaches the catalogue's product as well. Real money needs a PlatformStore, which a test sets
 * before the purchase and removes with SetStore(nullptr).
 */
#include "engine/base/Missing.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/RewardAnalyser.h"
#include "services/pricing/PricingItem.h"
#include "shop/Baskets.h"
#include "shop/PriceTables.h"
#include "shop/Shopping.h"
#include "shop/StoreExtras.h"
#include "support/DataFiles.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>
#include <set>

using testing::ElementsAre;

class Store : public Shopping
{};

TEST_F(Store, ShowsWhatIsPackaged)
{
    const StoreDataManager& store = StoreDataManager::Current();
    std::vector<size_t> products;
    for (size_t i = 0; i < store.Sections().size(); ++i)
        products.push_back(store.GetValidItems(i, eStoreDisplay::ALL).size());
    // The number of products on each of the store's tabs. Newcomers don't see what only cage tournaments need.
    EXPECT_THAT(products, ElementsAre(9u, 20u, 15u, 20u, 3u, 5u));
    // Both functions answer with a zero-based position in Sections(): "special" is the third tab,
    // hence 2, and the tab that opens by default is the fourth, hence 3.
    EXPECT_EQ(store.GetStoreSectionDefault(eStoreDisplay::ALL), 3u);
    EXPECT_EQ(store.GetStoreSectionByID("special", eStoreDisplay::ALL), 2u);
}

// Finds currencies that players can win but not spend. The currencies in which products are priced
// must include those that loot cases contain; further currencies in the store do no harm.
TEST_F(Store, TakesAllMoneyThatLootCasesGive)
{
    std::set<int> taken, given;
    for (const StoreSection& section : StoreDataManager::Current().Sections())
        for (const StoreSectionGroup& group : section.m_StoreSectionGroup)
            for (const StoreDataItem& product : group.m_StoreDataItemList)
                taken.insert(static_cast<int>(product.GetItemCost().Type));
    for (const Gacha& gacha : ItemTables::Current().m_GachaCollection.All())
        for (const GachaItemOption& option : gacha.m_GachaOption)
            for (const GachaItem& item : option.Items())
                if (item.m_ItemCategory == eItemCategory::CURRENCY) given.insert(item.m_subType1);
    // An empty set is a subset of anything, so without this line the last check would pass even if
    // no loot case had been loaded.
    EXPECT_FALSE(given.empty());
    EXPECT_THAT(taken, testing::IsSupersetOf(given));
}

TEST_F(Store, HasAnotherStarEveryDay)
{
    std::set<std::string> stars;
    // Exactly enough for seven wrestlers at 200 gold each. A star that came back would leave fewer
    // than seven names in the set, and the final balance of 0 shows that the whole 1400 was
    // charged.
    Earn(eCurrency::Gold, 7 * 200);
    for (int day = 0; day < 7; ++day, now += 86'400)
        for (const StoreDataItem* product : StoreDataManager::Current().GetValidItems(0, eStoreDisplay::ALL))
            if (product->m_ItemCategory == eItemCategory::CHARACTERS && Buys(*product)) stars.insert(product->m_ItemID);
    EXPECT_EQ(stars.size(), 7u);
    EXPECT_EQ(Player().m_ownedCharacters.size(), 7u);
    EXPECT_EQ(Player().m_wallet.Gold(), 0);
}

/// The store's scout offers one wrestler. Each swap must show the next one, and a restart the same one.
TEST_F(Store, SwapsTheWrestlerOfTheScout)
{
    const std::string id = "com.quovanegames.kravix.scout";
    StoreDataManager store, later;
    // store plays the running game, and later the game after a restart. Neither is
    // StoreDataManager::Current(), yet ChangeWrestler records the choice in PlayerProgressionData,
    // from which later gets it below.
    store.InitializeNow();
    later.InitializeNow();
    // This is a reference into the store's own catalogue, so it shows the new wrestler after each
    // swap. A copy would keep the old one.
    const StoreDataItem& tip = *store.GetStoreDataItem(id);
    std::set<int> seen{tip.m_subType1};
    // With n wrestlers, n - 1 swaps show the whole list, and the last swap leads back to one
    // already seen. The set therefore ends with n numbers only if no wrestler is skipped. The
    // clock stands still meanwhile, so ChangeWrestler itself doesn't wait for the cooldown.
    for (size_t i = 0; i < tip.Wrestlers().size(); ++i) {
        const int before = tip.m_subType1;
        store.ChangeWrestler(tip);
        EXPECT_NE(tip.m_subType1, before);
        seen.insert(tip.m_subType1);
    }
    EXPECT_EQ(seen.size(), tip.Wrestlers().size());
    StoreDataProgression saved;
    EXPECT_TRUE(saved.LoadRefreshChar(PlayerProgressionData::Current().m_StoreData.PackRefreshChar()));
    later.RestoreWrestlers(saved);
    EXPECT_EQ(later.GetStoreDataItem(id)->m_subType1, tip.m_subType1);
    EXPECT_EQ(saved.GetRefreshCharCooldownExpire(id, tip.m_RefreshCharCooldownHrs), now + 86'400);
}

TEST_F(Store, GivesWhatWasPaidForAndNothingElse)
{
    const StoreDataItem& lootCase = Product("gacha.main_event");
    Earn(eCurrency::Gold, 25);
    EXPECT_TRUE(Buys(lootCase, 2));
    EXPECT_EQ(Player().m_wallet.Gold(), 5);
    EXPECT_FALSE(Buys(lootCase));
    // A negative count must not be multiplied into a price: minus one case at 10 gold would add 10
    // to the wallet instead of taking them.
    EXPECT_FALSE(Buys(lootCase, -1));
    EXPECT_EQ(Player().m_wallet.Gold(), 5);
    EXPECT_EQ(Items().m_LootCases.GetGachaQuantity(GachaType::MAIN_EVENT), 2);
    // The chest is a copy, so the huge bonus stays out of the catalogue. Two chests would bring
    // more than 3,000,000,000 notes, and an int ends at 2,147,483,647. The purchase must fail
    // before it takes gold, so 5 + 500 remain 505.
    StoreDataItem chest = Product("cash_chest");
    chest.m_QtyBonus = 1'500'000'000;
    Earn(eCurrency::Gold, 500);
    EXPECT_FALSE(Buys(chest, 2)) << "nobody can count that far";
    EXPECT_EQ(Player().m_wallet.Gold(), 505);
}

TEST_F(Store, HandsOverAllOfManyLargePacks)
{
    constexpr int packs = 99, inEach = 20, bonus = 11;
    StoreDataItem belts = Product("belts.brawler");
    belts.m_IsBonusReward = true;
    belts.bonusRewardList = {{belts.m_ItemCategory, belts.m_subType1, belts.m_subType2, bonus}};
    const std::shared_ptr<PricingItem> price = PricingPlugin::GetItem(belts.m_ItemID);
    // The purchase reads the quantity from this price entry, which is shared and not copied. The
    // old value is kept so that it can be put back at the end. The checks in between use EXPECT,
    // since a failing ASSERT would leave the test before that.
    const int before = std::exchange(price->quantity, inEach);
    Earn(eCurrency::Cash, 10'000'000);
    EXPECT_TRUE(Buys(belts, packs));
    const ItemId belt{belts.m_ItemCategory, belts.m_subType1, belts.m_subType2};
    const PlayerInventory& inventory = *Player().m_inventory;
    // Belts may lie in the inventory or in the stash, where each belt has its own entry. Only the
    // sum is certain: 99 * (20 + 11) = 3069.
    EXPECT_EQ(inventory.m_ItemsInventory.Count(belt) + static_cast<int>(inventory.GetStashList().size()),
              packs * (inEach + bonus));
    price->quantity = before;
}

TEST_F(Store, AnswersThoughSomebodyFailsWhoOnlyHearsOfIt)
{
    Earn(eCurrency::Gold, 10);
    Mishaps::Expect();
    const Connection hears =
        Till::OnStoreItemPurchaseSuccessEvent.Connect([](const StoreDataItem&, int) { ThrowMissing("a vendor"); });
    std::optional<bool> answer;
    // Calls Till::Buy directly, because Buys would run frames until an answer came, and here it
    // must be there as soon as Buy returns. The comparison of the optional with true fails for a
    // refusal and also for no answer at all.
    EXPECT_NO_THROW(Till::Buy(Product("gacha.main_event"), 1, [&](bool isBought) { answer = isBought; }));
    EXPECT_EQ(answer, true) << "the buyer should get an answer, since a screen that waits for it covers everything";
}

/// A manager whom the player owns isn't sold any more, even if they came with a level.
TEST_F(Store, SellsNothingThatThePlayerHasForGood)
{
    Earn(eCurrency::Gold, 500);
    for (int level = 2; level <= 10; ++level) // one of them brings the Baron
        RewardAnalyser::ProcessRewardList(ItemTables::Current().GetXpLevelUpRewards(level), 1.0f, "");
    const int64_t gold = Player().m_wallet.Gold();
    EXPECT_FALSE(Buys(Product("team_manager.baron")));
    EXPECT_EQ(Player().m_wallet.Gold(), gold);
    // The player doesn't own this manager, so the sale shows that the refusal above came from
    // ownership and not from the kind of product.
    EXPECT_TRUE(Buys(Product("team_manager.magpie")));
}

TEST_F(Store, SomeProductsMayBeBoughtOnlySoOften)
{
    Earn(eCurrency::Gold, 1000);
    EXPECT_TRUE(Buys(Product("item_bundle.bundle_1")));
    EXPECT_FALSE(Buys(Product("item_bundle.bundle_1")));
    // Five chests a day are the limit. One purchase of five uses it up, the single chest after it
    // is refused, and the next day five can be bought again.
    for (int today = 0; today < 2; ++today, now += 86'400) {
        EXPECT_TRUE(Buys(Product("cash_chest"), 5));
        EXPECT_FALSE(Buys(Product("cash_chest")));
    }
    EXPECT_EQ(Player().m_wallet.Cash(), 2500 + 10'000);
    EXPECT_EQ(Product("cash_chest").Info().Value, 1000) << "players are shown an amount, not so many notes";
}

/// The products on the shelves that the player can buy.
static std::vector<StoreDataItem> OnTheShelves()
{
    // The list holds copies, so a caller can buy products while walking through it, even if the
    // purchases change the catalogue or the shelves.
    std::vector<StoreDataItem> products;
    const StoreDataManager& store = StoreDataManager::Current();
    for (size_t i = 1; i < store.Sections().size(); ++i)
        for (const StoreSectionGroup& group : store.GetStoreSectionGroups(i, eStoreDisplay::ITEMS))
            for (const StoreDataItem& product : group.m_StoreDataItemList)
                if (Till::CanBuy(product, 1)) products.push_back(product);
    return products;
}

TEST_F(Store, NothingOnTheShelvesIsSoldForACoinLess)
{
    std::set<eItemCategory> kinds;
    for (const StoreDataItem& product : OnTheShelves()) {
        const Currency cost = product.CostOf(1);
        const auto price = static_cast<int>(cost.Amount);
        // Earlier products in the loop may have left or brought money, so the wallet is first
        // emptied of this product's currency.
        const int64_t had = Player().m_wallet.Balance(cost.Type);
        EXPECT_TRUE(had == 0 || Player().m_wallet.AttemptDebit(cost.Type, static_cast<int>(had), ""));
        // For a price of 10 the player gets 9, is refused, gets 1 more and buys. At a price of 1
        // there is nothing to earn beforehand, and the refusal is tried with an empty wallet.
        if (price > 1) Earn(cost.Type, price - 1);
        if (cost.Type != eCurrency::Reward) EXPECT_FALSE(Buys(product)) << product.m_ItemID;
        // Some prices rise with each purchase. A refused one must not count, or the single coin
        // that follows wouldn't be enough.
        EXPECT_EQ(product.CostOf(1), cost)
            << "the player hasn't bought this yet, so its price should stay: " << product.m_ItemID;
        Earn(cost.Type, 1);
        const std::optional<int> left = product.PurchasesLeft();
        EXPECT_TRUE(Buys(product)) << product.m_ItemID;
        if (left) EXPECT_EQ(product.PurchasesLeft(), *left - 1) << product.m_ItemID;
        if (left == 1) EXPECT_FALSE(Till::CanBuy(product, 1)) << product.m_ItemID;
        // A bundle may contain the very currency it is paid with. For other products the wallet
        // must be empty again.
        if (!product.Bundle()) EXPECT_LE(Player().m_wallet.Balance(cost.Type), 0) << product.m_ItemID;
        kinds.insert(product.m_ItemCategory);
    }
    // Shows that the loop really went through at least 13 categories and didn't pass for want of
    // products.
    EXPECT_GT(kinds.size(), 12u);
}

TEST_F(Store, ADiscountIsWhatItSays)
{
    const StoreDataItem& product = Product("boosts.xp_boost_1");
    PricingItem& entry = *product.PriceEntry();
    entry.isDiscounted = true;
    for (int price : {10, 25, 50, 100, 250, 1000})
        for (int percent = 1; percent < 100; ++percent) {
            entry.SetPrice("CASH", price);
            entry.discountAmount = std::to_string(percent);
            // The expected price is rounded down: 25 at 10 percent off is 25 * 90 / 100 = 22. Nor
            // may a coin get lost in floating point: 100 at 71 percent off must be 29, not 28.
            EXPECT_EQ(static_cast<int>(product.CostOf(1).Amount), price * (100 - percent) / 100) << price << percent;
        }
}

/// The page of drinks must list all drinks, and sell those that the player doesn't have.
TEST_F(Store, HasEveryDrink)
{
    for (const BoostBase& drink : ItemTables::Current().m_BoostCollection.All())
        EXPECT_TRUE(StoreDataManager::Current().GetStoreDataItem(
            ItemInfo(eItemCategory::BOOSTS, static_cast<int>(drink.m_eBoostID), 0, 0, 0)))
            << EnumText(drink.m_eBoostID);
}

TEST_F(Store, ALatePaymentIsPaidBack)
{
    // Takes the place of a screen that offers money to a player who has too little. It keeps the
    // answer callback of each question, so that the test can pay later, and the condition of the
    // latest one.
    std::vector<PlayerWallet::Answer> asked;
    PlayerWallet::Condition isOffered;
    const Connection seller = PlayerWallet::OnLowCurrencyEvent.Connect(
        [&](eCurrency, int, int64_t, const PlayerWallet::Answer& answer, const PlayerWallet::Condition& stillHolds) {
            asked.push_back(answer);
            isOffered = stillHolds;
        });
    const StoreDataItem& pack = Product("item_bundle.bundle_1"); // this bundle can be bought once, for 25 gold
    std::vector<bool> answers;
    // Two presses with an empty wallet raise two questions about the same pack. Buys would wait
    // here for an answer that the test gives only further down.
    for (int press = 0; press < 2; ++press) Till::Buy(pack, 1, [&](bool isBought) { answers.push_back(isBought); });
    ASSERT_EQ(asked.size(), 2u);
    Earn(eCurrency::Gold, 60);
    for (const PlayerWallet::Answer& answer : asked) {
        // Whoever answers true has taken the money already. The first payment turns 60 into 35 and
        // buys the pack. The second turns 35 into 10, finds that the pack can't be bought again,
        // and is paid back, which makes 35.
        EXPECT_TRUE(Player().m_wallet.AttemptDebit(eCurrency::Gold, 25, ""));
        answer(true);
    }
    EXPECT_THAT(answers, ElementsAre(true, false));
    EXPECT_EQ(Player().m_wallet.Gold(), 35);
    EXPECT_EQ(Player().m_wallet.Cash(), 2500);

    // the shop offers this loot case for only one more minute, at 10 gold each
    StoreDataItem lootCase = Product("gacha.main_event");
    lootCase.m_eItemTimerType = eItemTimerType::VISIBILITY;
    lootCase.m_ReleaseTime = -1;
    lootCase.m_EndTime = now + 60;
    // Four cases cost 40 and the player has 35, so a new question is raised. The 5 gold earned
    // next don't close it, but the end of the sale does: 61 seconds later the time of 60 is over.
    Till::Buy(lootCase, 4, [&](bool isBought) { answers.push_back(isBought); });
    Earn(eCurrency::Gold, 5);
    EXPECT_TRUE(isOffered());
    now += 61;
    EXPECT_FALSE(isOffered()) << "the question closes by itself";
    EXPECT_TRUE(Player().m_wallet.AttemptDebit(eCurrency::Gold, 40, ""));
    asked.back()(true);
    EXPECT_FALSE(answers.back());
    EXPECT_EQ(Player().m_wallet.Gold(), 40);
}

TEST_F(Store, OfSeveralBundlesTheChosenOneIsSold)
{
    StoreDataItem choice = Product("choice");
    choice.selectedContainerBundle = 2;
    Earn(eCurrency::Gold, 30);
    EXPECT_TRUE(Buys(choice));
    EXPECT_EQ(Player().m_wallet.Cash(), 1500);
    EXPECT_FALSE(Buys(choice)) << "once a week";
    // A week later the limit no longer stands in the way, and the 15 gold left are just what the
    // first choice cost. The refusal comes from the number 3.
    now += 7 * 86'400;
    choice.selectedContainerBundle = 3;
    EXPECT_FALSE(Buys(choice)) << "there is no such bundle";
    EXPECT_EQ(Player().m_wallet.Gold(), 15);
}

TEST_F(Store, MembersGetSomethingEveryDay)
{
    const StoreDataItem& membership = Product("membership");
    Earn(eCurrency::Gold, 40);
    EXPECT_TRUE(Buys(membership));
    // The first day's items come with the purchase, so the balance is read after it, and a
    // collection right away finds nothing.
    const int64_t atOnce = Player().m_wallet.Cash();
    EXPECT_FALSE(Buys(membership)) << "the player is a member already";
    EXPECT_TRUE(Till::CollectSubscription(membership).empty());
    int collected = 0;
    // Asks once an hour for nine days, longer than the membership runs. Of these 216 visits six
    // must bring something, and the remaining collections fall with each of them from 6 to 0. The
    // record may be gone once the membership is over, hence the check for null.
    for (int hour = 0; hour < 9 * 24; ++hour, now += 3600) {
        collected += Till::CollectSubscription(membership).empty() ? 0 : 1;
        const SavedSubscription* bought = PlayerProgressionData::Subscription(membership.m_ItemID);
        if (bought) EXPECT_EQ(bought->GetRemainingCollections(now), 6 - collected) << "after " << hour << " hours";
    }
    EXPECT_EQ(collected, 6) << "with the first day, seven";
    EXPECT_EQ(Player().m_wallet.Cash(), atOnce + 6 * 250);
    EXPECT_TRUE(Till::CanBuy(membership, 1));
}

/// A member loses no day's items, at whatever hour they come. A membership's day begins at the hour of the purchase, so
/// it may end before the player's next visit.
TEST_F(Store, MembersLoseNoDayWhenTheyComeAtAnyHour)
{
    constexpr int64_t day = 86'400;
    const StoreDataItem& membership = Product("membership");
    const int64_t begun = now;
    for (int week = 0; week < 20; ++week) {
        Earn(eCurrency::Gold, 20);
        EXPECT_TRUE(Buys(membership));
        const int64_t atOnce = Player().m_wallet.Cash();
        for (int i = 1; i <= 10; ++i) {
            // A round takes 11 days, with a visit at a random hour on ten days in a row, so two
            // visits may be nearly two days apart or only moments. The last one comes at least ten
            // days after the purchase, when the membership is over and a new one can be bought.
            now = begun + (11 * week + i) * day + Random::Range(0, 86'400);
            game.StoreLastDayOfPlay();
            Till::UpdateSubscriptions(); // the game calls this at each start
            Player().m_LaunchDate = std::to_string(now);
            Till::CollectSubscription(membership);
        }
        EXPECT_EQ(Player().m_wallet.Cash(), atOnce + 6 * 250) << "in week " << week;
    }
}

TEST_F(Store, MembersFindTheirMissedDaysAtTheirNextVisit)
{
    Earn(eCurrency::Gold, 20);
    EXPECT_TRUE(Buys(Product("membership")));
    Player().m_LaunchDate = std::to_string(now);
    const int64_t atOnce = Player().m_wallet.Cash();
    // The first visit comes 60 days later, long after the membership's end, and must bring all six
    // missed days at once. The three visits after it must add nothing. CollectSubscription isn't
    // called here: UpdateSubscriptions alone has to pay.
    for (const int days : {60, 0, 1, 1}) {
        now += days * 86'400;
        game.StoreLastDayOfPlay();
        Till::UpdateSubscriptions();
        Player().m_LaunchDate = std::to_string(now);
        EXPECT_EQ(Player().m_wallet.Cash(), atOnce + 6 * 250) << "once";
    }
}

TEST_F(Store, MembersFindTheirDaysThoughTheClockWasAheadWhenTheyPaid)
{
    constexpr int64_t day = 86'400;
    const int64_t right = now;
    // The purchase is recorded ten days ahead of the right time. The starts on days 1 and 3 then
    // seem to come before it, and those on days 60 and 61 long after it. Only the final sum
    // matters, not which start brings the items.
    now += 10 * day;
    Earn(eCurrency::Gold, 20);
    EXPECT_TRUE(Buys(Product("membership")));
    const int64_t atOnce = Player().m_wallet.Cash();
    for (const int days : {1, 3, 60, 61}) {
        now = right + days * day;
        game.StoreLastDayOfPlay();
        Till::UpdateSubscriptions();
        Player().m_LaunchDate = std::to_string(now);
        PlayerProgressionData::Current().m_SubscriptionData.UpdateByClock();
    }
    EXPECT_EQ(Player().m_wallet.Cash(), atOnce + 6 * 250);
}

TEST_F(Store, MembersFindTheirDaysThoughNobodyElseCanBecomeOne)
{
    const StoreDataItem& membership = Product("membership");
    Earn(eCurrency::Gold, 40);
    EXPECT_TRUE(Buys(membership));
    membership.PriceEntry()->isOnSale = false;
    now += 86'400;
    EXPECT_TRUE(membership.GetItemValid())
        << "the store should still list the membership, from which the player takes the daily gift";
    EXPECT_FALSE(Till::CollectSubscription(membership).empty());
    // Eight days after the purchase nothing is left to collect, so the product disappears. The 20
    // gold left would pay for another membership, but it is off sale.
    now += 7 * 86'400;
    EXPECT_FALSE(membership.GetItemValid());
    EXPECT_FALSE(Buys(membership));
}

TEST_F(Store, MembersGetAllTheirDaysAndNoMoreByAClockThatWasAhead)
{
    constexpr int64_t day = 86'400;
    const StoreDataItem& membership = Product("membership");
    Earn(eCurrency::Gold, 80);
    for (const int timesAhead : {1, 9}) {
        EXPECT_TRUE(Buys(membership));
        // The extra minute puts the visits just after the membership's days change, and not right
        // on the boundary.
        const int64_t bought = now + 60, atOnce = Player().m_wallet.Cash();
        for (int days = 1; days <= 9; ++days) {
            if (days <= timesAhead) {
                // On such a day the clock first shows three days too many and is then put right,
                // with a collection each time: on the first day it reads day 4, then day 1. What
                // was collected early must not be paid twice, and the jump back must not cost a
                // day.
                now = bought + (days + 3) * day;
                Till::CollectSubscription(membership);
            }
            now = bought + days * day;
            Till::CollectSubscription(membership);
        }
        EXPECT_EQ(Player().m_wallet.Cash(), atOnce + 6 * 250) << timesAhead << " times ahead";
    }
}

TEST_F(Store, SomeThingsAreLockedForAWhile)
{
    StoreDataItem treat = Product("vip_treat");
    Earn(eCurrency::Gold, 100);
    EXPECT_EQ(StoreDataManager::Current().GetLock(treat)->kind, eStoreLock::VIP_PASS);
    EXPECT_FALSE(Buys(treat));
    PlatformStore::SetStore(std::make_unique<GenerousStore>(now + 30 * 86'400));
    EXPECT_TRUE(Buys(Product("vip_pass_basic")));
    PlatformStore::SetStore(nullptr);
    EXPECT_TRUE(Buys(treat));
    StoreDataItem later = Product("boosts.xp_boost_1");
    later.m_PurchaseEligibleMinXpLevel = 5;
    // Keeps the product on display below the level it needs. It is then valid and its lock names
    // level 5, but it can't be bought.
    later.m_forceDisplay_minXP = true;
    EXPECT_TRUE(later.GetItemValid());
    EXPECT_EQ(later.GetLock()->needed, 5);
    EXPECT_FALSE(Buys(later));
}

TEST_F(Store, WhatVipsBuyBringsThemPoints)
{
    GameVariables::Instance().Load();
    const VipPassManager& vip = *Player().m_vipPassManager;
    Earn(eCurrency::Gold, 100);
    EXPECT_TRUE(Buys(Product("boosts.xp_boost_1")));
    EXPECT_EQ(vip.GetCurrentVipPoints(), 0);
    PlatformStore::SetStore(std::make_unique<GenerousStore>(now + 30 * 86'400));
    EXPECT_TRUE(Buys(Product("vip_pass_basic")));
    PlatformStore::SetStore(nullptr);
    EXPECT_EQ(vip.GetCurrentVipStage(), 1) << "for the pass";
    const int64_t before = vip.GetCurrentVipPoints();
    EXPECT_TRUE(Buys(Product("vip_treat")));
    EXPECT_GT(vip.GetCurrentVipPoints(), before);
}

TEST_F(Store, MoneyNeedsAStoreOnTheDevice)
{
    constexpr int64_t day = 86'400, year = 365 * day;
    const StoreDataItem& pass = Product("vip_pass_basic");
    EXPECT_FALSE(Buys(pass));
    // Two years, so that the pass still runs when the clock jumps one year ahead below.
    PlatformStore::SetStore(std::make_unique<GenerousStore>(now + 2 * year));
    EXPECT_TRUE(Buys(pass));
    PlatformStore::SetStore(nullptr);
    VipPassManager& vip = *Player().m_vipPassManager;
    EXPECT_EQ(vip.GetActiveSubscriptionPass(), eSubscriptionVipPassType::VIP_PASS_BASIC);
    vip.CacheXpStageUp();
    RewardAnalyser::ProcessItem(ItemInfo(eItemCategory::VIP_POINTS, 0, 0, 0, 0), 310, "");
    EXPECT_TRUE(vip.GetXpLevelUp());
    EXPECT_EQ(vip.GetCurrentVipStage(), 2);
    EXPECT_EQ(vip.GetCurrentVipPoints(), 10);
    EXPECT_TRUE(vip.GetTodaysReward());

    now += year; // the clock is ahead while the player claims the reward
    EXPECT_TRUE(vip.GetTodaysReward());
    // The claim is made under a date one year ahead. Once the clock is right, it must count for
    // today, yet it must not block the rewards until that date: the next day brings one again.
    vip.ClaimTodaysReward();
    now -= year;
    EXPECT_FALSE(vip.GetTodaysReward());
    now += day;
    EXPECT_TRUE(vip.GetTodaysReward());
}

TEST_F(Store, APassGoesOnOrEndsAsThePlatformSays)
{
    constexpr int64_t day = 86'400;
    struct Renewing : GenerousStore
    {
        using GenerousStore::GenerousStore;
        void AskForRenewal(const std::string&, Answer answer) override { Purchase({}, 1, answer); }
    };
    PlatformStore::SetStore(std::make_unique<Renewing>(now + 30 * day));
    EXPECT_TRUE(Buys(Product("vip_pass_basic")));
    VipPassManager& vip = *Player().m_vipPassManager;
    // Plays one start at the present time and only then moves the clock on. The returned end is
    // what that start left, while a check after the call sees the later day. The condition given
    // to RunFramesUntil never holds, so it just lets frames pass in which an answer can arrive.
    auto startAfter = [&](int days) {
        game.StoreLastDayOfPlay();
        Player().m_LaunchDate = std::to_string(now);
        Till::UpdateSubscriptions();
        RunFramesUntil([] { return false; }, 0.05);
        now += days * day;
        return vip.GetSubscriptionEndTime();
    };
    const int64_t ends = vip.GetSubscriptionEndTime();
    EXPECT_TRUE(vip.GetTodaysReward());
    EXPECT_EQ(startAfter(31), ends);
    EXPECT_FALSE(vip.GetTodaysReward()) << "its time is over";
    EXPECT_EQ(startAfter(1), ends) << "the clock may be wrong today";
    // The platform now names day 60, counted from the purchase, instead of day 30. The start on
    // day 32 takes this over, and on day 33 there is a reward again.
    PlatformStore::SetStore(std::make_unique<Renewing>(ends + 30 * day));
    EXPECT_EQ(startAfter(1), ends + 30 * day);
    EXPECT_TRUE(vip.GetTodaysReward()) << "renewed at the first start after its end";
    // This start is on day 33 and leaves the clock on day 72, past the new end, with no store to
    // ask from then on. The result of the start on day 72 isn't checked; at the one on day 73 the
    // pass must be gone, which -1 expresses.
    EXPECT_EQ(startAfter(39), ends + 30 * day);
    PlatformStore::SetStore(nullptr);
    startAfter(1);
    EXPECT_EQ(startAfter(1), -1);
    EXPECT_EQ(vip.GetActiveSubscriptionPass(), eSubscriptionVipPassType::NONE);
}

TEST_F(Store, ASeasonPassIsForThoseWhoPlayEvents)
{
    constexpr int64_t day = 86'400;
    GameVariables::Instance().Load();
    EXPECT_FALSE(Buys(Product("kravix_pass"))) << "this device has no such store";
    PlatformStore::SetStore(std::make_unique<GenerousStore>(now + 30 * day));
    EXPECT_TRUE(Buys(Product("kravix_pass")));
    PlatformStore::SetStore(nullptr);
    // Buying the pass isn't enough: at the player's present level it doesn't count yet, and at
    // level 3 it does. In between, the usual rest and filling times can be measured for
    // comparison.
    EXPECT_FALSE(PlayerData::HasSeasonPass());
    const auto owned = COwnedCharacter::Make(eCharacterNames::Titan, eRarity::STAR_1);
    const auto restsFor = [&] {
        owned->SetPVPCoolDownTimer(30, now, 1.0f);
        return static_cast<double>(owned->m_PVPCoolDownTimer.m_TimeInSeconds - now);
    };
    const double usualRest = restsFor();
    const auto fillsIn = [&](eEnergyMode mode) {
        return Player().m_PlayerModeEnergy.GetModeSpecificEnergy(mode).EnergyFillingSecs();
    };
    const int usual = fillsIn(eEnergyMode::DEFAULT), ofAlliance = fillsIn(eEnergyMode::ALLIANCE_EVENTS);
    Player().m_XpLevels.m_CurrentXpLevel = 3;
    EXPECT_TRUE(PlayerData::HasSeasonPass());
    EXPECT_NEAR(restsFor(), 0.75 * usualRest, 1.0) << "as those read who rest";
    EXPECT_LT(fillsIn(eEnergyMode::DEFAULT), usual) << "as it is sold";
    EXPECT_LT(fillsIn(eEnergyMode::ALLIANCE_EVENTS), ofAlliance);
    EXPECT_GT(PlayerInventory::GetSeasonPassInventoryMaxCount(20), 20);
    for (const int days : {31, 1, 1}) { // several days, since the clock may be wrong on a single one
        now += days * day;
        game.StoreLastDayOfPlay();
        Player().m_LaunchDate = std::to_string(now);
        Till::UpdateSubscriptions();
        RunFramesUntil([] { return false; }, 0.05);
    }
    EXPECT_FALSE(PlayerData::HasSeasonPass());
}

TEST_F(Store, WhatIsOnlyThereForATimeSaysHowLong)
{
    // Before the release secondsLeft counts down to the opening, here 100. During the sale it
    // counts down to the end: 300 - 150 = 150. After 301 seconds the product is no longer valid.
    StoreDataItem product = Product("boosts.xp_boost_1");
    product.m_eItemTimerType = eItemTimerType::VISIBILITY;
    product.m_ReleaseTime = now + 100;
    product.m_EndTime = now + 300;
    EXPECT_TRUE(product.GetItemValid());
    EXPECT_FALSE(product.CurrentSale().isOpen);
    EXPECT_EQ(product.CurrentSale().secondsLeft, 100);
    now += 150;
    EXPECT_TRUE(product.CurrentSale().isOpen);
    EXPECT_EQ(product.CurrentSale().secondsLeft, 150);
    now += 151;
    EXPECT_FALSE(product.GetItemValid());
}

TEST_F(Store, ABasketIsThereWhileEverythingInItIs)
{
    EXPECT_TRUE(InitializeGameBalancing());
    const BasketItem* basket = Baskets::Active();
    ASSERT_TRUE(basket);
    EXPECT_THAT(Baskets::GetBasketItemsList(*basket),
                ElementsAre(&Product("item_bundle.bundle_1"), &Product("cash_chest")));
    Earn(eCurrency::Gold, 100);
    // The bundle can be bought only once, so one of the basket's two products is now missing, and
    // the whole basket goes with it.
    EXPECT_TRUE(Buys(Product("item_bundle.bundle_1")));
    EXPECT_FALSE(Baskets::Active());
}

TEST_F(Store, TheStepsOfAChainComeOneAfterAnother)
{
    DataFiles files;
    files.Deliver("StoreData/store_data.txt",
                  R"({"m_StoreSectionList": [{"m_StoreSectionID": "a", "m_StoreSectionGroup": [
        {"m_StoreDataItemList": [{"m_ItemID": "com.quovanegames.kravix.gacha.main_event", "m_ItemCategory": 7, "m_subType1": 6},
        {"m_ItemID": "com.quovanegames.kravix.of_the_chain", "m_ItemCategory": 4, "m_subType1": 1}, {"m_ItemID": "chain",
        "m_ItemCategory": 45, "m_chainedOfferItemDataList": [{"m_BundleID": "com.quovanegames.kravix.gacha.main_event"},
        {"m_BundleID": "com.quovanegames.kravix.of_the_chain", "m_Quantity": 500, "m_Currency": 0, "m_Price": 3}]}]}]}]})");
    // Product looks in the current manager, so a new one takes its place, and it reads the
    // catalogue delivered above. There the third product lists the other two as its steps, the
    // first of which opens the second.
    game.Make<StoreDataManager>().InitializeNow();
    Earn(eCurrency::Gold, 100);
    EXPECT_FALSE(Buys(Product("of_the_chain")));
    EXPECT_TRUE(Buys(Product("gacha.main_event")));
    // Costs what the chain of offers says, since the list of prices lacks this product.
    EXPECT_TRUE(Buys(Product("of_the_chain")));
    EXPECT_EQ(Player().m_wallet.Gold(), 100 - 10 - 3);
    EXPECT_EQ(Player().m_wallet.Cash(), 500);
    EXPECT_FALSE(Buys(Product("gacha.main_event")));
}

TEST_F(Store, PricesTellMoreThanTheCatalogue)
{
    StoreDataItem product = Product("boosts.xp_boost_1");
    PricingItem entry;
    // Fields are told apart by their place between the semicolons. In Extra_1 the third is the
    // timer, the fifth the end, the seventh the tag and the eighth the limit. In Extra_2 the sixth
    // is the weekday, the seventh the rarity and the tenth the tiers, where "TIER1, 2" means both
    // TIER1 and TIER2.
    entry.SetExtra("Extra_1", "-1;NO;PRICE_DISCOUNT;5;9;;New!;3;2;;NO");
    entry.SetExtra("Extra_2", "PU;10;0;;;Friday;STAR_3;;;TIER1, 2");
    EXPECT_TRUE(StoreExtras::Apply(product, entry));
    EXPECT_EQ(product.m_eItemTimerType, eItemTimerType::PRICE_DISCOUNT);
    EXPECT_EQ(product.m_EndTime, 9);
    EXPECT_EQ(product.m_CustomTag, "New!");
    EXPECT_EQ(product.m_PurchaseLimitCount, 3);
    EXPECT_EQ(product.m_dayOfWeek, WeekDays::Friday);
    EXPECT_EQ(product.m_charRarity, 2);
    EXPECT_THAT(product.countryTierList, ElementsAre(eTierOfCountry::TIER1, eTierOfCountry::TIER2));
    product.m_IsFeatured = product.m_IsAvailableOnAds = true;
    entry.SetExtra("Extra_1", "-1;;NONE;5;9;;;3;2;;");
    entry.SetExtra("Extra_2", ";;;;;;;;;;;;;;TITLE_OF_TOMORROW;");
    entry.SetExtra("Extra_3", ";;A_PASS_OF_TOMORROW");
    EXPECT_TRUE(StoreExtras::Apply(product, entry)) << "what this version doesn't know takes no product away";
    EXPECT_FALSE(product.m_IsFeatured || product.m_IsAvailableOnAds);
    EXPECT_EQ(product.m_CustomTag, "");
    EXPECT_EQ(product.ShowOnTitle, -1);
    // Unlike an unknown title or pass, an unknown timer makes Apply fail, and so does an Extra_1
    // that stops after three fields.
    entry.SetExtra("Extra_1", "-1;NO;SOMETIMES;5;9;;New!");
    EXPECT_FALSE(StoreExtras::Apply(product, entry));
    entry.SetExtra("Extra_1", "-1;NO;NONE");
    EXPECT_FALSE(StoreExtras::Apply(product, entry));
}

TEST_F(Store, AServerAddsAndMovesSections)
{
    StoreDataManager store;
    store.InitializeNow();
    // A section whose ID exists already moves to the given index, so "special" goes from 2 to 1. A
    // new ID adds a section, and the index 99, far beyond the end, puts it last.
    store.MergeLiteFileData(R"({"m_StoreSectionList": [{"m_StoreSectionID": "special", "m_StoreSectionIndex": 1},
                                {"m_StoreSectionID": "new", "m_StoreSectionIndex": 99}]})");
    std::vector<std::string> names;
    for (const StoreSection& section : store.Sections()) names.push_back(section.m_StoreSectionID);
    EXPECT_THAT(names, ElementsAre("featured", "special", "wrestlers", "gear", "style", "k_STORE_MISC", "new"));
    store.MergeLiteFileData("nonsense");
    EXPECT_EQ(store.Sections().size(), 7u);
}

TEST_F(Store, LeavesOutWhatANewerGameMayKnow)
{
    DataFiles files;
    // Both products are well formed, but the game has no tier 77. Only that product may be
    // dropped, not the section or the product beside it.
    files.Deliver("StoreData/store_data.txt",
                  R"({"m_StoreSectionList": [{"m_StoreSectionID": "a", "m_StoreSectionGroup": [{"m_StoreDataItemList": [
        {"m_ItemID": "cash", "m_ItemCategory": 4, "m_subType1": 1},
        {"m_ItemID": "of_tier_77", "m_ItemCategory": 3, "m_subType1": 77}]}]}]})");
    auto& store = game.Make<StoreDataManager>();
    store.InitializeNow();
    EXPECT_TRUE(store.GetStoreDataItem("cash"));
    EXPECT_FALSE(store.GetStoreDataItem("of_tier_77"));
}

TEST_F(Store, SomeThingsBecomeDearerEachTime)
{
    const PriceTables& prices = PriceTables::Current();
    // The numbers are those bought so far, those wanted now, and the base price. The second call
    // adds up the second and the third purchase, 350 together. After ten purchases the next one
    // costs three times the base. The last call shows a price that doesn't rise: 2 * 100 = 200.
    EXPECT_EQ(prices.GetIncrementalCost("DEARER", 0, 1, 100.0f), 100.0f);
    EXPECT_EQ(prices.GetIncrementalCost("DEARER", 1, 2, 100.0f), 350.0f);
    EXPECT_EQ(prices.GetIncrementalCost("DEARER", 10, 1, 100.0f), 300.0f);
    EXPECT_EQ(prices.GetIncrementalCost("", 10, 2, 100.0f), 200.0f);
    // Blanks and small letters in a country's code don't matter, and an unknown code falls back to
    // DEFAULT.
    EXPECT_EQ(prices.GetContryTier(" de"), eTierOfCountry::TIER1);
    EXPECT_EQ(prices.GetContryTier("XX"), eTierOfCountry::DEFAULT);
}
