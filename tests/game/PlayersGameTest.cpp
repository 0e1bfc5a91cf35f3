// The game as a player knows it: from the program's first scene to the menu, and what the next start restores.
#include "backend/QV_User.h"
#include "backend/clans/QV_ClanActivity.h"
#include "core/audio/AudioManager.h"
#include "core/audio/AudioMutes.h"
#include "core/balancing/GameVariables.h"
#include "core/graphics/QualityCheck.h"
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/net/ThreadPool.h"
#include "engine/render/Screen.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/DropDown.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Slider.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "fight/hud/results/ExperienceBar.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "game/GameScenes.h"
#include "game/SavedPlayer.h"
#include "game/StartedGame.h"
#include "game/matches/KilledWhileWinning.h"
#include "modes/events/PlayerTeamSystem.h"
#include "modes/quests/CollectionManager.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "screens/calendars/PanelPopupDailyRewardsClaim.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/PanelPopupLevelUp.h"
#include "screens/frame/PanelPopupModeUnlocked.h"
#include "screens/home/PanelMenuEula.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/home/PanelMenuHomeWidget.h"
#include "screens/home/PanelMenuIntro.h"
#include "screens/home/PanelPopupEula.h"
#include "screens/home/PanelPopupMatch.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/settings/PanelAboutHandler.h"
#include "screens/settings/PanelMenuSettings.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/PanelPopupStoreBundleSimple.h"
#include "services/platform/Device.h"
#include "social/alliance/AllianceMessage.h"
#include "support/Asked.h"
#include "support/ClockAhead.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "support/PadPlayer.h"
#include "support/UiPlayer.h"
#include "support/servers/RemoteDataServer.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UITheme.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelPopupItemInfo.h"

#include <chrono>
#include <filesystem>
#include <gmock/gmock.h>
#include <random>
#include <thread>

using testing::HasSubstr;

namespace {

using MenuState = UIManager::MenuState;

using PlayersGame = GameTest;

PlayerData& Player() { return PlayerData::Current(); }
std::string Numbers() { return Player().m_XpLevels.Pack() + " " + Player().m_wallet.Pack(); }

bool IsMusicPlaying()
{
    return std::ranges::any_of(AudioManager::Instance().Object().GetAll<AudioSource>(), [](const AudioSource* source) {
        return source->IsPlaying() && source->Clip()->Name().starts_with("Music");
    });
}

const Component& TopBar() { return *UIManager::GetInstance()->GetPlayer(); }

}

TEST_F(PlayersGame, BeginsWithTheTermsOfUseOnce)
{
    Game::Start();
    Preferences::DeleteAll();
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunFramesUntil([] { return Scenes::FindComponent<PanelMenuEula>(); }));
    const PanelMenuEula& terms = *Scenes::FindComponent<PanelMenuEula>();
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("terms");
    UiPlayer::Click(terms, "buttonRead");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("terms-read");
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupEula>(), "buttonClose");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Click(terms, "m_ContinueBtn");
    ASSERT_TRUE(RunUntilMenu(MenuState::HOME));
    UiPlayer::RunSeconds(0.1f);
    EXPECT_FALSE(Scenes::FindComponent<PanelMenuEula>());
    ThreadPool::WaitUntilIdle();
    EXPECT_THAT(Storage::Read("start-files.txt").ValueOr(""), HasSubstr("/GameBalancing/"))
        << "the next start reads all of them ahead";
}

TEST_F(PlayersGame, LeadsOverTheTitleToTheMenuAndIntoAFight)
{
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunUntilMenu(MenuState::INTRO_TOUCH));
    auto* intro = Scenes::FindComponent<PanelMenuIntro>();
    ASSERT_TRUE(intro);
    UiPlayer::RunSeconds(0.6f);
    UiPlayer::Picture("title");
    EXPECT_TRUE(IsMusicPlaying());
    UiPlayer::Click(*intro, "widgetTouch");
    ASSERT_TRUE(RunUntilMenu(MenuState::HOME));
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Picture("home");
    EXPECT_EQ(UiPlayer::TextOf(TopBar(), "labelLevel"), "Level 1");
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight");
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupMatch>(), "buttonCenter");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(GameManager::m_state, eGameState::GAME);
    EXPECT_TRUE(PanelLoading::Fighters[0] && PanelLoading::Fighters[1]) << "the player should see who fights whom";
    EXPECT_TRUE(UIManager::GetLoaded());
    EXPECT_FALSE(IsMusicPlaying()) << "not before both stand in the ring";
}

TEST_F(PlayersGame, GreetsWithWhatTheCalendarsHaveToday)
{
    HomeGreetings::greets = true;
    StartGame();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "the first match comes first";
    LevelManager::OnMatchEnded(60.0, false);
    for (int day = 0; day < 2; ++day) {
        SetClockAhead([=] { return day * 86400.0; });
        const int64_t cash = Player().m_wallet.Cash();
        Scenes::FindComponent<HomeGreetings>()->Begin();
        UiPlayer::RunSeconds(0.8f);
        UiPlayer::PressEnter(); // this press comes too early, and must not open anything else
        UiPlayer::RunSeconds(1.7f);
        auto greeting = PopupManager::GetInstance()->GetPopup<PanelPopupDailyRewardsClaim>();
        ASSERT_TRUE(greeting) << day;
        UiPlayer::Picture("greeting_" + std::to_string(day));
        EXPECT_TRUE(PanelPopupDailyRewardsClaim::Claimable().empty());
        EXPECT_GT(Player().m_wallet.Cash(), cash);
        UiPlayer::Click(*greeting, "buttonClose");
        UiPlayer::RunSeconds(1.0f);
        EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << day;
    }
    DateTime::SetClock({});
}

