// The store's screens.
#include "core/helpers/Utility.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "items/tables/Boosts.h"
#include "items/tables/Gacha.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/frame/NavigationBadges.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupCurrencyInfo.h"
#include "screens/frame/PanelPopupCurrencyInfoObject.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/home/PanelPopupEula.h"
#include "screens/loot/PanelPopupOwnedItem.h"
#include "screens/store/PanelChainedOfferObject.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/PanelMenuStoreItem.h"
#include "screens/store/PanelMenuStoreItemContainerInfoObject.h"
#include "screens/store/PanelMenuStoreItemInfoObject.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/PanelPopupStoreBundleChoice.h"
#include "screens/store/PanelPopupStoreBundleInfo.h"
#include "screens/store/PanelPopupStoreBundleItemObject.h"
#include "screens/store/PanelPopupStoreChainedOffers.h"
#include "screens/store/PanelPopupSubscriptionInfo.h"
#include "screens/store/StoreWords.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuItems.h"
#include "screens/team/popups/PanelPopupTitleOffer.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <cmath>
#include <gmock/gmock.h>

// Plays through the store as a player would and then checks the wallet, the inventory and the
// words on the screen. A test first starts a whole game, goes to a shelf with ChooseTab, and reads
// the tiles there through Products or Product. It then opens or buys something and answers a
// question about gold with SayYes. The waits between these steps belong to the scenario, because
// menus and popups need frames to open, close and accept a press. The tests reach their state
// through shared objects such as PlayerData, PopupManager and the scene, so values for the player
// are set after the start and before the step that reads them.
class StoreScreen : public GameTest
{
protected:
    // Starts the game itself, so a test must call it before it touches PlayerData or looks for
    // components. A replaced clock is the exception: it is set first, so that the store already
    // opens at that time.
    void Enter()
    {
        StartGame();
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORE);
        UiPlayer::RunSeconds(1.0f);
    }
    // Sends the event for the tab instead of clicking on it, and waits for the shelf to change.
    // Tests fetch Products again afterwards, since a list from before describes the earlier shelf.
    static void ChooseTab(int tab)
    {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        UiPlayer::RunSeconds(0.3f);
    }
    // Reads the tiles that exist at this moment, in the order of the search, so front() stands for
    // the first product of the current tab. The pointers don't own the tiles, and the store screen
    // must exist in the scene.
    static std::vector<PanelMenuStoreItem*> Products()
    {
        return Scenes::FindComponent<PanelMenuStore>()->objGroups->GetAllInChildren<PanelMenuStoreItem>();
    }
    /// The first product on the shelves that meets the condition.
    static StoreDataItem Product(const std::function<bool(const StoreDataItem&)>& isWanted)
    {
        // Returns a copy of the item, so a test can keep it while the tiles change or the tab is
        // left.
        for (const PanelMenuStoreItem* tile : Products())
            if (isWanted(tile->Item())) return tile->Item();
        // ASSERT can't be used in a function that returns a value. So the test is marked as failed
        // here but goes on with an empty item.
        ADD_FAILURE() << "there is no such product";
        return {};
    }
    // Credits the wallet directly, without a purchase or reward popup. Tests that compare balances
    // must read the starting value after this call.
    static void Earn(eCurrency currency, int amount)
    {
        PlayerData::Current().m_wallet.AttemptCredit(currency, amount, "");
    }
    // Asks the popup manager anew at each call. The result counts as false when there is no such
    // popup, which is how the tests check both that one has opened and that none has.
    template <class T> static Ref<T> Popup() { return PopupManager::GetInstance()->GetPopup<T>(); }
    /// Confirms the question whether to spend gold.
    static void SayYes()
    {
        UiPlayer::RunSeconds(0.8f); // a price must be visible for a moment before it can be paid
        // The question is optional. Where none has opened, the click is skipped and only the waits
        // remain, so this also serves purchases that don't ask. The second wait gives the reward
        // time to appear.
        if (const auto question = Popup<PanelPopupBuy>()) UiPlayer::Click(*question, "buttonRight");
        UiPlayer::RunSeconds(1.0f);
    }
};

/// An offer that comes each week must be marked as new each time.
TEST_F(StoreScreen, AnOfferThatComesAgainIsNewAgain)
{
    // The number is 20,816 whole days since 1970 plus 43,200 seconds, which is noon in UTC. The
    // minute that is added further down therefore stays within the same day.
    double now = 1'798'545'600.0; // a Tuesday, on which an offer runs that comes each week
    // The clock refers to the local variable, so adding to it moves the game's time without
    // setting the clock again.
    DateTime::SetClock([&now] { return DateTime::FromUnixSeconds(now); });
    Enter();
    const auto news = [] { return NavigationBadges::CountFor(NavigationState::STORE); };
    const int before = news();
    // A visit to a tab marks its products as seen, which lowers the count on the store's badge.
    for (int tab : {1, 2, 3, 4, 5}) ChooseTab(tab);
    const int seen = news();
    EXPECT_LT(seen, before);
    now += 60.0;
    EXPECT_EQ(news(), seen);
    // Seven days of 86,400 seconds lead to the same weekday and hour. No tab is visited in
    // between, so a higher count must come from time alone.
    now += 7 * 86'400.0;
    EXPECT_GT(news(), seen);
    // Takes the clock away before the variable that it refers to goes out of scope. The checks
    // above are EXPECT and not ASSERT, so a failed one doesn't skip this line.
    DateTime::SetClock({});
}

// Buys the first product of tab 1 through its window and then opens it again. The same product
// must be described differently once the player owns the wrestler.
TEST_F(StoreScreen, SellsWrestlers)
{
    Enter();
    Earn(eCurrency::Gold, 200);
    UiPlayer::Picture("store_best");
    // Must be read before the loop, since choosing the tabs is what lowers it.
    const int news = NavigationBadges::CountFor(NavigationState::STORE);
    for (int tab : {1, 2, 3, 4, 5}) {
        ChooseTab(tab);
        UiPlayer::Picture("store_" + std::to_string(tab));
        // Scrolls to the far end on the x axis, so that the picture with the suffix b shows the
        // tiles that don't fit into the first one.
        Scenes::FindComponent<PanelMenuStore>()->scrollGroups->SetProgress({1.0f, 0.0f});
        UiPlayer::RunSeconds(0.1f);
        UiPlayer::Picture("store_" + std::to_string(tab) + "b");
    }
    // fewer products are marked as new, since the player has seen all tabs
    EXPECT_LT(NavigationBadges::CountFor(NavigationState::STORE), news);
    // The loop has ended on tab 5, and Products reads whatever shelf is shown.
    ChooseTab(1);
    const size_t known = PlayerData::Current().m_ownedCharacters.size();
    Products().front()->OnButton_Info();
    UiPlayer::RunSeconds(0.8f);
    const auto popup = Popup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("store_wrestler");
    UiPlayer::Click(*popup, "buttonCost");
    SayYes();
    EXPECT_TRUE(Popup<PanelPopupItemReward>());
    UiPlayer::Picture("store_bought");
    EXPECT_EQ(PlayerData::Current().m_ownedCharacters.size(), known + 1);
    // The reward has to be gone before the product is opened a second time. The wait lets it
    // finish closing.
    Popup<PanelPopupItemReward>()->ClosePopup(true);
    UiPlayer::RunSeconds(1.0f);
    Products().front()->OnButton_Info();
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("store_wrestler_again");
    EXPECT_THAT(UiPlayer::TextOf(*Popup<PanelPopupStoreItemInfo>(), "labelAbility"), testing::HasSubstr("second copy"));
}

