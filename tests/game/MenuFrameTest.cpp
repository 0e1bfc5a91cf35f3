// The bars above and below the menus, and how rewards reach them.
#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/hud/results/ExperienceBar.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "game/SavedPlayer.h"
#include "player/COwnedCharacter.h"
#include "player/inbox/InboxMessage.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuNavigationObject.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupCurrency.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "support/UiPlayer.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <gmock/gmock.h>
#include <map>
#include <optional>
#include <set>

namespace {

// Drives the bars above and below the menus, with the popups, bubbles and banners that go with
// them, through simulated frames, clicks and label texts. The fixture starts the game with cleared
// preferences and a loaded player, puts both bars under the UI root, and takes the panels down
// afterwards. A test typically changes the player's data or opens something, lets frames run, and
// then reads what the screen shows. Nothing moves unless frames are run, so the seconds between
// the steps decide which phase of an animation is checked. Tests of bubbles and banners load those
// panels themselves.
class MenuFrame : public testing::Test
{
protected:
    // The game must run before preferences and player can be set, and the player's data must be
    // there before the bars are loaded, since they show it. Enabling comes last, once both panels
    // are known to the manager.
    void SetUp() override
    {
        Game::Start();
        Preferences::DeleteAll();
        ASSERT_TRUE(m_player.Load());
        PlayerData::Current().Initialiaze();
        m_manager = UIManager::GetInstance();
        SceneObject& root = UiRoot::Get().Object();
        m_manager->_pnlMenuPlayer = m_manager->LoadPanel("03_UI_Assets/Prefabs/Menu/PanelMenuPlayer", root);
        m_manager->_pnlMenuNavigation = m_manager->LoadPanel("03_UI_Assets/Prefabs/Menu/PanelMenuNavigation", root);
        m_manager->_pnlMenuPlayer->Enable(true);
        m_manager->_pnlMenuNavigation->Enable(true);
        // Gives the new panels their first updates, so that a test starts from settled labels and
        // controls that can be clicked.
        UiPlayer::RunFrames(2);
    }
    // Also runs after a test that has unloaded the panels itself, so unloading twice has to be
    // harmless.
    void TearDown() override { m_manager->ForceUnloadPanels(); }

    PlayerWallet& Wallet() { return PlayerData::Current().m_wallet; }
    // The text as the label shows it now. While money is being counted, or held back, it differs
    // from the balance in the wallet, and several tests rest on that difference.
    std::string Gold() { return UiPlayer::TextOf(*m_manager->_pnlMenuPlayer, "labelCurrencyHard"); }

    SavedPlayer m_player;
    UIManager* m_manager = nullptr;
};

}

TEST_F(MenuFrame, MoneyIsCountedUpWithinASecond)
{
    std::string before = Gold();
    Wallet().AttemptCredit(eCurrency::Gold, 1000, "");
    // Half a second lies in the middle of the count: the label must have left the old amount but
    // not reached the new one. The further 0.6 seconds make 1.1 in total, just past the second
    // that the count may take.
    UiPlayer::RunSeconds(0.5f);
    EXPECT_NE(Gold(), before);
    EXPECT_NE(Gold(), Text::Format("{0:n0}", Wallet().Gold()));
    UiPlayer::RunSeconds(0.6f);
    EXPECT_EQ(Gold(), Text::Format("{0:n0}", Wallet().Gold()));
    UiPlayer::Picture("MenuFrame");
}

/// When the menu is closed, for example for a fight, the sound of counted money must end.
TEST_F(MenuFrame, NothingIsCountedInAClosedMenu)
{
    AudioManager::Instance().LoadAudioGroups("Audio_Menu");
    const auto isHeard = [] { return AudioManager::Instance().IsPlaying(eAudioSource::UI_STATE); };
    Wallet().AttemptCredit(eCurrency::Gold, 1000, "");
    // Short enough that the count of 1000 is still going on, so its sound must be heard here.
    // Without this check, the silence at the end would prove nothing.
    UiPlayer::RunSeconds(0.3f);
    EXPECT_TRUE(isHeard());
    m_manager->ForceUnloadPanels();
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(isHeard());
}