TEST_F(PlayersGame, HasTodaysGiftHoweverMuchElseThereIsToTell)
{
    StartGame();
    UiPlayer::RunSeconds(1.0f); // waits for the home screen
    Player().m_XpLevels.AddXp(450);
    HomeGreetings::greets = true;
    Scenes::FindComponent<HomeGreetings>()->Begin();
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    ASSERT_FALSE(PanelPopupDailyRewardsClaim::Claimable().empty());
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return popups->GetPopupActive<PanelPopupLevelUp>(); }, 2.0f));
    popups->DeactivatePopup();
    UiPlayer::RunSeconds(1.5f);
    EXPECT_TRUE(PanelPopupDailyRewardsClaim::Claimable().empty()) << "tomorrow there is another one";
    EXPECT_FALSE(popups->GetPopupActive()) << "a little cash needs no page after the new level's";
}

TEST_F(PlayersGame, CountsMoneyOnceItsPageHasCome)
{
    StartGame();
    const int64_t before = Player().m_wallet.Cash();
    Player().m_XpLevels.AddXp(450);
    ASSERT_GT(Player().m_wallet.Cash(), before) << "new levels pay, and their page comes later";
    const ItemInfo won(RewardItem(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Cash), -1, 100));
    const auto popup = Popups::Open<PanelPopupItemReward>("", "", std::vector{won});
    UiPlayer::RunFrames(2);
    EXPECT_THAT(UiPlayer::TextOf(*popup, "ItemName"), HasSubstr(Texts::Format("k_MONEY_NOW", before)));
}