// Buys a loot case for gold and expects the reward popup to carry the title of the case itself, so
// the purchase alone already leads to the opening.
TEST_F(StoreScreen, SendsNobodyElsewhereToOpenACaseThatOpensAtOnce)
{
    Enter();
    Earn(eCurrency::Gold, 2000);
    // Both conditions are needed: a case that is free or costs another currency would not go
    // through the question about gold, nor use the gold earned above.
    const auto isCase = [](const PanelMenuStoreItem* tile) {
        return tile->Item().m_ItemCategory == eItemCategory::GACHA && tile->Item().CostOf(1).Type == eCurrency::Gold;
    };
    // Stays empty if no tab has such a case, and the check after the loop then ends the test
    // before the value is read.
    std::optional<StoreDataItem> lootCase;
    for (int tab = 0; tab < 6 && !lootCase; ++tab) {
        ChooseTab(tab);
        // The list needs a name, because the iterator that find_if returns points into it and
        // would dangle if the list were a temporary.
        const auto products = Products();
        if (const auto found = std::ranges::find_if(products, isCase); found != products.end())
            lootCase = (*found)->Item();
    }
    ASSERT_TRUE(lootCase);
    const auto offer = Popups::Open<PanelPopupStoreItemInfo>(*lootCase);
    UiPlayer::RunSeconds(0.8f);
    UiPlayer::Click(*offer, "buttonCost");
    SayYes();
    const auto bought = Popup<PanelPopupItemReward>();
    ASSERT_TRUE(bought);
    UiPlayer::Picture("store_case");
    EXPECT_EQ(UiPlayer::TextOf(*bought, "ItemName"), PanelMenuItemObject::GetTitle(lootCase->Info()));
}

/// Only popups that name a price may take gold. GameTest checks in all tests that no other press does.
TEST_F(StoreScreen, IsNotTheOnlyOneThatAsksBeforeItTakesGold)
{
    Enter();
    Earn(eCurrency::Gold, 500);
    // Waits before it searches, since the callers have only just asked for the screen and its rows
    // need frames to appear. It returns the first row that is found.
    const auto row = [] {
        UiPlayer::RunSeconds(1.0f);
        return Ref<Component>(Scenes::FindComponent<PanelMenuItemSelectObject>());
    };
    const auto offer = std::make_shared<TitleMatchOfferItem>(TitleMatchOfferItem{
        .CostBase = 30, .CostTotal = 20, .RewardsItemList = {{eItemCategory::CURRENCY, 1, 0, 250}}});
    // Describes one place that sells for gold: open brings up the seller and returns the component
    // on which the named button is pressed. The name labels failures and pictures.
    struct Place
    {
        const char *name, *button;
        std::function<Ref<Component>()> open;
    };
    // The functions run one at a time inside the loop, since opening one place leaves the screen
    // of the one before. In the entry for energy, the comma makes Show run first and then returns
    // the row.
    const Place places[] = {
        {"drinks", "buttonBuy",
         [&] {
             PanelMenuItems::Show(0, &PlayerData::Current().m_teamSystem->m_pveStoryTeam, eItemsState::BOOST);
             const Ref<Component> drink = row();
             UiPlayer::Click(*drink, "buttonBuy"); // buys one of the boosts, which are drinks
             return drink;
         }},
        {"energy", "buttonBuy", [&] { return PanelMenuEnergy::Show(eEnergyMode::DEFAULT), row(); }},
        {"title", "buttonCost", [&] { return Ref<Component>(Popups::Open<PanelPopupTitleOffer>(offer, true).Get()); }}};
    const PlayerWallet& wallet = PlayerData::Current().m_wallet;
    for (const Place& place : places) {
        SCOPED_TRACE(place.name);
        // Read before the place is opened, so the first comparison below also proves that opening
        // it, including the extra press for the drinks, took no gold.
        const int64_t before = wallet.Gold();
        const Ref<Component> seller = place.open();
        UiPlayer::RunSeconds(0.5f);
        // The order matters. The first answer declines, and the comparison at the start of the
        // second round proves that this cost nothing. The second answer accepts, and only then
        // must the balance be lower.
        for (const char* answer : {"buttonLeft", "buttonRight"}) {
            EXPECT_EQ(wallet.Gold(), before);
            UiPlayer::Click(*seller, place.button);
            UiPlayer::RunSeconds(0.5f);
            ASSERT_TRUE(Popup<PanelPopupBuy>());
            UiPlayer::Picture(std::string("gold_") + place.name);
            UiPlayer::Click(*Popup<PanelPopupBuy>(), answer);
            UiPlayer::RunSeconds(0.5f);
        }
        EXPECT_LT(wallet.Gold(), before);
    }
}

/// Gold can't be bought in the store, so the popup tells where it comes from.
TEST_F(StoreScreen, TellsWhereMissingGoldComesFrom)
{
    Enter();
    // The test earns no gold, so a price of 8,000 is out of reach. The offer is shared with the
    // popup, which lets the test ask the same object afterwards whether it is still valid.
    const auto offer = std::make_shared<TitleMatchOfferItem>(TitleMatchOfferItem{
        .CostBase = 9000, .CostTotal = 8000, .RewardsItemList = {{eItemCategory::CURRENCY, 1, 0, 250}}});
    const auto popup = Popups::Open<PanelPopupTitleOffer>(offer, true);
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("offer_too_dear");
    EXPECT_FALSE(popup->buttonStore->IsActive());
    UiPlayer::Click(*popup, "buttonCost");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("offer_lacks_gold");
    ASSERT_TRUE(Popup<PanelPopupOk>());
    EXPECT_THAT(UiPlayer::TextOf(*Popup<PanelPopupOk>(), "labelInfo"), testing::HasSubstr(Texts::Get("k_SOURCE_Gold")));
    UiPlayer::Click(*Popup<PanelPopupOk>(), "buttonCenter");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("offer_still_there");
    EXPECT_TRUE(offer->Valid());
    EXPECT_TRUE(Popup<PanelPopupTitleOffer>())
        << "the offer should stay open, since the player may have enough gold later";
}

