// What the player earns by watching a video: each one pays once, and only if it was watched to its end. Where no video
// is available, no button offers one.
#include "engine/data/DateTime.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/widgets/ScrollView.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/QuestMatch.h"
#include "fight/hud/results/PanelGameResultsOld.h"
#include "fight/teams/TagManager.h"
#include "game/Ledger.h"
#include "game/StartedGame.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eTierType.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/ads/QVAdSupportManager.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "screens/adverts/PanelMenuHomeWidgetAd.h"
#include "screens/adverts/PanelPopupFreeReward.h"
#include "screens/adverts/PanelPopupHomeScreenAds.h"
#include "screens/calendars/PanelPopupDailyRewardsClaim.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/loot/PanelMenuLootGachaObject.h"
#include "screens/squad/PanelMenuSquadInfoSelect.h"
#include "screens/squad/details/PanelMenuSquadInfoDetails.h"
#include "screens/squad/upgrades/PanelSquadTraining.h"
#include "screens/store/PanelChainedOfferObject.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/PanelMenuStoreItem.h"
#include "screens/store/PanelPopupStoreChainedOffers.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/store/StoreWords.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuItemSelectObject.h"
#include "screens/team/PanelMenuItems.h"
#include "screens/team/builder/PanelPopupCooldown.h"
#include "services/ads/AdMediationManager.h"
#include "services/ads/OfferWall.h"
#include "services/utilities/ServiceSettings.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "support/servers/BackendServer.h"
#include "support/servers/RemoteDataServer.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/VideoButton.h"

namespace {

/// A vendor of adverts that shows nothing, and answers when the test says so.
class StandInVideos : public AdVendor
{
public:
    // Static, because the mediation manager takes ownership of the vendor and the tests keep no
    // pointer to it. The count runs on across tests, so they compare it with an earlier value.
    static inline int shown = 0;
    // Allocated and not deleted, so no destructor runs for the kept callback when the program
    // ends.
    static inline auto& answer = *new Answer;

    std::string Name() const override { return "MADEUP"; }
    bool IsAvailable(AdType, const std::string&) const override { return true; }
    void Show(AdType type, const std::string&, Answer heard) override
    {
        // The callback is kept, not called, so the video counts as running until a test calls it.
        // Adverts of other types are neither counted nor answered.
        if (type == AdType::AD_REWARD_VIDEO) ++shown, answer = std::move(heard);
    }
};

// An offer wall that closes as soon as it is shown. The balance is what the player has earned
// there and the game has not yet booked.
class StandInTasks : public OfferWallVendor
{
public:
    static inline int balance = 0;
    static inline bool books = true;