/// Rewards that several tasks and collections have paid must be shown together, each kind as one sum.
TEST_F(PlayersGame, ShowsEarnedRewardsAtOnce)
{
    StartGame();
    for (const eGameMode mode : {eGameMode::QUEST, eGameMode::QUEST, eGameMode::COLLECTION})
        RewardAnalyser::CacheRewards(mode, "A task", "", {{eItemCategory::CHAR_LEVELUP_MATERIAL, 0, 1, 100}});
    EXPECT_TRUE(PanelPopupItemReward::ShowEarned());
    EXPECT_FALSE(PanelPopupItemReward::ShowEarned());
    UiPlayer::RunSeconds(0.1f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>();
    ASSERT_TRUE(popup);
    ASSERT_EQ(popup->gridItems->Object().ChildCount(), 1);
    EXPECT_EQ(popup->gridItems->Object().GetInChildren<PanelMenuItemObject>()->Info()->Quantity, 300);
    UiPlayer::Click(*popup, "shade");
    UiPlayer::RunSeconds(1.5f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "one press is enough";
}

/// A little money must not open a page of rewards, and neither must rewards that come with a new level: the level's own
/// page shows those.
TEST_F(PlayersGame, HasNoPageForMoneyAloneNorForWhatCameWithALevel)
{
    StartGame();
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    const auto earn = [](const RewardItem& reward) {
        RewardAnalyser::CacheRewards(eGameMode::QUEST, "A task", "", {reward});
    };
    earn({eItemCategory::CURRENCY, 0, 0, 1});
    EXPECT_FALSE(PanelPopupItemReward::ShowEarned());
    EXPECT_FALSE(popups->GetPopupActive());
    Player().m_XpLevels.AddXp(100);
    ASSERT_NE(Player().m_XpLevels.levelUpFrom, 0);
    earn({eItemCategory::CHAR_LEVELUP_MATERIAL, 0, 1, 77});
    earn({eItemCategory::HEAL_REVIVE_KIT, 0, 0, 3});
    ASSERT_TRUE(PanelPopupLevelUp::ShowLevelUp({}));
    UiPlayer::RunSeconds(0.1f);
    const auto tiles =
        popups->GetPopup<PanelPopupLevelUp>()->gridItems->Object().GetAllInChildren<PanelMenuItemObject>();
    const auto lists = [&](eItemCategory category) {
        return std::ranges::any_of(tiles, [=](const auto* tile) { return tile->Info()->Item == category; });
    };
    EXPECT_TRUE(lists(eItemCategory::CHAR_LEVELUP_MATERIAL));
    EXPECT_FALSE(lists(eItemCategory::HEAL_REVIVE_KIT)) << "a banner is enough for a few things to use up";
}

TEST_F(PlayersGame, HasAShowsColoursUntilItsPeriodEnds)
{
    StartGame();
    const auto colours = [] {
        std::vector<Color> all;
        for (const auto* follower : UiRoot::Get().Object().GetAllInChildren<UIThemeColor>(true))
            if (const auto* widget = follower->Object().Get<Widget>()) all.push_back(widget->GetColor());
        return all;
    };
    const std::vector<Color> usual = colours();
    auto& shows = PlayerTeamSystem::Current();
    ASSERT_TRUE(shows.SelectTeamShowType(shows.GetMyActiveShowTypeList().front()));
    EXPECT_NE(colours(), usual);
    SetClockAhead([] { return 40.0 * 86400; });
    shows.Update();
    EXPECT_EQ(colours(), usual);
    DateTime::SetClock({});
}

TEST_F(PlayersGame, ReadsTheSumOfSmallAmountsThatCameTogether)
{
    StartGame();
    for (const int gold : {1, 2}) {
        RewardAnalyser::CacheRewards(eGameMode::QUEST, "A task", "", {{eItemCategory::CURRENCY, 0, 0, gold}});
        EXPECT_FALSE(PanelPopupItemReward::ShowEarned());
    }
    std::string told;
    UiPlayer::RunUntil(
        [&] {
            const auto* notice = Scenes::FindComponent<PanelNotification>();
            if (notice && notice->GetActive()) told = notice->labelMessage->Text();
            return told == "3 Gold";
        },
        10.0f);
    EXPECT_EQ(told, "3 Gold");
}

/// A banner has a place of its own at home, but covers a part of the story's first card.
TEST_F(PlayersGame, SeesOnlyImportantBannersOverCards)
{
    StartGame();
    const auto isShown = [] {
        const auto* notice = Scenes::FindComponent<PanelNotification>();
        return notice && notice->buttonOpen->IsActive() && notice->labelTitle->Text() == "First steps";
    };
    for (const bool isImportant : {true, false}) {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        PanelNotification::AddMessage("", "First steps", "Play 10 matches: 4/10", 6.0f, isImportant ? 1 : -1);
        ASSERT_TRUE(UiPlayer::RunUntil(isShown, 10.0f));
        UiPlayer::RunSeconds(1.0f);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
        UiPlayer::RunSeconds(1.5f);
        EXPECT_EQ(isShown(), isImportant);
        UiPlayer::RunUntil([&] { return !isShown(); }, 10.0f);
    }
}

TEST_F(PlayersGame, ShowsEarnedRewardsLaterDuringAPress)
{
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    RewardAnalyser::CacheRewards(eGameMode::QUEST, "A task", "", {{eItemCategory::CHAR_LEVELUP_MATERIAL, 0, 1, 100}});
    const SceneObject& fight = UiPlayer::Find(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight");
    UiPlayer::Drag(fight, Vec2(0.0f), 1);
    EXPECT_TRUE(PanelPopupItemReward::ShowEarned());
    UiPlayer::RunFrames(2);
    UiPlayer::Release();
    UiPlayer::RunSeconds(0.5f);
    PopupManager& popups = *PopupManager::GetInstance();
    EXPECT_TRUE(popups.GetPopupActive<PanelPopupMatch>()) << "that was meant";
    popups.DeactivatePopup();
    EXPECT_TRUE(PanelPopupItemReward::ShowEarned());
}

/// The player must hear at once that a friend has taken the alliance out of a war. Other messages about a war wait
/// until the player can do something in it.
TEST_F(PlayersGame, HearsThatAFriendHasTakenTheirAllianceOutOfAWar)
{
    StartGame();
    UiPlayer::RunSeconds(1.0f);
    QV_ClanActivity activity;
    activity.user = QV_User::Create("Beth");
    const auto told = std::make_shared<QV_ClanActivityCustomMessage>();
    activity.data = told;
    using enum eAllianceActivityCustomMessageState;
    for (const auto what : {WAR_ENLISTED, WAR_DELISTED}) {
        told->tag = AllianceMessage::TagOf(what, "Warx0");
        AllianceMessage::ShowAsNotification(activity);
    }
    const auto hears = [] {
        const auto* notice = Scenes::FindComponent<PanelNotification>();
        return notice && notice->labelMessage->Text() == "Beth has taken your alliance out of the war.";
    };
    EXPECT_TRUE(UiPlayer::RunUntil(hears, 10.0f));
}

TEST_F(PlayersGame, HasABundleAfterTheBeginnersTime)
{
    StartGame();
    Player().m_XpLevels.m_CurrentXpLevel = 4;
    Player().m_XpLevels.m_CurrentTotalXp = 500;
    Player().m_wallet.AttemptCredit(eCurrency::Gold, 20, "");
    for (QV_DailyReward::Calendar calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
    const int64_t gold = Player().m_wallet.Gold();
    CollectionManager& collections = CollectionManager::Current();
    // this collection pays nothing for a won match
    ASSERT_TRUE(collections.ActivateCollection(*collections.Collections()[1]));
    HomeGreetings::greets = true;
    LevelManager::OnMatchEnded(60.0, true);
    Scenes::FindComponent<HomeGreetings>()->Begin();
    UiPlayer::Drag(Scenes::FindComponent<PanelMenuHome>()->Object(), Vec2(0.0f), 1);
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive())
        << "a popup has come between the player and the pressed button";
    UiPlayer::Release();
    for (const bool isWon : {false, true}) {
        LevelManager::OnMatchEnded(60.0, isWon);
        Scenes::FindComponent<HomeGreetings>()->Begin();
        UiPlayer::RunSeconds(2.0f);
        EXPECT_EQ(PopupManager::GetInstance()->GetPopupActive<PanelPopupStoreBundleSimple>(), isWon)
            << "only a winner should be offered the bundle, not a player who has just lost";
    }
    auto offer = PopupManager::GetInstance()->GetPopup<PanelPopupStoreBundleSimple>();
    ASSERT_TRUE(offer);
    EXPECT_EQ(UiPlayer::TextOf(*offer, "labelTitle"), "Newcomer's bundle");
    UiPlayer::Picture("bundle");
    UiPlayer::Click(*offer, "buttonCost");
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("gold-question");
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupBuy>(), "buttonRight");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>());
    EXPECT_EQ(Player().m_wallet.Gold(), gold - 10);
}

TEST_F(PlayersGame, CelebratesEveryNewLevel)
{
    StartGame();
    HomeGreetings::greets = true;
    Player().m_XpLevels.AddXp(450); // experience from a task that is claimed at home
    const int level = Player().m_XpLevels.GetCurrentXpLevel();
    ASSERT_GT(level, 2);
    Player().m_XpLevels.CacheXpLevelUp(); // as if the player had begun the next match before seeing the new level
    UiPlayer::RunSeconds(0.4f);
    auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupLevelUp>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(UiPlayer::TextOf(*popup->experience, "labelLevel"), "Level 1");
    UIManager::GetInstance()->OnInput_Back();
    EXPECT_TRUE(popup) << "the back key shouldn't close the page before the player has seen the new level";
    UiPlayer::RunSeconds(1.1f);
    UiPlayer::Picture("level");
    UiPlayer::RunSeconds(6.0f);
    EXPECT_EQ(UiPlayer::TextOf(*popup->experience, "labelLevel"), "Level " + std::to_string(level));
    EXPECT_THAT(UiPlayer::TextOf(*popup, "labelInfo"), testing::EndsWith(Texts::Get("k_LEVEL_UP_PLACE")));
    UiPlayer::Picture("level_rewards");
    UiPlayer::Click(*popup, "areaClose");
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(popup);
    EXPECT_FALSE(PanelPopupLevelUp::ShowLevelUp({})) << "once is enough";
}

/// The offer that follows a new level must not be lost if the player closes the game before it.
TEST_F(PlayersGame, IsMadeTheOfferOfANewLevelAfterARestart)
{
    StartGame();
    XpLevels& levels = Player().m_XpLevels;
    levels.m_CurrentXpLevel = 10;
    levels.AddXp(static_cast<int>(levels.GetNextXpLevel()));
    levels.levelUpModes.clear();
    ASSERT_TRUE(PanelPopupLevelUp::ShowLevelUp({}));
    RestartGame();
    const auto isOffered = [] {
        Scenes::FindComponent<HomeGreetings>()->StartRoutine(HomeGreetings::ShowNewLevel());
        UiPlayer::RunSeconds(0.5f);
        return PopupManager::GetInstance()->GetPopupActive();
    };
    EXPECT_TRUE(isOffered());
    UiPlayer::Picture("level_offer");
    PopupManager::GetInstance()->DeactivatePopup();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_FALSE(isOffered()) << "once is enough";
}

TEST_F(PlayersGame, RisesWhereANewTableAsksForLess)
{
    StartGame();
    XpLevels& levels = Player().m_XpLevels;
    levels.m_CurrentXp = levels.GetNextXpLevel();
    Scenes::FindComponent<HomeGreetings>()->StartRoutine(HomeGreetings::ShowNewLevel());
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(levels.GetCurrentXpLevel(), 2);
}

TEST_F(PlayersGame, PressesTheIntendedButtonWhereAnOfferComesJustThen)
{
    StartGame();
    UiPlayer::RunSeconds(1.0f); // waits for the home screen, which takes no press before it has come
    Player().m_XpLevels.m_CurrentXpLevel = 4;
    Player().m_XpLevels.m_CurrentTotalXp = 500;
    for (QV_DailyReward::Calendar calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
    HomeGreetings::greets = true;
    Scenes::FindComponent<HomeGreetings>()->Begin();
    PopupManager& popups = *PopupManager::GetInstance();
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return popups.GetPopupActive<PanelPopupStoreBundleSimple>(); }, 2.0f));
    Mouse& mouse = Input::Add<Mouse>();
    mouse.MoveTo(
        UiRoot::WorldToScreen(UiPlayer::Find(*Scenes::FindComponent<PanelMenuHome>(), "buttonFight").Position()));
    mouse.Press();
    UiPlayer::RunFrames(3);
    mouse.Release();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_TRUE(popups.GetPopupActive<PanelPopupMatch>());
    Input::RemoveAll();
}