// Takes the free first step of a chain of five and then buys the next three, pressing the steps
// with a gamepad. It also checks that a locked step does nothing and that the chain comes back
// after each reward.
TEST_F(StoreScreen, LeadsAGamepadAlongARoadOfOffers)
{
    Enter();
    PadPlayer player;
    ChooseTab(2);
    for (PanelMenuStoreItem* tile : Products())
        if (tile->Item().m_ItemCategory == eItemCategory::CHAINED_OFFER) player.Click(*tile->objButton);
    UiPlayer::RunSeconds(0.5f);
    // This reference is kept for the whole test. It turns false if the window is destroyed, and
    // the later check after the first reward relies on that.
    const auto chain = Popup<PanelPopupStoreChainedOffers>();
    ASSERT_TRUE(chain);
    const auto steps = chain->Object().GetAllInChildren<PanelChainedOfferObject>();
    ASSERT_EQ(steps.size(), 5u);
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    // Taken before the first press, so that it serves two checks: the locked step leaves it
    // unchanged, and the free step raises it by exactly 150.
    const int64_t cash = wallet.Cash();
    EXPECT_FALSE(steps[0]->objButton->Get<Button>()->plate->IsGrey()) << "nobody would press it";
    player.Click(*steps[1]->objButton); // the second item can't be bought before the first one was taken
    EXPECT_EQ(wallet.Cash(), cash);
    player.Click(*steps[0]->objButton); // the first item in the chain of offers is free
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(wallet.Cash(), cash + 150);
    ASSERT_TRUE(Popup<PanelPopupItemReward>());
    Popup<PanelPopupItemReward>()->OnButton_Close();
    UiPlayer::RunSeconds(2.0f);
    ASSERT_TRUE(chain) << "the player should come back to the chain of offers";
    EXPECT_TRUE(steps[0]->checkMark->IsActive());
    EXPECT_FALSE(steps[1]->lockeditem->IsActive());
    UiPlayer::Picture("store_road");
    // The cash and the gold together must cover the next three steps. They are earned only now, so
    // that the comparisons of cash above aren't disturbed.
    Earn(eCurrency::Cash, 250);
    Earn(eCurrency::Gold, 6);
    // The indices count from 0, so 1, 2 and 3 are the second to the fourth step, and the message
    // adds 1 to name them. The fifth step is left alone.
    for (const size_t step : {1, 2, 3}) {
        player.Click(*steps[step]->objButton);
        UiPlayer::RunSeconds(0.5f);
        if (const auto question = Popup<PanelPopupBuy>()) player.Click(UiPlayer::Find(*question, "buttonRight"));
        UiPlayer::RunSeconds(1.0f);
        // Asks for the active popup and not just for an existing one, because the chain of offers
        // is still open as well and the reward must be the one in front.
        ASSERT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupItemReward>()) << "after step " << step + 1;
        Popup<PanelPopupItemReward>()->OnButton_Close();
        UiPlayer::RunSeconds(2.0f);
    }
    // The base class doesn't remove input devices when a test ends, so the gamepad is taken away
    // here before another test starts its game.
    Input::RemoveAll();
}

// Presses Enter three times in a window for a product. The first press only puts the frame on the
// price, the second comes two frames later and must do nothing, and the third comes after a second
// and buys.
TEST_F(StoreScreen, SellsWithEnterOnlyInAWindowThatThePlayerHasOpened)
{
    Enter();
    Earn(eCurrency::Cash, 1000);
    ChooseTab(3);
    // Read after the cash was earned, so the later comparisons show only what the store takes.
    const int64_t cash = PlayerData::Current().m_wallet.Cash();
    KeyPlayer keys;
    keys.Click(Products().front()->Object());
    UiPlayer::RunSeconds(1.0f);
    const auto popup = Popup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(popup);
    keys.Press(Key::Enter);
    EXPECT_EQ(MenuKeyboard::GetInstance()->Framed(), popup->buttonCost.Get());
    UiPlayer::RunFrames(2);
    // Searches from the root of the UI, not just in the popup. Only the end of the text is
    // compared, which leaves the price in front of it open.
    EXPECT_THAT(UiPlayer::TextOf(UiRoot::Get(), "labelCost"), testing::EndsWith(" Cash: press Enter again"));
    keys.Press(Key::Enter);
    EXPECT_EQ(PlayerData::Current().m_wallet.Cash(), cash)
        << "Enter has bought something before the player could see which button is framed";
    UiPlayer::RunSeconds(1.0f);
    keys.Press(Key::Enter);
    EXPECT_LT(PlayerData::Current().m_wallet.Cash(), cash);
    Input::RemoveAll();
}

// Opens the same product in two ways. In the first round the window answers the click; in the
// second it is closed and opens again without one. Enter may frame the price only in the first
// case.
TEST_F(StoreScreen, EnterFramesThePriceOnlyInAWindowThatTheMouseHasOpened)
{
    Enter();
    Earn(eCurrency::Cash, 1000);
    ChooseTab(3);
    KeyPlayer keys;
    for (const bool isAskedFor : {true, false}) {
        UiPlayer::Click(Products().front()->Object());
        if (!isAskedFor) { // the player closes the window, and it opens again by itself soon after the player's click
            Popup<PanelPopupStoreItemInfo>()->ClosePopup(true);
            // The wait is kept short, so that the window reopens while the player's click is still
            // recent. That is the case in which the two could be confused.
            UiPlayer::RunSeconds(0.3f);
            Products().front()->OnButton_Info();
        }
        UiPlayer::RunSeconds(1.0f);
        const auto popup = Popup<PanelPopupStoreItemInfo>();
        ASSERT_TRUE(popup);
        keys.Press(Key::Enter);
        // One comparison serves both rounds: the framed button must be the price when the window
        // was asked for, and must be something else or nothing when it wasn't.
        EXPECT_EQ(MenuKeyboard::GetInstance()->Framed() == popup->buttonCost.Get(), isAskedFor);
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(1.0f);
    }
    Input::RemoveAll();
}

// Opens the chain with the keyboard and then presses nothing but Enter until the second item is
// paid for, which shows that the frame moves on by itself through the reward and back.
TEST_F(StoreScreen, LeadsEnterAloneAlongARoadOfOffers)
{
    Enter();
    ChooseTab(2);
    Earn(eCurrency::Cash, 250);
    // The free first item adds 150 cash, as the test with the gamepad checks. The balance
    // therefore falls below this value only after a payment of more than 150.
    const int64_t cash = PlayerData::Current().m_wallet.Cash();
    KeyPlayer keys;
    for (const PanelMenuStoreItem* tile : Products())
        if (tile->Item().m_ItemCategory == eItemCategory::CHAINED_OFFER) keys.Click(*tile->objButton);
    // whether the player has paid for the second item in the chain of offers; the first one is free
    const auto isPaid = [=] { return PlayerData::Current().m_wallet.Cash() < cash; };
    // The limit of eight presses turns a frame that gets stuck into a failure instead of an
    // endless loop. The wait comes before each press, since a button must have been visible for a
    // moment before Enter uses it.
    for (int press = 0; press < 8 && !isPaid(); ++press) {
        UiPlayer::RunSeconds(2.0f);
        keys.Press(Key::Enter);
    }
    EXPECT_TRUE(isPaid());
    Input::RemoveAll();
}