TEST_F(MenuFrame, RewardsCountWhenTheyArrive)
{
    std::string before = Gold();
    // Holds the count back before the wallet changes. In the other order the label could start to
    // rise at once, and the comparison with the old text further down would fail.
    PanelMenuPlayer::OnToggleTallyEvent(false);
    Wallet().AttemptCredit(eCurrency::Gold, 40, "");
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemReward>("PanelPopupItemReward");
    // The list below names the gold twice and the kit once. Three entries with two kinds among
    // them must give two cells in the grid.
    ItemInfo gold(eItemCategory::CURRENCY, 0, 0, 20, 0), kit(eItemCategory::HEAL_REVIVE_KIT, 1, 0, 50, 0);
    gold.Quantity = kit.Quantity = 1;
    popup->ShowPopup("Rewards", "", {gold, kit, gold});
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("ItemReward");
    EXPECT_EQ(popup->gridItems->Object().ChildCount(), 2) << "equal ones count together";
    // The wallet has held the 40 gold since before the popup opened, yet the bar must go on
    // showing the old amount until the popup is closed.
    EXPECT_EQ(Gold(), before);
    popup->OnButton_Close();
    UiPlayer::RunSeconds(2.0f);
    // The handle turns false once the popup is gone, so this checks that it was removed and not
    // merely hidden. The label must have caught up with the wallet by then, which means that
    // closing lets the count go on.
    EXPECT_FALSE(popup);
    EXPECT_EQ(Gold(), Text::Format("{0:n0}", Wallet().Gold()));
}

// Interrupts the rewards on their way to the bar with a popup of higher priority. The popup of the
// rewards must survive this while hidden, and finish by itself once the other one is closed,
// without a second press.
TEST_F(MenuFrame, RewardsGoOnAfterWhatCameBeforeThem)
{
    constexpr float overOthers = 1.0f;
    const auto rewards = Popups::Open<PanelPopupItemReward>(
        "Rewards", "", std::vector{ItemInfo::Of(eItemCategory::CHARACTERS, 1, 1, 1)});
    UiPlayer::RunSeconds(1.5f);
    rewards->OnButton_Close();
    UiPlayer::RunFrames(2); // the rewards are flying to the bar
    const auto urgent =
        PopupManager::GetInstance()->ActivatePopUpWithPriority<PanelPopupOk>("PanelPopupOk", overOthers);
    // Without an interruption, the popup would be gone some time after its closing. Here it must
    // still exist after a second but be inactive, which shows that it waits behind the urgent one.
    UiPlayer::RunSeconds(1.0f);
    ASSERT_TRUE(rewards);
    EXPECT_FALSE(rewards->Object().IsActive());
    urgent->ClosePopup(true);
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(rewards);
}

// With an empty list nothing flies to the bar, so no arrival can set the count going again.
// Closing the popup must do it all the same, or the bar would keep the old amount.
TEST_F(MenuFrame, NoRewardsHoldNothingUp)
{
    PanelMenuPlayer::OnToggleTallyEvent(false);
    Wallet().AttemptCredit(eCurrency::Gold, 40, "");
    const auto popup = Popups::Open<PanelPopupItemReward>("Rewards", "", std::vector<ItemInfo>());
    UiPlayer::RunSeconds(1.5f);
    popup->OnButton_Close();
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(popup);
    EXPECT_EQ(Gold(), Text::Format("{0:n0}", Wallet().Gold()));
}

/// A page shows a dozen rewards, and a tap brings the next page. All rewards must be shown.
TEST_F(MenuFrame, ShowsAnyNumberOfRewards)
{
    // One reward and six fit on a single page. Thirty need three pages of 12, 12 and 6, so the
    // loop below closes that popup three times.
    for (int count : {1, 6, 30}) {
        std::vector<ItemInfo> items;
        // Gives each item its own pair of numbers: item 0 gets 0 and 1, item 9 gets 9 and 1, item
        // 10 gets 0 and 2, item 29 gets 9 and 3. Equal items would be merged into one cell, and
        // the sum of the cells would fall short of the count.
        for (int i = 0; i < count; ++i) items.push_back(ItemInfo::Of(eItemCategory::CHARACTERS, i % 10, 1 + i / 10, 1));
        const auto popup = Popups::Open<PanelPopupItemReward>("Rewards", "", items);
        int shown = 0;
        // Ends as soon as the popup is gone. The limit of five pages keeps a popup that never
        // closes from hanging the test; the check after the loop then reports it.
        for (int page = 0; popup && page < 5; ++page) {
            UiPlayer::RunSeconds(1.5f);
            UiPlayer::Picture("rewards_" + std::to_string(count) + "_" + std::to_string(page));
            // Has to be read before the press, which replaces the cells with those of the next
            // page or closes the popup.
            shown += popup->gridItems->Object().ChildCount();
            popup->OnButton_Close();
            UiPlayer::RunSeconds(2.0f);
        }
        EXPECT_FALSE(popup);
        EXPECT_EQ(shown, count);
    }
}