TEST_F(PlayersGame, IsOfferedOneThingInASitting)
{
    StartGame();
    Player().m_XpLevels.m_CurrentXpLevel = 6;
    Player().m_XpLevels.m_CurrentTotalXp = 500;
    for (QV_DailyReward::Calendar calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
    HomeGreetings::greets = true;
    PopupManager& popups = *PopupManager::GetInstance();
    const auto comesHome = [&] {
        Scenes::FindComponent<HomeGreetings>()->Begin();
        UiPlayer::RunSeconds(2.0f);
        const bool isOffered = popups.GetPopupActive();
        while (popups.GetPopupActive()) {
            popups.Shown()->ClosePopup(true);
            UiPlayer::RunSeconds(1.0f);
        }
        return isOffered;
    };
    EXPECT_TRUE(comesHome());
    EXPECT_FALSE(comesHome()) << "the player has only been to the squad, and should get no offer for that";
    LevelManager::OnMatchEnded(60.0, true);
    EXPECT_FALSE(comesHome()) << "the player has come to play, and has seen one offer already";
    SetClockAhead([] { return 7200.0; });
    EXPECT_TRUE(comesHome());
    DateTime::SetClock({});
}

TEST_F(PlayersGame, TellsOfEachModeThatNewLevelsHaveOpened)
{
    StartGame();
    XpLevels& levels = Player().m_XpLevels;
    while (levels.GetCurrentXpLevel() < GameVariables::Instance().VHUnlockLevel)
        levels.AddXp(static_cast<int>(levels.GetNextXpLevel()));
    levels.levelUpFrom = 0; // means that the new levels have been celebrated
    HomeGreetings::greets = true;
    Scenes::FindComponent<HomeGreetings>()->Begin();
    UiPlayer::RunSeconds(1.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupModeUnlocked>();
    ASSERT_TRUE(popup);
    UiPlayer::Picture("modes");
    std::vector<std::string> told;
    for (const Label* line : popup->labelInfo->Object().GetAllInChildren<Label>())
        told.push_back(line->Text().substr(0, line->Text().find('\n')));
    EXPECT_THAT(told, testing::ElementsAre("[F5D67A]Events[-]", "[F5D67A]Versus[-]", "[F5D67A]Cage[-]",
                                           "[F5D67A]Drill: Ten in a row, Holds[-]"))
        << "without servers there are no alliances";
    UiPlayer::Click(*popup, "buttonCenter");
    UiPlayer::RunSeconds(1.5f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopup<PanelPopupModeUnlocked>()) << "once, and in one";
}

TEST_F(PlayersGame, HearsNothingOfAModeThatWasAlreadyTried)
{
    StartGame();
    XpLevels& levels = Player().m_XpLevels;
    while (levels.GetCurrentXpLevel() < GameVariables::Instance().VersusUnlockLevel)
        levels.AddXp(static_cast<int>(levels.GetNextXpLevel()));
    levels.levelUpFrom = 0;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::EVENTS);
    UiPlayer::RunSeconds(1.0f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    HomeGreetings::greets = true;
    Scenes::FindComponent<HomeGreetings>()->Begin();
    UiPlayer::RunSeconds(1.5f);
    const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopupModeUnlocked>();
    ASSERT_TRUE(popup);
    EXPECT_TRUE(UiPlayer::TextOf(*popup, "labelInfo").starts_with("[F5D67A]Versus")) << "events would come first";
}

TEST_F(PlayersGame, SeesOnePageAfterAMatchThatBringsALevel)
{
    StartGame();
    XpLevels& levels = Player().m_XpLevels;
    while (levels.GetCurrentXpLevel() < GameVariables::Instance().VersusUnlockLevel)
        levels.AddXp(static_cast<int>(levels.GetNextXpLevel()));
    for (QV_DailyReward::Calendar calendar : QV_DailyReward::all) QV_DailyReward::Current().ClaimReward(calendar);
    UiPlayer::RunSeconds(1.0f); // waits for the home screen
    HomeGreetings::greets = true;
    PopupManager& popups = *PopupManager::GetInstance();
    auto* greetings = Scenes::FindComponent<HomeGreetings>();
    greetings->Begin();
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return popups.GetPopupActive<PanelPopupLevelUp>(); }, 2.0f));
    popups.DeactivatePopup();
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(popups.GetPopupActive()) << popups.Shown()->Name();
    greetings->Begin(); // the player comes home again
    EXPECT_TRUE(UiPlayer::RunUntil([&] { return popups.GetPopupActive<PanelPopupModeUnlocked>(); }, 2.0f));
}