// Leaves the store twice for the loot screen. Going back must keep the place to which the player
// had scrolled, while entering the store anew must begin at the start of the shelf.
TEST_F(StoreScreen, LooksAsBeforeWhenACaseWasOpened)
{
    using enum UIManager::MenuState;
    Enter();
    const auto* store = Scenes::FindComponent<PanelMenuStore>();
    store->scrollGroups->SetProgress({1.0f, 0.0f});
    // The order of the pairs matters: the first round keeps the shelf at 1, so the second round
    // really has to move it to 0. The other way round, the second check would start from a shelf
    // already at 0.
    for (const auto& [isBack, place] : {std::pair(true, 1.0f), std::pair(false, 0.0f)}) {
        UIManager::OnMenuUITransitionEvent(LOOT);
        UiPlayer::RunSeconds(1.0f);
        isBack ? UIManager::GoBack() : UIManager::OnMenuUITransitionEvent(STORE);
        UiPlayer::RunSeconds(1.0f);
        EXPECT_NEAR(store->scrollGroups->Progress().x, place, 0.01f);
    }
}

// Visits each screen, jumps from there to a tab of the store and presses Back, which must lead to
// that screen and not always to the home menu.
TEST_F(StoreScreen, LeadsBackToTheScreenBefore)
{
    using enum UIManager::MenuState;
    StartGame();
    // Set before the first visit, since some of these screens, such as the events, open only from
    // a certain level on.
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    for (const UIManager::MenuState place :
         {SQUAD, STORY, VERSUS, EVENTS, VEXHOLD, LOOT, OBJECTIVES, COLLECTION, HOME}) {
        SCOPED_TRACE(EnumText(place));
        UIManager::OnMenuUITransitionEvent(place);
        UiPlayer::RunSeconds(1.0f);
        // With a popup open, Back would close the popup and not leave a screen, which would spoil
        // the count of steps below. At most five are closed, so a popup that won't go away can't
        // hang the test.
        for (int i = 0; i < 5 && PopupManager::GetInstance()->GetPopupActive(); ++i) {
            UIManager::GetInstance()->OnInput_Back(); // closes the screen's explanation
            UiPlayer::RunSeconds(0.5f);
        }
        PanelMenuStore::ShowStoreTab(1);
        UiPlayer::RunSeconds(1.0f);
        // Ends the test if the store didn't open, since Back would then start from the wrong
        // screen and the next check would mean nothing.
        ASSERT_EQ(UIManager::GetStateMenu(), STORE);
        UIManager::GetInstance()->OnInput_Back();
        UiPlayer::RunSeconds(1.0f);
        EXPECT_EQ(UIManager::GetStateMenu(), place);
    }
}

// Tests the exact limit of what a player can afford: one gold less than the price brings a
// message, and the exact price buys.
TEST_F(StoreScreen, SaysWhatIsMissing)
{
    Enter();
    ChooseTab(2);
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    const StoreDataItem bundle = Products().front()->Item();
    const int64_t price = static_cast<int64_t>(bundle.CostOf(1).Amount);
    // Empties the wallet first, so that the balance is known exactly. With a price of 20, the
    // player then has 19 for the first press and 20 for the second, and must end with 0.
    wallet.AttemptDebit(eCurrency::Gold, static_cast<int>(wallet.Gold()), "");
    Earn(eCurrency::Gold, static_cast<int>(price) - 1);
    UiPlayer::Click(*Products().front(), "objButton");
    UiPlayer::RunSeconds(0.5f);
    ASSERT_TRUE(Popup<PanelPopupOk>());
    UiPlayer::Picture("store_short");
    Popup<PanelPopupOk>()->ClosePopup(true);
    Earn(eCurrency::Gold, 1);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*Products().front(), "objButton");
    SayYes();
    EXPECT_TRUE(Popup<PanelPopupItemReward>());
    EXPECT_EQ(wallet.Gold(), 0);
    // The item was copied before the purchase, so the answer has to come from the recorded
    // purchases and not from a number stored in the copy.
    EXPECT_EQ(bundle.PurchasesLeft(), 0);
}

/// A player wants what only VIPs can buy. Every button on the way leads somewhere, although this device has no store
/// that takes money.
TEST_F(StoreScreen, TellsWhatVipsHaveAndWhatThatCosts)
{
    Enter();
    // Events open at this level, and with them the products for VIPs.
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ChooseTab(2);
    const StoreDataItem treat =
        Product([](const StoreDataItem& it) { return it.m_RequieredVipPass != eSubscriptionVipPassType::NONE; });
    // Tries to buy without a pass. The expected answer is a message whose middle button leads to
    // the VIP hub, not the usual question about the price.
    PanelMenuStore::OnStoreAttemptPurchase(treat, 1, treat.CostOf(1));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("store_for_vips");
    UiPlayer::Click(*Popup<PanelPopupOk>(), "buttonCenter");
    UiPlayer::RunSeconds(0.5f);
    const auto hub = Popup<PanelPopupVipHub>();
    ASSERT_TRUE(hub);
    UiPlayer::Picture("store_vip_hub");
    UiPlayer::Click(*hub, "ObjBuyButton");
    UiPlayer::RunSeconds(1.0f);
    const auto pass = Popup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(pass);
    UiPlayer::Picture("store_vip_pass");
    UiPlayer::Click(*pass, "buttonCost");
    UiPlayer::RunSeconds(0.5f);
    const auto terms = Popup<PanelPopupSubscriptionInfo>();
    ASSERT_TRUE(terms);
    UiPlayer::Picture("store_vip_terms");
    terms->OnButton_eula();
    UiPlayer::RunSeconds(0.5f);
    ASSERT_TRUE(Popup<PanelPopupEula>());
    // The terms stay open beneath this window, and the test goes on with them. So it must be
    // closed first.
    Popup<PanelPopupEula>()->ClosePopup(true);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(*terms, "buttonSubscribe");
    UiPlayer::RunSeconds(0.5f);
    ASSERT_TRUE(Popup<PanelPopupOk>());
    EXPECT_THAT(UiPlayer::TextOf(*Popup<PanelPopupOk>(), "labelInfo"), testing::HasSubstr("real money"));
    UiPlayer::Picture("store_no_money");
}