    void Show(std::function<void()> closed) override { closed(); }
    void GetCurrencyBalance(std::function<void(std::optional<int>)> answer) override { answer(balance); }
    void SpendCurrency(int amount, std::function<void(bool isBooked)> answer) override
    {
        // While booking fails, the balance stays as it is, so the next query reports the same
        // earnings again.
        if (books) balance -= amount;
        answer(books);
    }
};

class Adverts : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        setenv("LC_ALL", "en_GB.UTF-8", 1); // no vendor shows adverts if the player's country isn't known
        // Vendor and consent are set before the game starts, so it finds both in place from its
        // first frame.
        Consent::Set(Consent::Answer::Yes);
        AdMediationManager::RegisterAdSDK(std::make_unique<StandInVideos>());
        StartGame();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 10;
        // Stops the clock at the present moment. From here on, game time moves only when a test
        // calls this again.
        Pass(0);
    }
    void TearDown() override
    {
        // Vendors, consent, clock and environment belong to the whole process and would otherwise
        // carry over into the next test.
        AdMediationManager::Clear();
        OfferWall::SetVendor(nullptr);
        Consent::isNeeded = false;
        DateTime::SetClock({});
        unsetenv("LC_ALL");
        GameTest::TearDown();
    }

    /// Advances the clock, since there must be a pause between two videos.
    static void Pass(int seconds)
    {
        // The time is captured once, so the clock stands still. Since UtcNow reads the clock set
        // before, calls add up: after two of 10 seconds, it is 20 seconds later.
        DateTime::SetClock([now = DateTime::UtcNow() + TimeSpan::FromSeconds(seconds)] { return now; });
    }

    // Puts the player's books into one text, so a single comparison shows a change in any of them,
    // whatever the reward is.
    static std::string Belongings()
    {
        std::string all;
        for (const auto& [section, book] : Ledger::WriteBooksWithoutEvents()) all += section + ": " + book + "\n";
        return all;
    }

    /// Tests a video that is closed early, asked for twice, watched to its end, and answered twice: it must pay once.
    void PaysOnce(const Component& panel, std::string_view button,
                  const std::function<std::string()>& state = Belongings)
    {
        Pass(10);
        // Counted from here, since earlier tests and earlier calls have raised the number already.
        const int shown = StandInVideos::shown;
        const std::string before = state();
        ASSERT_TRUE(UiPlayer::IsShown(panel, button)) << button;
        UiPlayer::Click(panel, button);
        UiPlayer::RunFrames(2);
        // The first video has no answer yet, so this press must not start a second one; the count
        // below would then be higher by two.
        UiPlayer::Click(panel, button);
        UiPlayer::RunFrames(2);
        ASSERT_EQ(StandInVideos::shown, shown + 1) << button;
        // The video was closed early. The state must be the same as before, and the button must be
        // there again after the pause.
        StandInVideos::answer(false);
        UiPlayer::RunFrames(2);
        EXPECT_EQ(state(), before) << button;

        Pass(10);
        ASSERT_TRUE(UiPlayer::IsShown(panel, button)) << button;
        UiPlayer::Click(panel, button);
        UiPlayer::RunFrames(2);
        ASSERT_EQ(StandInVideos::shown, shown + 2) << button;
        StandInVideos::answer(true);
        UiPlayer::RunFrames(2);
        const std::string after = state();
        EXPECT_NE(after, before) << button;
        // The same callback once more, as from a vendor that reports an end twice. The state must
        // stay as the first answer left it.
        StandInVideos::answer(true);
        UiPlayer::RunFrames(2);
        EXPECT_EQ(state(), after) << button;
    }

    static void CloseAll()
    {
        // Closes the popups one by one and gives each 0.6 seconds to disappear. It stops when
        // there is nothing left to close, or after ten, so a popup that keeps coming back can't
        // hang the test.
        for (int i = 0; i < 10 && PopupManager::GetInstance()->AttemptClosePopup(); ++i) UiPlayer::RunSeconds(0.6f);
    }
};

// The same setup, but with a local server in place of the backend, so that a test can take the
// network away.
class AdvertsOfAServer : public Adverts
{
protected:
    void SetUp() override
    {
        // Must come before the base setup, which starts the game: the game would otherwise begin
        // with another address.
        ServiceSettings::backendInstead = m_server.Url("");
        Adverts::SetUp();
    }
    // As a member, it exists before SetUp and outlives TearDown, so it answers for as long as the
    // game runs.
    BackendServer m_server;
};

}

TEST_F(Adverts, PayInPopups)
{
    Popups::Open<PanelPopupDailyRewardsClaim>();
    UiPlayer::RunSeconds(3.0f);
    UiPlayer::Picture("adverts_calendar");
    PaysOnce(*PopupManager::GetInstance()->GetPopup<PanelPopupDailyRewardsClaim>(), "buttonAd");
    CloseAll();

    const auto titan = PlayerData::Current().GetTopCharacters(1).front();
    titan->SetPVPCoolDownTimer(1, GameManager::TimeInSeconds(), 1.0f);
    // Two hours more, so that the cooldown is still running after the video has taken off half an
    // hour.
    titan->m_PVPCoolDownTimer.m_TimeInSeconds += 7200;
    Popups::Open<PanelPopupCooldown>(titan);
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("adverts_cooldown");
    EXPECT_EQ(UiPlayer::TextOf(*PopupManager::GetInstance()->GetPopup<PanelPopupCooldown>(), "buttonSpeedUp"),
              "Video: 30 min sooner");
    // A reference to the live timer, which the state function reads anew each time, while the next
    // line keeps a copy of the value.
    const int64_t& awake = titan->m_PVPCoolDownTimer.m_TimeInSeconds;
    const int64_t before = awake;
    PaysOnce(*PopupManager::GetInstance()->GetPopup<PanelPopupCooldown>(), "buttonSpeedUp",
             [&] { return std::to_string(awake); });
    // 30 minutes are 1800 seconds. A second payment for the repeated answer would make it 3600.
    EXPECT_EQ(awake, before - 1800);
}