// --- A tour of all screens, as pictures

namespace {

/// Takes a picture once everything has come to rest; uses few frames, since each of them is drawn.
void Look(const std::string& name)
{
    for (int i = 0; i < 10; ++i) Loop::Frame(0.12f);
    UiPlayer::Picture("tour_" + name);
}

void Measure(const std::string& name)
{
    constexpr int frames = 20;
    auto begun = std::chrono::steady_clock::now();
    auto worked = std::clock(); // processor time of all threads
    UiPlayer::RunFrames(frames);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begun;
    std::printf("%s: %.1f ms a frame, %.0f ms of processor time\n", name.c_str(), taken.count() / frames,
                static_cast<double>(std::clock() - worked) * 1e3 / CLOCKS_PER_SEC / frames);
}

void OpenTile(const std::string& kind)
{
    for (auto* tile : Scenes::FindComponents<PanelMenuHomeWidget>(true))
        if (ComponentTypes::NameOf(*tile) == kind) tile->OnButton_Select();
}

/// All popups for the tour. Each entry begins at home, and may open several popups, one from another.
const std::pair<const char*, std::function<void()>> popups[] = {
    {"Daily", [] { OpenTile("PanelMenuHomeDailyReward"); }},
    {"Offer", [] { OpenTile("PanelMenuHomeWidgetOffer"); }},
    {"Loot", [] { OpenTile("PanelMenuHomeTimedGacha"); }},
    {"Match", [] { PanelPopupMatch::Open(); }},
    {"Greeting",
     [] {
         PopupManager::GetInstance()
             ->ActivatePopUp<PanelPopupDailyRewardsClaim>("PanelPopupDailyRewardsClaim")
             ->ShowPopup();
     }},
    {"Item",
     [] {
         PopupManager::GetInstance()
             ->ActivatePopUp<PanelPopupItemInfo>("PanelPopupItemInfo")
             ->ShowPopup({eItemCategory::BOOSTS, 7, 0, 0, 1});
     }},
    {"Wrestler",
     [] {
         PopupManager::GetInstance()
             ->ActivatePopUp<PanelPopupItemInfo>("PanelPopupItemInfo")
             ->ShowPopup({eItemCategory::CHARACTERS, 2, 2, 0, 1});
     }},
    {"Quit", [] { UIManager::OnMenuQuitPopupEvent(); }},
    {"Level",
     [] {
         Player().m_XpLevels.AddXp(450);
         PanelPopupLevelUp::ShowLevelUp({});
         for (int i = 0; i < 50; ++i) Loop::Frame(0.12f);
     }},
    {"Profile", [] { UIManager::GetInstance()->GetPlayer()->Call("OnButton_PlayerProfile"); }},
    {"Name", [] { UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupPlayerProfile>(), "buttonName"); }},
    {"Picture",
     [] { UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupPlayerProfile>(), "buttonPicture"); }},
    {"Titles",
     [] { UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupPlayerProfile>(), "buttonTitles"); }},
};

}

/// Saves pictures of the main screens and of all popups:
///     PICTURES=/tmp SIZE=960x720 IN=German build/game_tests --gtest_also_run_disabled_tests --gtest_filter=*Tour
TEST_F(PlayersGame, DISABLED_Tour)
{
    StartGame();
    using enum MenuState;
    for (MenuState state : {HOME, SQUAD, STORY, LOOT, STORE, SETTINGS}) {
        UIManager::OnMenuUITransitionEvent(state);
        Look(EnumText(state));
        Measure(EnumText(state));
    }
    for (int tab : {1, 2}) {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
        Look("SETTINGS_" + std::to_string(tab));
    }
    UIManager::OnMenuUITransitionEvent(HOME);
    for (const auto& [name, open] : popups) {
        const bool isFromProfile = PopupManager::GetInstance()->GetPopupActive<PanelPopupPlayerProfile>();
        if (!isFromProfile) PopupManager::GetInstance()->AttemptClosePopup();
        UiPlayer::RunFrames(2);
        open();
        Look(name);
        if (isFromProfile) PopupManager::GetInstance()->AttemptClosePopup();
    }
}