/// Managers cost gold, but some come for free with a level. The store must tell which.
TEST_F(StoreScreen, TellsWhichManagersALevelBrings)
{
    Enter();
    ChooseTab(2);
    // Opens a manager's window, reads the line about its source and closes the window again, so
    // that calls can follow each other. A missing window gives the text "no popup", which makes
    // the comparison fail instead of reading through an empty reference.
    const auto source = [](eTeamManagerName who) {
        PanelMenuStore::OnStoreAttemptInfo(Product([=](const StoreDataItem& it) {
            return it.m_ItemCategory == eItemCategory::TEAM_MANAGER && it.m_subType1 == static_cast<int>(who);
        }));
        UiPlayer::RunSeconds(0.5f);
        const auto popup = Popup<PanelPopupStoreItemInfo>();
        UiPlayer::Picture("store_manager");
        std::string text = popup ? UiPlayer::TextOf(*popup, "labelSource") : "no popup";
        PopupManager::GetInstance()->DeactivatePopup();
        UiPlayer::RunSeconds(0.5f);
        return text;
    };
    EXPECT_EQ(source(eTeamManagerName::Professor), "");
    // Checks both sides of the limit. At level 18 the manager's level has been reached and nothing
    // is announced; at 17 it still lies ahead and the window names it. The level is set directly,
    // so no reward is handed out in between.
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 18;
    EXPECT_EQ(source(eTeamManagerName::Duchess), "");
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 17;
    EXPECT_EQ(source(eTeamManagerName::Duchess), "Yours for free at level 18");
}

// Goes through three kinds of windows in turn: a membership with its rows, a product at a reduced
// price, and a product with a limit that renews. Each is closed before the next opens, since the
// tests look popups up by their type.
TEST_F(StoreScreen, ShowsWhatIsInABundle)
{
    Enter();
    ChooseTab(2);
    PanelMenuStore::OnStoreAttemptInfo(Product([](const StoreDataItem& it) { return it.m_inhouseSubscription; }));
    UiPlayer::RunSeconds(0.5f);
    const auto popup = Popup<PanelPopupStoreBundleInfo>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("store_membership");
    const auto rows = popup->gridBundle->Object().GetAllInChildren<PanelPopupStoreBundleItemObject>();
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(UiPlayer::TextOf(*rows[0], "labelDuration"), "Right now");
    // The amount is a sum over the whole term: 1,750 is seven times the 250 that a later test
    // expects in the second row of the membership's tile.
    EXPECT_EQ(UiPlayer::TextOf(*rows[1], "labelDuration"), "Every day: 1,750 in all");
    popup->ClosePopup(true);
    // The text for the usual price is empty when there is no discount, so this finds a product
    // that is cheaper at the moment.
    const StoreDataItem cheaper =
        Product([](const StoreDataItem& it) { return !StoreWords::UsualPriceOf(it).empty(); });
    PanelMenuStore::OnStoreAttemptInfo(cheaper);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("store_discount");
    // the part of the usual price that is left; computed, since the day's offers differ
    const double part = cheaper.CostOf(1).Amount / cheaper.CostOf(1, false).Amount;
    // For a price of 75 instead of 100, the part left is 0.75 and the label must read -25%.
    // Rounding is needed because the quotient is seldom a whole percentage.
    EXPECT_EQ(UiPlayer::TextOf(*Popup<PanelPopupStoreItemInfo>(), "labelTag"),
              Text::Format("-{0}%", std::lround(100.0 * (1.0 - part))));
    // Reads the label anew at each call, because the text changes with the chosen number. The
    // conversion below takes the digits at its start.
    const auto usual = [] { return Popup<PanelPopupStoreItemInfo>()->labelDiscount->Text(); };
    const int ofOne = std::stoi(usual());
    Popup<PanelPopupStoreItemInfo>()->OnButton_Add();
    UiPlayer::Picture("store_discount_of_two");
    EXPECT_EQ(std::stoi(usual()), 2 * ofOne);
    Popup<PanelPopupStoreItemInfo>()->ClosePopup(true);
    // Keeps to products that open the ordinary window and can be bought now. Bundles and chains of
    // offers have windows of their own, and an obstacle could stand in the way of the limit's
    // text.
    PanelMenuStore::OnStoreAttemptInfo(Product([](const StoreDataItem& it) {
        return it.m_PurchaseLimitDurationHrs > 0 && !it.Bundle() && !it.IsFreeCase() &&
               it.m_ItemCategory != eItemCategory::CHAINED_OFFER && !StoreWords::LimitOf(it).empty() &&
               !StoreWords::ObstacleOf(it);
    }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("store_limited");
    EXPECT_THAT(UiPlayer::TextOf(*Popup<PanelPopupStoreItemInfo>(), "labelLimitResetTime"),
                testing::StartsWith("More in "));
}

// Uses a drink that raises cash and then reads the rows of the membership's tile. The amount paid
// at once must include the drink, and the daily one must not.
TEST_F(StoreScreen, SaysWhatAMembershipPaysWhileADrinkAddsToIt)
{
    Enter();
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::CASH_MULTIPLIER_1)};
    // The drink has to be in the inventory before it can be used. The tab is chosen only after
    // that, so that the tile is built while the drink works.
    PlayerData::Current().m_inventory->Add(drink);
    ASSERT_TRUE(PlayerData::Current().m_inventory->UseBoost(drink));
    ChooseTab(2);
    const auto tiles = Products();
    const auto membership = std::ranges::find_if(tiles, [](auto* it) { return it->Item().m_inhouseSubscription; });
    ASSERT_NE(membership, tiles.end());
    const auto rows = (*membership)->Object().GetAllInChildren<PanelMenuStoreItemInfoObject>();
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0]->labelTotal->Text(), "750");
    EXPECT_EQ(rows[1]->labelTotal->Text(), "250") << "it may be gone by then";
}

TEST_F(StoreScreen, TellsASubscriberWhenTheNextOneComes)
{
    Enter();
    ChooseTab(2);
    const StoreDataItem membership = Product([](const StoreDataItem& it) { return it.m_inhouseSubscription; });
    Earn(eCurrency::Gold, 20);
    // Starts the purchase without the product's window, so the question about the gold is the only
    // popup before the reward.
    PanelMenuStore::OnStoreAttemptPurchase(membership, 1, membership.CostOf(1));
    SayYes();
    const auto goods = Popup<PanelPopupItemReward>();
    ASSERT_TRUE(goods);
    UiPlayer::Picture("store_subscribed");
    EXPECT_THAT(UiPlayer::TextOf(*goods, "labelInfo"), testing::StartsWith("The next one comes in "));
}

/// An item that the player needs only once can't be bought any more as soon as the player has it, wherever it came
/// from.
TEST_F(StoreScreen, SaysWhatThePlayerNeedsNoOtherOf)
{
    Enter();
    for (auto [tab, kind] : {std::pair(4, eItemCategory::CHAR_OUTFIT), std::pair(2, eItemCategory::TEAM_MANAGER)}) {
        ChooseTab(tab);
        const StoreDataItem product = Product([&](const StoreDataItem& it) { return it.m_ItemCategory == kind; });
        EXPECT_EQ(StoreWords::LimitOf(product), "1 of 1 left");
        // Hands the item over without the store. No purchase is counted, so the obstacle that
        // follows must come from what the player owns.
        RewardAnalyser::ProcessItem(product.Info(), 1, "");
        EXPECT_EQ(StoreWords::ObstacleOf(product)->text, "You have this one");
        EXPECT_EQ(StoreWords::LimitOf(product), "");
    }
}