TEST_F(Adverts, PayInTheVaultAndTheStore)
{
    LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::LOOT);
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("adverts_vault");
    for (auto* tile : Scenes::FindComponent<PanelMenuLoot>()->Object().GetAllInChildren<PanelMenuLootGachaObject>())
        if (UiPlayer::IsShown(*tile, "buttonSpeedUp")) {
            // The reward is time, not an item, so the moment at which the daily case is ready is
            // compared and not the belongings.
            PaysOnce(*tile, "buttonSpeedUp",
                     [&] { return std::to_string(cases.GetTimedGacha(GachaType::DAILY)->readyAt); });
            break;
        }

    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORE);
    UiPlayer::RunSeconds(2.0f);
    int found = 0;
    for (int tab = 0; tab < 6; ++tab) {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        UiPlayer::RunSeconds(0.5f);
        // Tiles outside the visible part may not count as shown, so the shelf is scrolled: to its
        // end, or on the last tab to its start.
        Scenes::FindComponent<PanelMenuStore>()->scrollGroups->SetProgress({tab == 5 ? 0.0f : 1.0f, 0.0f});
        UiPlayer::RunSeconds(0.5f);
        for (auto* tile : Scenes::FindComponent<PanelMenuStore>()->objGroups->GetAllInChildren<PanelMenuStoreItem>()) {
            if (!UiPlayer::IsShown(*tile, "buttonFree")) continue;
            UiPlayer::Picture("adverts_store_" + std::to_string(found++));
            // One free tile is tried on each tab that has one. Popups opened by the reward are
            // closed before the next tab.
            PaysOnce(*tile, "buttonFree");
            CloseAll();
            break;
        }
    }
    // At least two tabs must have had a free tile, or the loop would have proved little.
    EXPECT_GT(found, 1);

    PanelMenuStore::ShowStoreCategory(eItemCategory::GACHA, static_cast<int>(GachaType::DAILY));
    UiPlayer::RunSeconds(2.0f);
    UiPlayer::Picture("adverts_free_case");
    const auto tiles = Scenes::FindComponent<PanelMenuStore>()->objGroups->GetAllInChildren<PanelMenuStoreItem>();
    // The list is kept in a variable because the iterator found here points into it.
    const auto daily = std::ranges::find_if(tiles, [](const PanelMenuStoreItem* tile) {
        return tile->Item().IsFreeCase() && tile->Item().m_subType1 == static_cast<int>(GachaType::DAILY);
    });
    // Ends the test before the iterator is dereferenced, in case the tile is missing.
    ASSERT_NE(daily, tiles.end());
    // The same reward as in the vault, reached from the store: the case is ready sooner.
    PaysOnce(**daily, "buttonSpeedUp", [&] { return std::to_string(cases.GetTimedGacha(GachaType::DAILY)->readyAt); });

    const StoreDataItem& gold = *StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.free_gold");
    EXPECT_TRUE(gold.GetItemValid());
    PanelMenuStore::OnStoreAttemptPurchase(gold, 1, {});
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("adverts_gold");
    const auto before = PlayerData::Current().m_wallet.Gold();
    PaysOnce(*PopupManager::GetInstance()->GetPopup<PanelPopupFreeReward>(), "widgetVideo");
    // One video is worth 3 gold. The early close must add nothing and the repeated answer no
    // second 3.
    EXPECT_EQ(PlayerData::Current().m_wallet.Gold(), before + 3);
}

/// While a video runs, its button may get another reward, for example when a shelf of the shop is refilled. The player
/// gets the reward that the button offered at the press.
TEST_F(Adverts, BringWhatTheButtonOfferedWhenPressed)
{
    // The item is empty because the popup serves just as a holder for its button, which gets its
    // offers from the test.
    Popups::Open<PanelPopupFreeReward>(StoreDataItem());
    UiPlayer::RunSeconds(0.6f);
    VideoButton& button = *PopupManager::GetInstance()->GetPopup<PanelPopupFreeReward>()->widgetVideo;
    std::string given;
    button.Offer("RewardDoubler", [&](float) { given += "first "; });
    UiPlayer::Click(button.Object());
    UiPlayer::RunFrames(2);
    // Replaces the offer while the first video still runs. The answer below must still call the
    // first function.
    button.Offer("ChainedOffer", [&](float) { given += "second "; });
    StandInVideos::answer(true);
    UiPlayer::RunFrames(2);
    EXPECT_EQ(given, "first ");
    Pass(10);
    UiPlayer::Click(button.Object());
    UiPlayer::RunFrames(2);
    StandInVideos::answer(true);
    UiPlayer::RunFrames(2);
    // The new offer counts from the next press on, and the first one isn't paid again.
    EXPECT_EQ(given, "first second ");
}