TEST_F(MenuFrame, ALevelIsCelebratedBehindWhatIsOpen)
{
    const auto before = Popups::Open<PanelPopupOk>("Title", "First this", false);
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    // Adds what leads from level 1 to level 3 in one go, so that the bar in the popup has two
    // levels to climb.
    levels.AddXp(static_cast<int>(levels.GetXpRequired(1, 3)));
    ASSERT_TRUE(PanelPopupLevelUp::ShowLevelUp({}));
    // Finds the popup although it is still queued behind the first one. The checks below need the
    // handle before the popup becomes visible.
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupLevelUp>();
    UiPlayer::RunSeconds(0.3f);
    EXPECT_FALSE(popup->Object().IsActive());
    EXPECT_TRUE(before->Object().IsActive());
    before->ClosePopup(true);
    UiPlayer::RunSeconds(0.3f);
    // The popup starts from the old level, though the player's data already hold the new one. At
    // 0.3 seconds the climb hasn't reached the next level yet.
    EXPECT_EQ(UiPlayer::TextOf(*popup->experience, "labelLevel"), "Level 1");
    // Presses during the climb may hurry it but mustn't close the popup. Only after level 3 and
    // the hint for closing are shown does one more press close it.
    for (int press = 0; press < 2; ++press) popup->OnButton_Close(); // the player presses twice
    UiPlayer::RunSeconds(2.0f);
    ASSERT_TRUE(popup) << "the player should see what the new level brings";
    EXPECT_EQ(UiPlayer::TextOf(*popup->experience, "labelLevel"), "Level 3");
    EXPECT_TRUE(UiPlayer::IsShown(*popup, "labelClose"));
    popup->OnButton_Close();
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(popup);
}

TEST_F(MenuFrame, EachLevelTellsOnlyOfWhatItHasOpened)
{
    XpLevels& levels = PlayerData::Current().m_XpLevels;
    std::map<int, std::string> news;
    for (int level = 2; level <= 5; ++level) { // the player doesn't go home in between
        // Adds exactly what is missing to the next level, so that each turn rises by one. The
        // assertion below guards this, because the texts are stored under the level.
        levels.AddXp(static_cast<int>(levels.GetNextXpLevel() - levels.m_CurrentXp));
        ASSERT_EQ(levels.m_CurrentXpLevel, level);
        ASSERT_TRUE(PanelPopupLevelUp::ShowLevelUp({}));
        const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupLevelUp>();
        news[level] = UiPlayer::TextOf(*popup, "labelInfo");
        // The popup has to be gone before the next turn, as GetPopup looks for it by type and
        // could otherwise return the one of the level before.
        popup->ClosePopup(true);
        UiPlayer::RunSeconds(1.0f);
    }
    using testing::HasSubstr, testing::Not;
    const std::string events = Texts::Get("k_POP_MODE_EV_INFO"), versus = Texts::Get("k_POP_MODE_PVP_INFO");
    // Level 3 must tell of events alone, level 4 of versus alone, and level 5 of neither. A popup
    // that listed everything opened since the last visit home would repeat the events at level 4.
    EXPECT_THAT(news[3], testing::AllOf(HasSubstr(events), Not(HasSubstr(versus))));
    EXPECT_THAT(news[4], testing::AllOf(HasSubstr(versus), Not(HasSubstr(events))));
    EXPECT_THAT(news[5], testing::AllOf(Not(HasSubstr(versus)), Not(HasSubstr(events))));
}