/// The player would otherwise pay gold for something that can't be used.
TEST_F(StoreScreen, SaysWhoIsMissingForAnOutfit)
{
    Enter();
    Earn(eCurrency::Gold, 100);
    ChooseTab(4);
    // Returns the text of the question and then closes it without an answer, so nothing is bought
    // and the same gold serves the next call.
    const auto questionFor = [](eCharOutFitIDs outfit) {
        const StoreDataItem product = Product([&](const StoreDataItem& it) {
            return it.m_ItemCategory == eItemCategory::CHAR_OUTFIT && it.m_subType1 == static_cast<int>(outfit);
        });
        PanelMenuStore::OnStoreAttemptPurchase(product, 1, product.CostOf(1));
        UiPlayer::RunSeconds(0.5f);
        const auto question = Popup<PanelPopupBuy>();
        const std::string text = question->labelInfo->Text();
        UiPlayer::Picture("store_outfit_" + std::to_string(static_cast<int>(outfit)));
        UiPlayer::Click(*question, "buttonClose");
        UiPlayer::RunSeconds(0.5f);
        return text;
    };
    EXPECT_EQ(questionFor(eCharOutFitIDs::FalconNight), "This outfit is for Falcon, whom you don't have yet.");
    // The counterpart to the warning: if the store warned about each outfit, the check above would
    // still pass, but this one would fail.
    EXPECT_EQ(questionFor(eCharOutFitIDs::TitanCrimson), "Spend gold on this?");
}

/// If the store didn't say when the case opens, its button would do nothing, and its badge would never go away.
TEST_F(StoreScreen, SaysWhenAFreeCaseOpensThatWaitsForItsDay)
{
    Enter();
    constexpr GachaType daily = GachaType::DAILY;
    // Puts the daily case into the inventory, so that it would be ready to open if its opening
    // time didn't forbid it.
    PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.FillTimedGacha(daily);
    const StoreDataItem& free = *StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.gacha.daily");
    EXPECT_FALSE(StoreWords::ObstacleOf(free));
    Gacha& gacha =
        *std::ranges::find(ItemTables::Current().m_GachaCollection.All(), daily, &Gacha::m_eGachaCollectionType);
    // Sets the opening time to an hour from now and keeps the old one in the same step. The new
    // time is declared first, because the exchange already uses it.
    const int64_t opens = GameManager::TimeInSeconds() + 3600, before = std::exchange(gacha.m_OpenEpocTime, opens);
    const auto obstacle = StoreWords::ObstacleOf(free);
    // The tables are shared and the base class doesn't reset them. The old time is therefore
    // restored before the next ASSERT, which could end the test.
    gacha.m_OpenEpocTime = before;
    ASSERT_TRUE(obstacle);
    EXPECT_EQ(obstacle->until, opens);
}

// Follows one drink for experience: it can be bought at first, is refused at the top level,
// disappears from the list of boosts, and returns to the list once the player owns one.
TEST_F(StoreScreen, SellsNoExperienceAtTheHighestLevel)
{
    Enter();
    const StoreDataItem drink = Product([](const StoreDataItem& it) {
        return it.m_ItemCategory == eItemCategory::BOOSTS && it.m_subType1 == static_cast<int>(eBoostID::XP_BOOST_1);
    });
    EXPECT_FALSE(StoreWords::ObstacleOf(drink));
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    levels.m_CurrentXpLevel = levels.GetXpLevelMax();
    EXPECT_EQ(StoreWords::ObstacleOf(drink)->text, "You're at the top level");
    // Opens the list of boosts anew at each call, so that it reflects the inventory at that time,
    // and looks for a row with the drink's subtype.
    const auto isListed = [&] {
        PanelMenuItems::Show(0, &PlayerData::Current().m_teamSystem->m_pveStoryTeam, eItemsState::BOOST);
        UiPlayer::RunSeconds(1.0f);
        const auto rows = Scenes::FindComponents<PanelMenuItemSelectObject>();
        return std::ranges::any_of(rows, [&](auto* row) { return row->GetSupply().info.Subtype1 == drink.m_subType1; });
    };
    EXPECT_FALSE(isListed());
    PlayerData::Current().m_inventory->Add(drink.Info().Id());
    EXPECT_TRUE(isListed()) << "it still counts for tasks";
    // Each item in a chain of offers makes the next one available. So the player can buy an item of the chain even
    // without needing it.
    for (int step = 1; step <= 5; ++step) {
        const StoreDataItem& next = *StoreDataManager::Current().GetStoreDataItem(Utility::GetBundleIdentifier() +
                                                                                  ".road." + std::to_string(step));
        EXPECT_FALSE(StoreWords::ObstacleOf(next)) << "step " << step;
        EXPECT_TRUE(Till::GiveForVideo(next));
    }
}

// Fills the stash up to one item below its limit and then tries to buy two and one. The store must
// warn about two before it takes the money and must sell one without the warning. This is done for
// a product in gold and one in cash.
TEST_F(StoreScreen, SaysBeforeThePaymentThatThereIsNoRoom)
{
    Enter();
    ChooseTab(5);
    Earn(eCurrency::Gold, 50);
    Earn(eCurrency::Cash, 1000);
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    // Builds the condition for one currency. The inner function keeps its own copy of the
    // currency, since it is used after the outer one has returned.
    const auto isFor = [](eCurrency currency) {
        return [currency](const PanelMenuStoreItem* tile) {
            const eItemCategory item = tile->Item().m_ItemCategory;
            return tile->Item().CostOf(1).Type == currency &&
                   (item == eItemCategory::ENERGY_REFILLS || item == eItemCategory::HEAL_REVIVE_KIT);
        };
    };
    for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash}) {
        SCOPED_TRACE(EnumText(currency));
        const std::vector<PanelMenuStoreItem*> tiles = Products();
        const auto tile = std::ranges::find_if(tiles, isFor(currency));
        ASSERT_NE(tile, tiles.end());
        const StoreDataItem product = (*tile)->Item();
        const ItemId id = product.Info().Id();
        // With a limit of 10, the next line fills the stash to 9, so that one more fits and a
        // second one doesn't.
        const int limit = ItemInventory::LimitOf(id);
        while (inventory.m_ItemsInventory.Count(id) < limit - 1) inventory.Add(id);
        // Leaves the question open, so that the caller can decline it or pay. The wait is long
        // enough for the price to count as seen.
        const auto isWarned = [&](int count) {
            PanelMenuStore::OnStoreAttemptPurchase(product, count, product.CostOf(count));
            UiPlayer::RunSeconds(0.8f);
            const auto question = Popup<PanelPopupBuy>();
            return question && UiPlayer::TextOf(*question, "labelInfo") == Texts::Get("k_STORE_STASH_ASK");
        };
        const int64_t before = PlayerData::Current().m_wallet.Balance(currency);
        EXPECT_TRUE(isWarned(2)) << "one of them fits";
        UiPlayer::Picture("store_no_room_" + EnumText(currency));
        UiPlayer::Click(*Popup<PanelPopupBuy>(), "buttonLeft");
        UiPlayer::RunSeconds(0.5f);
        EXPECT_EQ(PlayerData::Current().m_wallet.Balance(currency), before);
        // A question without the warning may be open after this check, and SayYes then answers it.
        // The count must end exactly at the limit.
        EXPECT_FALSE(isWarned(1));
        SayYes();
        EXPECT_EQ(inventory.m_ItemsInventory.Count(id), limit);
        Popup<PanelPopupItemReward>()->ClosePopup(true);
        UiPlayer::RunSeconds(1.0f);
    }
}