TEST_F(PlayersGame, DISABLED_Earns)
{
    StartGame();
    Player().m_XpLevels.AddXp(90);
    EXPECT_TRUE(Player().m_wallet.AttemptCredit(eCurrency::Gold, 5, ""));
    EXPECT_TRUE(Player().m_wallet.AttemptDebit(eCurrency::Cash, 40, ""));
    PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    AudioMutes::SetMuted(AudioMutes::Kind::Music, true);
    GameManager::m_instance->SaveGameSettings();
    UiPlayer::RunFrames(2);
    EXPECT_EQ(Numbers().substr(0, 20), "90|1|90 15|60|0|0|15");
}
TEST_F(PlayersGame, DISABLED_HasWhatWasEarned)
{
    StartGame();
    EXPECT_EQ(Numbers().substr(0, 20), "90|1|90 15|60|0|0|15");
}
TEST_F(PlayersGame, WhatThePlayerEarnsIsThereTheNextTime)
{
    TemporaryFolder data;
    ASSERT_EQ(GameProcess("PlayersGame.DISABLED_Earns", data.Path()).Wait(), 0);
    // limit in bytes; the progress in the story takes most of the file
    EXPECT_LT(std::filesystem::file_size(data / "Preferences.json"), 100'000u);
    EXPECT_EQ(GameProcess("PlayersGame.DISABLED_HasWhatWasEarned", data.Path()).Wait(), 0);
}

/// The game shows a message after which the player can only close it, and must leave the saved data alone.
TEST_F(PlayersGame, DISABLED_IsLeftAlone)
{
    ShowAsAsked();
    Game::Start();
    Scenes::Load(firstScene);
    const auto message = [] {
        const Ref<PopupManager> popups = PopupManager::GetInstance();
        return popups ? popups->GetPopup<PanelPopupOk>() : Ref<PanelPopupOk>();
    };
    ASSERT_TRUE(RunFramesUntil([&] { return message() != nullptr; }, 60.0));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("left_alone");
    EXPECT_LT(UIManager::GetStateMenu(), MenuState::HOME);
    UiPlayer::Click(*message(), "buttonCenter");
    EXPECT_TRUE(Loop::IsQuitting());
    GameManager::m_instance->OnQuit(); // must not write any settings, either
}

TEST_F(PlayersGame, AnotherVersionOfTheGameLosesNothing)
{
    TemporaryFolder data;
    const auto saved = [&] {
        const Json values = Json::Parse(Files::Read(data / "Preferences.json").ValueOr("")).ValueOr({});
        return values["myPlayerData"].Text() + values["MyCharacters"].Text() + values["Wallet"].Text() +
               values["muteMusic"].Write();
    };
    const auto comeFrom = [&](const std::string& version) {
        const std::string save = Files::Read(data / "Preferences.json").ValueOr("");
        const std::string changed = Text::Replace(save, "^" + Device::BuildVersion() + "^", "^" + version + "^");
        return changed != save && Files::Write(data / "Preferences.json", changed);
    };
    ASSERT_EQ(GameProcess("PlayersGame.DISABLED_Earns", data.Path()).Wait(), 0);
    ASSERT_TRUE(comeFrom("0.1.0"));
    EXPECT_EQ(GameProcess("PlayersGame.DISABLED_HasWhatWasEarned", data.Path()).Wait(), 0);
    // a later version's save, which must stay as it is: this version could lose a part of its data
    ASSERT_TRUE(comeFrom("99.001.0000"));
    const std::string before = saved();
    EXPECT_EQ(GameProcess("PlayersGame.DISABLED_IsLeftAlone", data.Path()).Wait(), 0);
    EXPECT_EQ(saved(), before);
}

TEST_F(PlayersGame, LeavesAloneWhatItCantRead)
{
    constexpr size_t size = Files::largestRead + 1; // too large to be read, even by root
    for (const char* file : {"Preferences.json", "device-key"}) {
        TemporaryFolder data;
        ASSERT_TRUE(Files::Write(data / file, ""));
        std::filesystem::resize_file(data / file, size);
        EXPECT_EQ(GameProcess("PlayersGame.DISABLED_IsLeftAlone", data.Path()).Wait(), 0) << file;
        EXPECT_EQ(std::filesystem::file_size(data / file), size);
    }
}

TEST_F(PlayersGame, BeginsAnewWhenItsTablesHaveChanged)
{
    StartGame();
    Player().m_XpLevels.AddXp(150);
    std::string numbers = Numbers();
    Ref<GameManager> before = GameManager::m_instance;
    ASSERT_NO_FATAL_FAILURE(RestartGame());
    EXPECT_FALSE(before);
    EXPECT_EQ(Numbers(), numbers);
}

/// A server's answer, after which the game would have to restart, comes when the player is in the ring already. The
/// game must not ask then.
TEST_F(PlayersGame, AsksNobodyToBeginAnewDuringAFight)
{
    RemoteDataServer server;
    server.Answer(R"({"status":"OK"})");
    StartGame(server.Url("/variables"));
    const std::string newer = R"({"status":"OK","files":[)" + server.File("a.txt", "2", server.Url("/a.txt")) + "]}";
    server.On("/variables", StandInReply{.body = *CryptoUtil::EncryptData(newer), .delaySeconds = 0.3});
    double slept = 0.0;
    Time::SetClock([&] { return Time::UnscaledNow() + slept; });
    const auto comeBack = [&] {
        Loop::SetPaused(true);
        slept += 120.0;
        Loop::SetPaused(false);
    };
    const auto isAsked = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupOk>() != nullptr; };
    comeBack();
    LocalMpDualFightBootstrap::StartSinglesExhibition(eCharacterNames::Titan, eRarity::STAR_1, eCharacterNames::Falcon,
                                                      eRarity::STAR_1);
    EXPECT_FALSE(RunFramesUntil(isAsked, 1.0));
    EXPECT_EQ(GameManager::m_state, eGameState::GAME);
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(UiPlayer::RunUntil([] { return UIManager::GetStateMenu() >= MenuState::HOME; }, 30.0f));
    comeBack();
    EXPECT_TRUE(RunFramesUntil(isAsked)) << "the player should be asked once no fight is lost by it";
    Time::SetClock(Time::UnscaledNow);
}

TEST_F(PlayersGame, BeginsAnewFromAMatchThatStandsStill)
{
    StartGame();
    LocalMpDualFightBootstrap::StartSinglesExhibition(eCharacterNames::Titan, eRarity::STAR_1, eCharacterNames::Falcon,
                                                      eRarity::STAR_1);
    ASSERT_TRUE(RunFramesUntil([] { return LevelManager::_instance && LevelManager::_instance->m_fightStarted; }));
    UIManager::GetInstance()->OnInput_Back();
    ASSERT_TRUE(RunFramesUntil([] { return KRN::isPaused(); }));
    RestartGame(); // restarts during a paused fight; time must go on afterwards
}