TEST_F(MenuFrame, GoldMakesUpForMissingCash)
{
    Wallet().AttemptCredit(eCurrency::Gold, 100, "");
    // Taken after the credit, so that the last check measures only what the exchange has cost.
    int64_t gold = Wallet().Gold();
    // The first turn declines the offer and the second accepts it. As the price is worked out anew
    // in each turn, the second also shows that declining took no cash.
    for (const char* button : {"buttonClose", "buttonCenter"}) {
        // Stays empty until the wallet answers. An empty optional equals neither true nor false,
        // so the comparison below also fails if the callback isn't called at all.
        std::optional<bool> isPaid;
        // One more than the player has, so that exactly one cash is missing. With 50 cash the
        // price is 51: all 50 are spent and one gold covers the rest, which gives the final
        // balances of 0 and one gold less.
        int price = static_cast<int>(Wallet().Cash()) + 1;
        Wallet().AttemptDebit(eCurrency::Cash, price, "", [&](bool paid) { isPaid = paid; });
        UiPlayer::RunSeconds(0.4f);
        auto question = PopupManager::GetInstance()->GetPopup<PanelPopupCurrency>();
        ASSERT_TRUE(question);
        UiPlayer::Click(*question, button);
        UiPlayer::RunFrames(2);
        EXPECT_EQ(isPaid, button == std::string("buttonCenter"));
    }
    EXPECT_EQ(Wallet().Cash(), 0);
    EXPECT_EQ(Wallet().Gold(), gold - 1);
}

TEST_F(MenuFrame, ABubbleExplainsWhatIsTapped)
{
    SceneObject& root = UiRoot::Get().Object();
    m_manager->_pnlTooltip = m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelTooltip", root);
    m_manager->_pnlNotification = m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelNotification", root);
    EXPECT_FALSE(PanelTooltip::IsActive());
    PanelNotification::AddMessage("", "Versus", "This is open to you now");
    PanelNotification::AddMessage("", "Events", "So is this");
    // Has the same title as the first message, though another stands between them. The two must
    // share one banner, with their texts on separate lines in the order in which they were added.
    PanelNotification::AddMessage("", "Versus", "Somebody waits for you");
    PanelNotification::ShowPendingNotifications();
    UiPlayer::Click(*m_manager->_pnlMenuPlayer, "widgetCurrencyHard");
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PanelTooltip::IsActive());
    UiPlayer::Picture("Notices");
    EXPECT_EQ(UiPlayer::TextOf(*m_manager->_pnlNotification, "labelTitle"), "Versus");
    EXPECT_EQ(UiPlayer::TextOf(*m_manager->_pnlNotification, "labelMessage"),
              "This is open to you now\nSomebody waits for you");
    EXPECT_TRUE(m_manager->_pnlNotification->GetActive());
    PanelTooltip::AttemptHideTooltip();
    UiPlayer::RunFrames(2);
    // Hiding only starts the fade, so the bubble still counts as active two frames later. The wait
    // below then sees both bubble and banner to their end.
    EXPECT_TRUE(PanelTooltip::IsActive()) << "it fades";
    constexpr double most = 60.0; // seconds: slow machines show the notice for longer
    EXPECT_TRUE(
        RunFramesUntil([&] { return !PanelTooltip::IsActive() && !m_manager->_pnlNotification->GetActive(); }, most));
}

TEST_F(MenuFrame, ABannerOpensWhatItTellsOfEvenWhenItIsJustGoing)
{
    m_manager->_pnlNotification =
        m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelNotification", UiRoot::Get().Object());
    const auto& banner = *Scenes::FindComponent<PanelNotification>(true);
    const auto isShown = [&] { return banner.buttonOpen->IsActive(); };
    for (const bool isGoing : {false, true}) {
        int opened = 0;
        // AddMessage returns the stored message, so its action can be set after it has been
        // queued, but before the banners are started.
        PanelNotification::AddMessage("", "Versus", "This is open to you now", 0.5f).Open = [&] { ++opened; };
        PanelNotification::ShowPendingNotifications();
        ASSERT_TRUE(RunFramesUntil(isShown, 60.0));
        // The message is shown for half a second, so at 0.75 seconds the banner is on its way out.
        // It must still take a press then.
        if (isGoing) UiPlayer::RunSeconds(0.75f);
        // Only the first press may run the action. The second must be swallowed by the banner and
        // not reach the bar below it.
        for (int times = 0; times < 2; ++times) UiPlayer::Click(*banner.buttonOpen);
        EXPECT_EQ(opened, 1) << isGoing;
        EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive())
            << "the second press shouldn't open the player's profile, which lies below the banner";
        // The action refers to the counter of this turn, so the banner has to be gone before the
        // turn ends and the counter with it.
        EXPECT_TRUE(RunFramesUntil([&] { return !banner.GetActive(); }, 60.0));
        EXPECT_FALSE(isShown()) << "what lies below is free";
    }
    int opened = 0;
    PanelNotification::AddMessage("", "Cage", "The next round begins", 0.5f).Open = [&] { ++opened; };
    PanelNotification::ShowPendingNotifications();
    ASSERT_TRUE(RunFramesUntil(isShown, 60.0));
    UiPlayer::RunSeconds(0.75f);
    // Changes the state while the banner is going but can still be pressed. The same press that
    // worked in the loop must now do nothing.
    GameManager::m_state = eGameState::GAME;
    UiPlayer::Click(*banner.buttonOpen);
    EXPECT_EQ(opened, 0) << "a ring loads, over which that screen would lie";
    // The state is static and TearDown only unloads panels, so it is put back here. The check
    // above is an EXPECT, which lets the test get this far even if it fails.
    GameManager::m_state = eGameState::MENU;
}