TEST_F(Adverts, SwapTheWrestlerOfTheScout)
{
    // Fetches the item anew at each call, since the video changes which wrestler it names.
    const auto tip = [] { return *StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.scout"); };
    PanelMenuStore::OnStoreAttemptInfo(tip());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("adverts_scout");
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>();
    PaysOnce(*popup, "buttonOther", [&] { return StoreWords::TitleOf(tip()); });
    UiPlayer::Picture("adverts_scout_swapped");
    // The open popup must show the new wrestler too, not just the store's data.
    EXPECT_EQ(UiPlayer::TextOf(*popup, "labelTitle"), StoreWords::TitleOf(tip()));
    EXPECT_FALSE(UiPlayer::IsShown(*popup, "buttonOther")) << "until tomorrow";
}

TEST_F(Adverts, SwapTheWrestlerThoughTheScoutWasClosedMeanwhile)
{
    const auto tip = [] { return *StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.scout"); };
    const std::string before = StoreWords::TitleOf(tip());
    PanelMenuStore::OnStoreAttemptInfo(tip());
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>(), "buttonOther");
    UiPlayer::RunFrames(2);
    // Closes the popup between the press and the answer, so the reward must not depend on the
    // popup still being there.
    CloseAll();
    ASSERT_FALSE(PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>());
    StandInVideos::answer(true);
    UiPlayer::RunFrames(2);
    EXPECT_NE(StoreWords::TitleOf(tip()), before);
}

/// Some offers consist of several products, which the player gets one after another. If one of them is paid for by
/// watching a video, the video's button stands in place of the price.
TEST_F(Adverts, PayForAStepOfAnOffer)
{
    // Steps are numbered from 1 in the product names, but from 0 among the tiles of the popup.
    const auto step = [](int number) {
        return StoreDataManager::Current().GetStoreDataItem("com.quovanegames.kravix.road." + std::to_string(number));
    };
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "");
    // The steps follow one another, so the first three are bought with the cash credited above to
    // make the fourth the next one.
    for (int i = 1; i <= 3; ++i) Till::Buy(*step(i), 1, [](bool isBought) { EXPECT_TRUE(isBought); });
    Popups::Open<PanelPopupStoreChainedOffers>(*StoreDataManager::Current().ChainOf(*step(1)));
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("adverts_step");
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupStoreChainedOffers>();
    const int64_t gold = PlayerData::Current().m_wallet.Gold();
    // Index 3 is step 4, the one that is paid for with a video.
    PaysOnce(*popup->Object().GetAllInChildren<PanelChainedOfferObject>()[3], "buttonFree");
    // PaysOnce has shown that the belongings changed. This adds that the step neither costs nor
    // brings gold.
    EXPECT_EQ(PlayerData::Current().m_wallet.Gold(), gold);
    EXPECT_FALSE(Till::CanBuy(*step(4), 1)) << "the player has had this step of the offer already";
}

/// Videos that pay energy refills or training weights must be offered to players who have none of these.
TEST_F(Adverts, PayWhatThePlayerLacks)
{
    PanelMenuEnergy::Show(eEnergyMode::DEFAULT);
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("adverts_energy");
    // Takes the first row of the list, which must show the video button although the player has no
    // refill.
    PaysOnce(*Scenes::FindComponent<PanelMenuEnergy>()->gridItems->Object().GetInChildren<PanelMenuItemSelectObject>(),
             "buttonFree");
    CloseAll();
    UiPlayer::Picture("adverts_energy_had");

    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuSquadInfoSelect>(), "buttonDetails");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("adverts_training");
    PaysOnce(*Scenes::FindComponent<PanelMenuSquadInfoDetails>()->panelRightUpgrade, "buttonFree");
    // The whole stock is compared, not the gain, so this relies on a player who starts without
    // weights of this tier.
    EXPECT_EQ(PlayerData::Current().m_inventory->m_ItemsInventory.Count(
                  {eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_3), 0}),
              3);
    CloseAll();
    UiPlayer::Picture("adverts_training_had");
}