// Starts from three places, empties the energy and follows the button to the screen where cans are
// used. The button must be off while the energy is full, and using too many cans must be announced
// before it happens.
TEST_F(StoreScreen, LeadsFromTheEnergyToThePlayersCans)
{
    StartGame();
    ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    const ItemId can{eItemCategory::ENERGY_REFILLS, 0, 0};
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    const auto canUse = [](const PopUpBase& popup) { return UiPlayer::Find(popup, "buttonUse").IsActive(); };
    struct Place
    {
        const char* name;
        std::function<Ref<PopUpBase>()> open;
    };
    const Place places[] = {
        {"counter", [] { return Ref<PopUpBase>(Popups::Open<PanelPopupEnergyInfo>().Get()); }},
        {"alliance",
         [] {
             // shows a screen for another kind of energy, which the player may lack, too
             PanelMenuEnergy::Show(eEnergyMode::ALLIANCE_EVENTS);
             UiPlayer::RunSeconds(1.0f);
             EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelMenuEnergy>(), "labelLost"), "") << "of none";
             return Ref<PopUpBase>(Popups::Open<PanelPopupEnergyInfo>().Get());
         }},
        {"loot", [&] {
             return Ref<PopUpBase>(
                 Popups::Open<PanelPopupOwnedItem>(ItemInfo(can.category, can.subtype1, can.subtype2, 3, 1)).Get());
         }}};
    for (const Place& place : places) {
        SCOPED_TRACE(place.name);
        // Each round needs the same start: full energy and at least four cans. The cans are filled
        // up again because the round before has used some.
        energy.AttemptRefillEnergy();
        while (inventory.m_ItemsInventory.Count(can) < 4) inventory.Add(can);
        Ref<PopUpBase> popup = place.open();
        UiPlayer::RunSeconds(0.5f);
        EXPECT_FALSE(canUse(*popup)) << "it is full";
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(0.5f);
        // Brings the energy to 0, which both makes the button usable and gives the sums below a
        // known start.
        ASSERT_TRUE(energy.AttemptConsumeEnergy(energy.m_EnergyLevel));
        popup = place.open();
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture(std::string("energy_") + place.name);
        UiPlayer::Click(*popup, "buttonUse");
        UiPlayer::RunSeconds(1.0f);
        const auto* screen = Scenes::FindComponent<PanelMenuEnergy>();
        ASSERT_TRUE(screen && screen->IsOpen());
        auto& row = *Scenes::FindComponent<PanelMenuItemSelectObject>();
        // The row starts with one can, so two presses make three. At 3 energy each they give 9,
        // which still fits below the maximum of 10.
        for (int more = 0; more < 2; ++more) UiPlayer::Click(row, "widgetAdd");
        UiPlayer::RunSeconds(0.1f);
        EXPECT_EQ(UiPlayer::TextOf(*screen, "labelLost"), "") << "0 + 3 x 3";
        // The fourth can would bring 12, which is 2 more than fit, so the warning must appear now.
        UiPlayer::Click(row, "widgetAdd");
        UiPlayer::RunSeconds(0.3f);
        EXPECT_EQ(UiPlayer::TextOf(*screen, "labelLost"), "Energy beyond 10 is lost.");
        UiPlayer::Picture(std::string("energy_lost_") + place.name);
        UiPlayer::Click(row, "buttonUse");
        UiPlayer::RunSeconds(1.0f);
        // The 12 from four cans are cut to the maximum of 10.
        EXPECT_EQ(energy.m_EnergyLevel, energy.m_MaxEnergyLevel);
        EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::HOME);
    }
}

// Starts with empty energy and enough gold, and presses only Enter until some energy has arrived,
// however many windows lie between.
TEST_F(StoreScreen, EnterAloneBringsEnergy)
{
    StartGame();
    Earn(eCurrency::Gold, 100);
    ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    ASSERT_TRUE(energy.AttemptConsumeEnergy(energy.m_EnergyLevel));
    PanelMenuEnergy::Show(eEnergyMode::DEFAULT);
    UiPlayer::RunSeconds(1.0f);
    // Stops as soon as there is energy, since a further press could buy or use something more. The
    // second between two presses lets a price be visible long enough to be paid.
    for (int press = 0; press < 8 && energy.m_EnergyLevel == 0; ++press) {
        UiPlayer::PressEnter();
        UiPlayer::RunSeconds(1.0f);
        UiPlayer::Picture("energy_by_enter_" + std::to_string(press));
    }
    EXPECT_GT(energy.m_EnergyLevel, 0);
}

TEST_F(StoreScreen, AsksAndGivesBeforeOtherOffersShowAgain)
{
    Enter();
    ChooseTab(2);
    Earn(eCurrency::Gold, 100);
    // Picks an amount of currency that is sold for gold, so that the purchase must pass through
    // the question about the price.
    const StoreDataItem offer = Product([](const StoreDataItem& it) {
        return it.m_ItemCategory == eItemCategory::CURRENCY && it.CostOf(1).Type == eCurrency::Gold;
    });
    // The same offer is listed twice, because the test needs a choice to be open but doesn't care
    // which one is taken.
    const auto choice = Popups::Open<PanelPopupStoreBundleChoice>(std::vector{offer, offer});
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(choice->Object().GetAllInChildren<PanelMenuStoreItem>().front()->Object());
    UiPlayer::RunSeconds(0.5f);
    ASSERT_TRUE(Popup<PanelPopupStoreItemInfo>());
    UiPlayer::Click(*Popup<PanelPopupStoreItemInfo>(), "buttonCost");
    UiPlayer::RunSeconds(0.5f);
    // The choice hasn't been answered for good yet and could come back at this point. So the
    // question, and later the reward, must be the active popup and not merely exist.
    ASSERT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupBuy>());
    SayYes();
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive<PanelPopupItemReward>());
}