TEST_F(PlayersGame, TellsWhenTheDiskRefusesTheProgress)
{
    StartGame();
    const std::string inTheWay = Storage::PathOf("Preferences.json.previous") + "/folder";
    ASSERT_TRUE(KeptFiles::Finish() && Files::Delete(Storage::PathOf("Preferences.json.previous")));
    ASSERT_TRUE(Files::Write(inTheWay, ""));
    Player().m_XpLevels.AddXp(1);
    PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    auto popup = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupOk>(); };
    ASSERT_TRUE(RunFramesUntil([&] { return popup() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("not_saved");
    UiPlayer::Click(*popup(), "buttonCenter");
    ASSERT_TRUE(RunFramesUntil([&] { return popup() == nullptr; }));
    UIManager::OnMenuQuitPopupEvent();
    const auto asks = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(); };
    ASSERT_TRUE(RunFramesUntil([&] { return asks() != nullptr; }));
    EXPECT_EQ(UiPlayer::TextOf(*asks(), "labelInfo"), Texts::Get("k_POP_SAVING_REFUSED"))
        << "the player should be warned that leaving now loses the progress";
    std::filesystem::remove_all(Storage::PathOf("Preferences.json.previous"));
    EXPECT_TRUE(KeptFiles::Finish());
    EXPECT_FALSE(KeptFiles::IsRefused());
}

/// A player's data folder is on a disk that isn't mounted yet, so the game greets a new player. Then the disk is
/// mounted.
TEST_F(PlayersGame, DISABLED_BeginsBeforeItsDiskIsThere)
{
    StartGame();
    ASSERT_TRUE(Storage::Write("Preferences.json", "{\"on the disk\": 1}"));
    Player().m_XpLevels.AddXp(1);
    PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
    const auto message = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupOk>(); };
    ASSERT_TRUE(RunFramesUntil([&] { return message() != nullptr; }));
    UiPlayer::RunSeconds(1.0f);
    UiPlayer::Picture("late_disk");
    EXPECT_EQ(UiPlayer::TextOf(*message(), "labelInfo"), Texts::Get("k_POP_REPLACED"));
    UiPlayer::Click(*message(), "buttonCenter");
    EXPECT_TRUE(Loop::IsQuitting());
}
TEST_F(PlayersGame, LeavesTheSaveOfALateDiskAsItIs)
{
    TemporaryFolder data;
    EXPECT_EQ(GameProcess("PlayersGame.DISABLED_BeginsBeforeItsDiskIsThere", data.Path()).Wait(), 0);
    EXPECT_EQ(Files::Read(data / "Preferences.json").ValueOr(""), "{\"on the disk\": 1}");
}

// --- Settings

namespace {

PanelMenuSettings& OpenSettings()
{
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Click(TopBar(), "settingButton");
    EXPECT_TRUE(RunUntilMenu(MenuState::SETTINGS));
    UiPlayer::RunSeconds(0.5f);
    return *Scenes::FindComponent<PanelMenuSettings>();
}

}

TEST_F(PlayersGame, DISABLED_ChangesSettings)
{
    StartGame();
    PanelMenuSettings& settings = OpenSettings();
    UiPlayer::Find(settings, "toggleSFX").Parent()->GetInChildren<Slider>()->SetValue(0.0f);
    UiPlayer::Click(*UiPlayer::Find(settings, "toggleHaptic").Parent());
    UiPlayer::Click(UiPlayer::Find(settings, "toggleGraphics").Child(0));
    UiPlayer::Click(UiPlayer::Find(settings, "toggleResolution").Child(2));
    UiPlayer::Click(settings.dropLanguage->Object());
    EXPECT_TRUE(settings.dropLanguage->IsOpen());
    UIManager::GetInstance()->OnInput_Back();
    EXPECT_FALSE(settings.dropLanguage->IsOpen());
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::SETTINGS) << "back has only closed the list";
    settings.dropLanguage->Choose(2);
    UiPlayer::RunSeconds(0.2f);
    EXPECT_EQ(UiPlayer::TextOf(TopBar(), "labelLevel"), "Stufe 1");
    EXPECT_EQ(UiPlayer::TextOf(TopBar(), "labelName"), "Gast");
    UiPlayer::Picture("settings");
    constexpr int about = 3;
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(about);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("settings_about");
    const PanelAboutHandler& pictures = *Scenes::FindComponent<PanelAboutHandler>();
    const auto first = pictures.picture->GetTexture();
    for (const bool isFirst : {false, false, true}) {
        UiPlayer::Click(pictures.picture->Object());
        UiPlayer::RunSeconds(0.5f);
        EXPECT_EQ(pictures.picture->GetTexture() == first, isFirst);
    }
    UiPlayer::Click(TopBar(), "backButton");
    ASSERT_TRUE(RunUntilMenu(MenuState::HOME));
}
TEST_F(PlayersGame, DISABLED_HasChangedSettings)
{
    StartGame();
    EXPECT_EQ(Texts::Language(), "German");
    EXPECT_TRUE(AudioMutes::IsMuted(AudioMutes::Kind::Effects));
    EXPECT_FALSE(AudioMutes::IsMuted(AudioMutes::Kind::Music));
    EXPECT_FALSE(GameManager::m_instance->m_enableHaptic);
    EXPECT_EQ(QualityCheck::Level(), QualityCheck::low);
    EXPECT_FLOAT_EQ(Screen::SceneScale(), 0.7f);
}
TEST_F(PlayersGame, SettingsAreThereTheNextTime)
{
    TemporaryFolder data;
    ASSERT_EQ(GameProcess("PlayersGame.DISABLED_ChangesSettings", data.Path()).Wait(), 0);
    EXPECT_EQ(GameProcess("PlayersGame.DISABLED_HasChangedSettings", data.Path()).Wait(), 0);
}