TEST_F(Adverts, GiveAKitThatHelpsAtOnce)
{
    const std::shared_ptr<CharacterDetails> titan = PlayerData::Current().GetTopCharacters(1).front()->m_character;
    // The kits of this kind are used up below, so the player has none when the list opens and the
    // row has to offer the video.
    const ItemId kit{eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(eHealKitType::HEAL_KIT), -1};
    ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    while (items.Count(kit) > 0) items.Consume(kit);
    Team& team = PlayerData::Current().m_teamSystem->m_pveStoryTeam;
    team.SetCharacterForSlot(titan, 0);
    // A quarter of full health leaves something to heal and gives the value for the comparison at
    // the end.
    team.SetHealthForSlot(titan->m_Health / 4.0f, 0);
    PanelMenuItems::Show(0, &team, eItemsState::HEAL_REVIVE);
    UiPlayer::RunSeconds(1.0f);
    auto* row = Scenes::FindComponent<PanelMenuItems>()->gridItems->Object().GetInChildren<PanelMenuItemSelectObject>();
    PaysOnce(*row, "buttonFree");
    CloseAll();
    // The same row, without opening the list again: after the payment it must let the player use
    // the kit.
    UiPlayer::Click(*row, "buttonUse");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_GT(titan->m_CurrentHealth, titan->m_Health / 4.0f);
}

/// After every third victory, a video doubles all its rewards, even if the player leaves before the video has ended.
TEST_F(Adverts, PayAgainForAVictory)
{
    // Hides the panels that are already open, so that the results screen stands alone.
    for (PanelBase* shown : UiRoot::Get().Object().GetAllInChildren<PanelBase>()) shown->Object().SetActive(false);
    GameManager& game = *GameManager::m_instance;
    TagManager::Current().InitTeams({PlayerData::Current().GetTopCharacters(1).front()->m_character->ForQuickMatch()},
                                    {});
    ModeProgression::current = std::make_shared<QuestMatch>();
    game.m_episodeNode = std::make_shared<EpisodeNode>();
    game.m_episodeNode->m_nodeFightList = {{.m_reward = Reward({{eItemCategory::CURRENCY, 1, 0, 100}})}};
    // The game and the node share this one fight object, so the victory belongs to the fight that
    // holds the reward of 100.
    game.m_currentFight = game.m_episodeNode->m_nodeFightList.front().m_fight = std::make_shared<FightBase>();

    for (int victory = 1; victory <= 6; ++victory) {
        // Each round is won anew, which moves the count of victories on towards the next video.
        ModeProgression::outcome = ModeProgression::current->HandleWin();
        auto& screen = *Templates::Make<PanelGameResultsOld>("03_UI_Assets/Prefabs/Game/PanelGameResultsOld",
                                                             UiRoot::Get().Object());
        screen.Initialize(true);
        ResultsScreen::LocalMpForceLocalPlayerWon = true;
        screen.Enable(false);
        UiPlayer::RunSeconds(3.5f);
        // The button must appear at victories 3 and 6, and be absent at 1, 2, 4 and 5.
        EXPECT_EQ(UiPlayer::IsShown(screen, "buttonAd"), victory % 3 == 0);
        if (victory == 3) UiPlayer::Picture("adverts_victory");
        if (victory == 3) PaysOnce(screen, "buttonAd");
        Pass(10);
        // At the sixth victory, the video is started but not answered. The next line destroys the
        // screen while it runs.
        if (victory == 6) UiPlayer::Click(screen, "buttonAd");
        screen.Object().DestroyNow();
    }
    const std::string before = Belongings();
    // The answer comes after the screen has gone, so the reward must not need anything that the
    // screen owned.
    StandInVideos::answer(true);
    UiPlayer::RunFrames(2);
    EXPECT_NE(Belongings(), before);
}