TEST_F(StoreScreen, SellsOnAtTheUsualPriceOnceADiscountIsOver)
{
    Enter();
    ChooseTab(2);
    // A changeable copy: the timer set below applies to the window that is opened with this copy,
    // while the store's own item keeps its values.
    StoreDataItem cheaper = Product([](const StoreDataItem& it) { return !StoreWords::UsualPriceOf(it).empty(); });
    cheaper.m_eItemTimerType = eItemTimerType::PRICE_DISCOUNT;
    cheaper.m_EndTime = GameManager::TimeInSeconds() + 60;
    PanelMenuStore::OnStoreAttemptInfo(cheaper);
    UiPlayer::RunSeconds(0.5f);
    const auto popup = Popup<PanelPopupStoreItemInfo>();
    ASSERT_TRUE(popup);
    EXPECT_TRUE(popup->labelDiscount->Object().IsSetActive());
    // Stops the time one second after the discount's end. The clock holds the end by value, so it
    // doesn't depend on the item any longer.
    DateTime::SetClock(
        [after = cheaper.m_EndTime + 1] { return DateTime::FromUnixSeconds(static_cast<double>(after)); });
    UiPlayer::RunSeconds(0.5f);
    // Goes back to the usual clock before the next ASSERT, so that a failure can't leave the
    // stopped time to other tests.
    DateTime::SetClock({});
    ASSERT_TRUE(popup) << "it is still there";
    EXPECT_FALSE(popup->labelDiscount->Object().IsSetActive());
    EXPECT_FALSE(popup->objTag->IsSetActive());
}

/// The player is about to press when the first product on the shelf expires, and the others move up. The press must not
/// buy another product.
TEST_F(StoreScreen, SellsNothingThatHasJustTakenAnothersPlace)
{
    constexpr int tabOfTraining = 3;
    Enter();
    // There must be plenty of cash, so that a window that stays closed can't be explained by a
    // lack of money.
    Earn(eCurrency::Cash, 50'000);
    ChooseTab(tabOfTraining);
    // The tile is kept by reference on purpose: it stays in its place on the shelf while the
    // product in it changes. The ID is copied for the same reason, to compare the old product with
    // the new one.
    const PanelMenuStoreItem& tile = *Products().front();
    const std::string before = tile.Item().m_ItemID;
    // Changes the store's own item and not a copy, since the shelf must notice that it has
    // expired. An end one second in the past takes effect at the next update.
    auto& product = const_cast<StoreDataItem&>(*StoreDataManager::Current().GetStoreDataItem(before));
    product.m_eItemTimerType = eItemTimerType::VISIBILITY;
    product.m_EndTime = GameManager::TimeInSeconds() - 1;
    // Goes on as soon as the product has changed, so that the click falls right after the change.
    // A fixed wait could be long enough for the new product to count as seen.
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return tile.Item().m_ItemID != before; }, 2.0f));
    UiPlayer::Click(tile, "objButton");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(Popup<PanelPopupStoreItemInfo>());
    UiPlayer::Click(tile, "objButton");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(Popup<PanelPopupStoreItemInfo>())
        << "the player has seen the new product, and should be able to open it";
}

// Follows the hints from the player's bar to the wallet and on to the boosts: a badge must show at
// both stops while the player has an unused drink for cash.
TEST_F(StoreScreen, LeadsFromTheWalletToWhatRaisesWinnings)
{
    Enter();
    PlayerData::Current().m_inventory->Add({eItemCategory::BOOSTS, static_cast<int>(eBoostID::CASH_MULTIPLIER_1)});
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    UiPlayer::RunFrames(2);
    EXPECT_TRUE(Scenes::FindComponent<PanelMenuPlayer>()->objCurrencyBadge->objDot->IsActive());
    const auto wallet = Popups::Open<PanelPopupCurrencyInfo>();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(wallet->objBoostBadge->objDot->IsActive());
    // Searches the grid anew at each call, because the number of rows is expected to change while
    // the wallet is open.
    const auto amounts = [&] {
        return wallet->gridCurrency->Object().GetAllInChildren<PanelPopupCurrencyInfoObject>();
    };
    const size_t before = amounts().size();
    Earn(eCurrency::Hustle, 1234);
    UiPlayer::RunFrames(2);
    ASSERT_EQ(amounts().size(), before + 1)
        << "the wallet should show a currency of which the player gets the first coins while looking";
    // The new currency is expected in the last row, with a comma between the thousands.
    EXPECT_EQ(amounts().back()->labelAmount->Text(), "1,234");
    UiPlayer::Picture("store_wallet");
    UiPlayer::Click(*wallet, "buttonBoosts");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::ITEMS);
    UiPlayer::Picture("store_boosts");
    EXPECT_EQ(Scenes::FindComponent<PanelMenuItems>()->labelTitle->Text(), "Prize money drinks")
        << "the title should name the kind of boost that is shown, since the player has others, too";
}

// Adds a tile that offers two products, chooses the second one on it and buys. The price paid
// shows which of the two was sold.
TEST_F(StoreScreen, SellsWhicheverProductOfAChoiceThePlayerTakes)
{
    Enter();
    // Works only after the start, since the store's manager must exist, and has to come before the
    // tab is shown, so that the shelf includes the new tile. The placeholder is replaced so that
    // the IDs match those of the products already in the store.
    GameManager::Manager<StoreDataManager>()->MergeLiteFileData(Text::Replace(
        R"({"m_StoreSectionList": [{"m_StoreSectionID": "style", "m_StoreSectionIndex": 4, "m_StoreSectionGroup":
            [{"m_StoreGroupID": "corner", "m_StoreDataItemList": [{"m_ItemID": "APP.choice", "m_ItemCategory": 32,
              "m_PopupItem": false, "containerBundleImageList": ["APP.free_agent", "APP.gacha_reroll"]}]}]}]})",
        "APP", Utility::GetBundleIdentifier()));
    Earn(eCurrency::Gold, 100);
    const int64_t gold = PlayerData::Current().m_wallet.Gold();
    PanelMenuStore::ShowStoreTab(4);
    UiPlayer::RunSeconds(0.5f);
    const auto choices =
        Scenes::FindComponent<PanelMenuStore>()->objGroups->GetAllInChildren<PanelMenuStoreItemContainerInfoObject>();
    ASSERT_EQ(choices.size(), 2u);
    // Index 1 is the second of the two IDs in the list above. Choosing it changes what the tile
    // sells, and the button of the tile pressed next stays the same.
    UiPlayer::Click(choices[1]->Object());
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Picture("store_choice");
    UiPlayer::Click(*Products().front(), "objButton");
    SayYes();
    EXPECT_TRUE(Popup<PanelPopupItemReward>());
    EXPECT_EQ(PlayerData::Current().m_wallet.Gold(), gold - 3) << "the second one";
}