TEST_F(MenuFrame, ABannerMovesWhenThePlayerOpensAnotherScreen)
{
    m_manager->_pnlNotification =
        m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelNotification", UiRoot::Get().Object());
    const auto& banner = *Scenes::FindComponent<PanelNotification>(true);
    const auto height = [&] { return banner.widgetContent->Object().Position().y; };
    m_manager->OnMenuUITransition(UIManager::MenuState::HOME);
    // Thirty seconds outlast both changes of screen, so the same banner is measured throughout.
    PanelNotification::AddMessage("", "Versus", "This is open to you now", 30.0f);
    PanelNotification::ShowPendingNotifications();
    ASSERT_TRUE(RunFramesUntil([&] { return banner.buttonOpen->IsActive(); }, 60.0));
    const float atHome = height();
    m_manager->OnMenuUITransition(UIManager::MenuState::STORE);
    UiPlayer::RunSeconds(1.0f);
    // Smaller values of y lie further down: in the store the banner must sit lower than at home.
    EXPECT_LT(height(), atHome) << "it would cover the store's tabs, or the player's name above them";
    // The area that takes presses must move along with the picture, or a press would land where
    // the banner no longer is.
    EXPECT_EQ(height(), banner.buttonOpen->Position().y);
    m_manager->OnMenuUITransition(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(height(), atHome);
}

TEST_F(MenuFrame, NewsWaitUntilThePlayerCanSeeThem)
{
    m_manager->_pnlNotification =
        m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelNotification", UiRoot::Get().Object());
    const PanelBase& panel = *m_manager->_pnlNotification;
    const auto shows = [&](const std::string& title, double within = 60.0) {
        // The title alone isn't enough, since a label keeps its text after its panel has closed.
        const auto isShown = [&] { return panel.GetActive() && UiPlayer::TextOf(panel, "labelTitle") == title; };
        return RunFramesUntil(isShown, within);
    };
    for (const char* title : {"Versus", "A gift", "Alliance"}) PanelNotification::AddMessage("", title, "", 0.5f);
    PanelNotification::ShowPendingNotifications();
    ASSERT_TRUE(shows("Versus"));
    // ends the manager's routines, which would load a ring when the manager's state changes
    m_manager->StopAllRoutines();
    GameManager::m_state = eGameState::GAME;
    EXPECT_TRUE(RunFramesUntil([&] { return !panel.GetActive(); }, 60.0));
    // Much longer than the half second of a message. If the queue went on in the ring, the second
    // message would be used up here, and the wait for it below would fail.
    UiPlayer::RunSeconds(3.0f);
    GameManager::m_state = eGameState::MENU;
    PanelNotification::ShowPendingNotifications();
    EXPECT_TRUE(shows("A gift"));
    Loop::SetPaused(true);
    // Runs out after five seconds on purpose: while the loop is paused, the last message must
    // neither appear nor be lost.
    EXPECT_FALSE(shows("Alliance", 5.0)) << "news should wait while the player's window is minimised";
    Loop::SetPaused(false);
    EXPECT_TRUE(shows("Alliance"));
}

TEST_F(MenuFrame, APrizeTakenMeanwhileIsNoNews)
{
    m_manager->_pnlNotification =
        m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelNotification", UiRoot::Get().Object());
    const PanelBase& panel = *m_manager->_pnlNotification;
    PlayerInbox& inbox = PlayerInbox::Current();
    for (const char* prize : {"Brawl week", "Managers' cup"}) {
        // Copies the pointer to the name, so the words can still be asked for after this turn of
        // the loop.
        const auto write = [prize] { return Inbox::Words{prize, ""}; };
        ASSERT_TRUE(RewardAnalyser::AddRewardToInbox({RewardItem(eItemCategory::CURRENCY, 1, -1, 5)}, write, prize));
        inbox.Announce(prize, prize);
    }
    PlayerInbox::Messages taken = inbox.GetMessages();
    // Leaves only the first prize in the list to be claimed. The other one stays in the inbox, and
    // its announcement must still appear.
    std::erase_if(taken, [](const auto& each) { return each->m_RefRewardMsg.uniqueIdForDev != "Brawl week"; });
    ASSERT_EQ(inbox.Claim(taken).size(), 1u);
    PanelNotification::ShowPendingNotifications();
    std::set<std::string> seen;
    // Collects the titles as a side effect of being asked whether the banners are over. A banner
    // that came and went between two checks by hand would be missed.
    const auto isOver = [&] {
        if (panel.GetActive()) seen.insert(UiPlayer::TextOf(panel, "labelTitle"));
        return !panel.GetActive();
    };
    EXPECT_TRUE(RunFramesUntil(isOver, 60.0));
    EXPECT_TRUE(seen.contains("Managers' cup"));
    EXPECT_FALSE(seen.contains("Brawl week"));
}

TEST_F(MenuFrame, ABubbleGoesWithWhatItExplains)
{
    SceneObject& root = UiRoot::Get().Object();
    m_manager->_pnlTooltip = m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelTooltip", root);
    SceneObject& explained = SceneObject::Create("explained", &root);
    // A minute is far longer than the test runs, so the bubble can't end by its own time. If it
    // goes, it is because the object that it explains was destroyed.
    PanelTooltip::AttemptShowTooltip(explained, "This is open to you now", {.seconds = 60.0f});
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(PanelTooltip::IsActive());
    explained.Destroy();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(PanelTooltip::IsActive());
}

TEST_F(MenuFrame, AfterALongPlayOnlyTheAmountsAreToldOfTheLastNews)
{
    SceneObject& root = UiRoot::Get().Object();
    m_manager->_pnlNotification = m_manager->LoadPanel("03_UI_Assets/Prefabs/PanelNotification", root);
    const PanelBase& panel = *m_manager->_pnlNotification;
    for (const char* title : {"Thrower", "Regular", "Collector", "Survivor", "Giant slayer", "Showman"})
        PanelNotification::AddMessage("", title, "Done", 0.0f);
    // adds two more messages, though the first banner has room for only one of them
    for (int others = 0; others < 2; ++others) PanelNotification::AddMessage("", "Thrower", "Done", 0.0f);
    // Marks the message as an amount before the banners start. It is the one text that must remain
    // when the later news are drawn together.
    PanelNotification::AddMessage("", "Thrower", "120 Cash", 0.0f, -1).IsSum = true;
    PanelNotification::ShowPendingNotifications();
    std::vector<std::string> seen;
    EXPECT_TRUE(RunFramesUntil(
        [&] {
            const std::string title = UiPlayer::TextOf(panel, "labelTitle");
            // Notes a title only when it differs from the last one noted, as the same banner is
            // seen over many frames.
            if (panel.GetActive() && !title.empty() && (seen.empty() || seen.back() != title)) {
                seen.push_back(title);
                if (seen.size() == 3) UiPlayer::Picture("Together");
            }
            return !panel.GetActive();
        },
        60.0));
    // Nine messages make three banners: the first two titles have their own, and everything after
    // them shares the third. Names such as Collector must not appear as titles.
    EXPECT_THAT(seen, testing::ElementsAre("Thrower", "Regular", "Rewards"));
    EXPECT_EQ(UiPlayer::TextOf(panel, "labelMessage"), "120 Cash") << "amounts are always told";
}

TEST_F(MenuFrame, TheEnergyTellsWhenThereIsMore)
{
    ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    // Fills the energy to 10 first, so that using 4 leaves exactly the 6 that the popup must show.
    energy.AttemptRefillEnergy();
    ASSERT_TRUE(energy.AttemptConsumeEnergy(4));
    UiPlayer::Click(*m_manager->_pnlMenuPlayer, "widgetEnergy");
    UiPlayer::RunSeconds(0.4f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupEnergyInfo>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(UiPlayer::TextOf(*popup, "LabelDefaultEnergyCount"), "6/10");
    EXPECT_THAT(UiPlayer::TextOf(*popup, "labelDefaultTimer"), testing::StartsWith("One more in "));
    // Changes the energy behind the open popup. The count must go from 6 to 10 without the popup
    // being opened again.
    energy.AttemptRefillEnergy();
    UiPlayer::RunSeconds(0.4f);
    EXPECT_EQ(UiPlayer::TextOf(*popup, "LabelDefaultEnergyCount"), "10/10") << "it follows while it is open";
    UiPlayer::Click(*popup, "buttonCenter");
    UiPlayer::RunSeconds(0.4f);
    EXPECT_FALSE(popup);
}

TEST_F(MenuFrame, AFreeAgentsContractRingsThePictureWhileItWorks)
{
    PlayerData& player = PlayerData::Current();
    player.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_5, 1, "");
    const auto baker = player.GetOwnedCharacter(eCharacterNames::Baker, eRarity::STAR_5);
    ASSERT_TRUE(baker->ApplyFreeAgent());
    // Tells the bar of the contract, so that the colour copied below is the one that belongs to a
    // working contract.
    PlayerSaveData::OnProfileChanged();
    const Sprite& ring = *m_manager->_pnlMenuPlayer->Object().Get<PanelMenuPlayer>()->spriteCharacterFrame;
    const Color green = ring.GetColor();
    // Moves the start back by the whole duration, so that the contract has just run out without
    // any waiting.
    baker->m_character->m_FreeAgentActivatedTimeStamp -=
        GameVariables::Instance().m_FreeAgentConfigData.FreeAgentActiveTimeDurationInSecs;
    baker->m_character->m_FreeAgentActiveTimeStamp = GameManager::TimeInSeconds();
    baker->UpdateFreeAgentTime();
    // No frame has run since the update, so the ring must have changed its colour during that
    // call. The reference to the sprite shows the present colour, the copy the earlier one.
    EXPECT_NE(ring.GetColor(), green);
}

TEST_F(MenuFrame, TheBarBelowLeadsToEveryScreen)
{
    std::vector<UIManager::MenuState> seen;
    // Listens for as long as this object lives. The list must match exactly, so a press that
    // changed the screen twice, or not at all, would be noticed.
    Connection listening = UIManager::OnMenuUITransitionEvent.Connect([&](auto state) { seen.push_back(state); });
    auto& bar = static_cast<PanelMenuNavigation&>(*m_manager->_pnlMenuNavigation);
    for (auto state : {NavigationState::SQUAD, NavigationState::LOOT, NavigationState::HOME}) {
        UiPlayer::Click(*bar.GetNavigationObject(state));
        UiPlayer::RunSeconds(0.3f);
        EXPECT_EQ(PanelMenuNavigation::State(), state);
    }
    using enum UIManager::MenuState;
    EXPECT_EQ(seen, (std::vector{SQUAD, LOOT, HOME}));
    // The bar stands at home after the loop, so the mark on the squad can come only from this
    // call, which involves no press on the bar.
    UIManager::OnMenuUITransitionEventForgetPrevState(SQUAD);
    EXPECT_EQ(PanelMenuNavigation::State(), NavigationState::SQUAD)
        << "the bar should mark the squad, to which a loot case brings the player back, too";
}

TEST_F(MenuFrame, TheBarBelowShowsWhatIsLockedInEachLanguage)
{
    const auto& bar = static_cast<PanelMenuNavigation&>(*m_manager->_pnlMenuNavigation);
    const auto* alliance = bar.GetNavigationObject(NavigationState::ALLIANCE)->Get<PanelMenuNavigationObject>();
    ASSERT_TRUE(alliance->spriteLock->IsActive()) << "without a server";
    Texts::SetLanguage("German");
    // A change of language renews the texts of the bar, and this must not remove the lock.
    EXPECT_TRUE(alliance->spriteLock->IsActive());
    // The language is shared by the whole program, and other tests compare English texts such as
    // "Level 1".
    Texts::SetLanguage("English");
}