TEST_F(Adverts, BringAPrizeOnTheHomeScreen)
{
    auto* tile = OpenExtrasAtHome().Object().GetInChildren<PanelMenuHomeWidgetAd>();
    ASSERT_TRUE(tile);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("adverts_home");
    UiPlayer::Click(tile->Object());
    UiPlayer::RunSeconds(0.6f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupHomeScreenAds>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("adverts_prizes");
    // The prize isn't fixed here, so the test asks just for some change in the belongings.
    const std::string before = Belongings();
    UiPlayer::Click(*popup, "watchAdButton");
    UiPlayer::RunSeconds(0.6f);
    StandInVideos::answer(true);
    UiPlayer::RunSeconds(0.6f);
    EXPECT_NE(Belongings(), before);
    EXPECT_FALSE(PanelMenuHomeWidgetAd::IsHomeScreenAdsAvailable()) << "the next comes in a few hours";
    // The clock stands still otherwise, so these seven hours are what makes the next prize
    // available.
    Pass(7 * 3600);
    EXPECT_TRUE(PanelMenuHomeWidgetAd::IsHomeScreenAdsAvailable());
}

/// On the offer wall, players are paid for tasks of another company. Each task must be paid once, though that company
/// reports it again until it has recorded the payment.
TEST_F(Adverts, PayForTasksOnce)
{
    OfferWall::SetVendor(std::make_unique<StandInTasks>());
    const auto gold = [] { return PlayerData::Current().m_wallet.Gold(); };
    const auto before = gold();
    StandInTasks::balance = 10;
    // The vendor refuses to book, so it reports the same 10 three times; the player must get them
    // once.
    StandInTasks::books = false;
    for (int i = 0; i < 3; ++i) QVAdSupportManager::ShowOfferWall();
    EXPECT_EQ(gold(), before + 10);
    // The total has grown to 15, of which 10 are paid already, so 5 more are due.
    StandInTasks::balance = 15;
    StandInTasks::books = true;
    for (int i = 0; i < 3; ++i) QVAdSupportManager::ShowOfferWall();
    EXPECT_EQ(gold(), before + 15);
    // Now the booking succeeds and clears the whole 15, including the part that was paid earlier.
    EXPECT_EQ(StandInTasks::balance, 0);
}

/// Without a network, the player gets a message instead of a video. With a network, videos work again.
TEST_F(AdvertsOfAServer, EndWithTheNetwork)
{
    const auto ask = [] {
        // Static, so that an answer that arrives after the lambda has returned still finds its
        // counter. Each call sets it back to 0.
        static int answers;
        answers = 0;
        Pass(10);
        // The sum tells both kind and number of answers: 1 is a single refusal, 100 a single
        // payment, 101 one of each.
        QVAdSupportManager::ShowVideoRewardAd("FreeGold", [](bool isEarned) { answers += isEarned ? 100 : 1; });
        UiPlayer::RunFrames(2);
        return std::ref(answers);
    };
    ASSERT_TRUE(GameManager::IsNetworkConnected());
    // With an error in place of the date, the game must notice by itself that it is offline.
    m_server.On("/date.txt", {.status = 502});
    ASSERT_TRUE(RunFramesUntil([] { return !GameManager::IsNetworkConnected(); }));
    const int shown = StandInVideos::shown;
    // The refusal must come at once and without a video, so the caller isn't left waiting.
    EXPECT_EQ(ask(), 1);
    EXPECT_EQ(StandInVideos::shown, shown);
    // A reply with a Date header counts as a working network again.
    m_server.On("/date.txt", {.headers = {{"Date", "Fri, 01 Jan 2027 12:00:00 GMT"}}});
    ASSERT_TRUE(RunFramesUntil(GameManager::IsNetworkConnected));
    // Bound as a reference, because the counter is still 0 here and changes only when the video is
    // answered.
    int& answers = ask();
    ASSERT_EQ(StandInVideos::shown, shown + 1);
    StandInVideos::answer(true);
    UiPlayer::RunFrames(2);
    EXPECT_EQ(answers, 100);
}

/// Without a vendor, consent or a network, no video is offered or shown, but code that asks for one still gets an
/// answer.
TEST_F(Adverts, AreNowhereWithoutAVendorOrAYes)
{
    const auto isThere = [] { return QVAdSupportManager::IsVideoAvailable("FreeGold"); };
    EXPECT_TRUE(isThere());
    Consent::Set(Consent::Answer::No);
    EXPECT_FALSE(isThere());
    int answers = 0;
    QVAdSupportManager::ShowVideoRewardAd("FreeGold", [&](bool isEarned) { answers += isEarned ? 100 : 1; });
    UiPlayer::RunFrames(2);
    EXPECT_EQ(answers, 1);
    // Consent is given back first, so that the next refusal can come only from the missing vendor.
    Consent::Set(Consent::Answer::Yes);
    AdMediationManager::Clear();
    EXPECT_FALSE(isThere());
    EXPECT_FALSE(QVAdSupportManager::IsOfferwallEnabled());
}