TEST_F(PlayersGame, TheBackKeyLeadsHomeAndThenAsks)
{
    StartGame();
    UiPlayer::RunSeconds(1.5f);
    UiPlayer::Click(*static_cast<const PanelMenuNavigation&>(*UIManager::GetInstance()->GetNavigation())
                         .GetNavigationObject(NavigationState::LOOT));
    ASSERT_TRUE(RunUntilMenu(MenuState::LOOT));
    UiPlayer::RunSeconds(0.5f);
    UIManager::GetInstance()->OnInput_Back();
    ASSERT_TRUE(RunUntilMenu(MenuState::HOME));
    for (MenuState screen : {MenuState::OBJECTIVES, MenuState::SOCIAL}) {
        UIManager::OnMenuUITransitionEvent(screen);
        ASSERT_TRUE(RunUntilMenu(screen));
        UiPlayer::RunSeconds(0.5f);
    }
    for (MenuState screen : {MenuState::OBJECTIVES, MenuState::HOME}) {
        UIManager::GetInstance()->OnInput_Back();
        ASSERT_TRUE(RunUntilMenu(screen));
        UiPlayer::RunSeconds(0.5f);
    }
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.5f);
    auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Picture("quit");
    UiPlayer::Click(*question, "buttonLeft");
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(question);
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::HOME);
}

TEST_F(PlayersGame, AGamepadLeadsThroughTheMenus)
{
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunUntilMenu(MenuState::INTRO_TOUCH));
    UiPlayer::RunSeconds(1.0f);
    PadPlayer player;
    player.Press("buttonSouth");
    ASSERT_TRUE(RunUntilMenu(MenuState::HOME));
    UiPlayer::RunSeconds(1.0f);
    auto& bar = static_cast<const PanelMenuNavigation&>(*UIManager::GetInstance()->GetNavigation());
    for (auto [place, screen] : {std::pair{NavigationState::SQUAD, MenuState::SQUAD},
                                 {NavigationState::LOOT, MenuState::LOOT},
                                 {NavigationState::STORE, MenuState::STORE}}) {
        player.Click(*bar.GetNavigationObject(place));
        UiPlayer::RunSeconds(0.6f);
        EXPECT_EQ(UIManager::GetStateMenu(), screen);
    }
    for (MenuState screen : {MenuState::LOOT, MenuState::HOME}) {
        player.Press("buttonEast"); // goes back
        UiPlayer::RunSeconds(0.6f);
        EXPECT_EQ(UIManager::GetStateMenu(), screen);
    }
    player.Click(UiPlayer::Find(TopBar(), "settingButton"));
    UiPlayer::RunSeconds(0.6f);
    EXPECT_EQ(UIManager::GetStateMenu(), MenuState::SETTINGS);
    player.Press("buttonEast");
    UiPlayer::RunSeconds(0.6f);
    player.Press("buttonEast");
    UiPlayer::RunSeconds(0.6f);
    auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Picture("quit_by_pad");
    player.Click(UiPlayer::Find(*question, "buttonLeft"));
    EXPECT_FALSE(question);
    Input::RemoveAll();
}

// --- Killed at any moment

/// Each frame gives the player one chip and one point of experience.
TEST_F(PlayersGame, DISABLED_EarnsForEver)
{
    StartGame();
    KilledWhileWinning::Diary diary;
    const auto experience = [] { return static_cast<int>(Player().m_XpLevels.m_CurrentTotalXp); };
    diary.Tell("start", experience());
    for (;;) {
        Player().m_wallet.AttemptCredit(eCurrency::MatchChips, 1, "");
        Player().m_XpLevels.AddXp(1);
        PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
        UiPlayer::RunFrames();
        diary.Tell("won", experience());
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

TEST_F(PlayersGame, AKillCostsAMomentAtMost) { KilledWhileWinning::Kill("PlayersGame.DISABLED_EarnsForEver"); }

// --- Altered on the disk

namespace {

void Alter(std::string& text, std::mt19937& random)
{
    if (random() % 4 == 0) return text.resize(random() % text.size());
    for (size_t i = 0, count = 1 + random() % 3; i < count; ++i)
        text[random() % text.size()] = static_cast<char>(random() % 3 ? 32 + random() % 95 : random());
}

}

TEST_F(PlayersGame, AnAlteredSaveKeepsWhatWasNotAltered)
{
    const std::string file = Storage::PathOf("Preferences.json");
    const std::map<std::string, std::string> kept{{"Xp_Level", "50|3|350"},
                                                  {"Wallet", "10|60|0|0|10|0|100|40"},
                                                  {"PlayerModeEnergy", "052;453;1053;1700000053;52;"},
                                                  {"MyCharacters", "2;0;3|0|2|120~11;0;1"},
                                                  {"ModesUnlocked", ";4;"},
                                                  {"GiftData", "1700000000@3"}};
    for (const auto& [key, text] : kept) Preferences::SetText(key, Json(text).Write());
    Preferences::Save();
    ASSERT_TRUE(KeptFiles::Finish());
    const std::string good = Files::Read(file).ValueOr("");
    std::map<std::string, std::string> whole;
    {
        SavedPlayer player;
        ASSERT_TRUE(player.Load());
        whole = player.Sections();
    }
    EXPECT_EQ(whole.at("Xp_Level"), "50|3|350");

    std::mt19937 random(11);
    for (int round = Asked("ROUNDS", 60); round > 0; --round) {
        std::string altered = good;
        Alter(altered, random);
        ASSERT_TRUE(Files::Write(file, altered) && Files::Write(file + ".previous", good));
        SavedPlayer player;
        ASSERT_TRUE(player.Load()) << altered;
        for (const auto& [key, text] : player.Sections())
            if (Preferences::GetText(key) == Json(kept.at(key)).Write()) EXPECT_EQ(text, whole.at(key)) << altered;
    }
}
