// Plays from the first start to the third match with a single input device.
#include "game/Newcomer.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Hands.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialEnergyObject.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/hud/quicktime/PanelGameQTESwing.h"
#include "fight/hud/results/ResultsScreen.h"
#include "fight/input/PanelGameInput.h"
#include "game/StartedGame.h"
#include "game/matches/StoryRoad.h"
#include "game/reports/HeardReports.h"
#include "items/kinds/eHealKitType.h"
#include "modes/quests/DailyQuestManager.h"
#include "player/PlayerData.h"
#include "player/PlayerWallet.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/nodemap/PanelMenuNodeSelect.h"
#include "screens/nodemap/PanelMenuNodeSelectObject.h"
#include "screens/squad/PanelMenuSquadInfoSelect.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/story/PanelMenuStory.h"
#include "screens/tutorial/Lesson.h"
#include "screens/tutorial/PanelTutorial.h"
#include "screens/tutorial/PanelTutorialProgress.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "support/Asked.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"

#include <gmock/gmock.h>

#include <fstream>
#include <random>
#include <thread>

namespace {

class Newcomers : public GameTest, public testing::WithParamInterface<Newcomer::Device>
{
protected:
    void SetUp() override {} // does nothing, so that the player gets the usual greeting
};

/// Saves a picture if pictures are wanted. Between two pictures, the window is small, so that frames are drawn quickly.
void Look(int seconds)
{
    if (UiPlayer::PictureFolder().empty()) return;
    static const int width = Screen::Width(), height = Screen::Height();
    Screen::SetSize(width, height);
    UiPlayer::Picture("newcomer-" + std::to_string(seconds));
    Screen::SetSize(width / 2, height / 2);
}

}

TEST_P(Newcomers, FindTheirWayThroughThreeMatches)
{
    const int longestFrames = 60 * Asked("SECONDS_TO_PLAY", 60 * 20);
    ShowAsAsked();
    Game::Start();
    Preferences::DeleteAll();
    Scenes::Load(firstScene);
    int matches = 0, frames = 0;
    const Connection ends = LevelManager::OnMatchEnded.Connect([&](double, bool hasWon) {
        ++matches;
        std::cout << "match " << matches << (hasWon ? " won" : " lost") << " after " << frames / 60 << " s, level "
                  << PlayerData::Level() << "\n";
    });
    {
        Newcomer player(GetParam(), 0.3f);
        for (; matches < 3 && frames < longestFrames; ++frames) {
            player.Play();
            UiPlayer::RunFrames();
            if (frames % 120 == 0) Look(frames / 60);
        }
    }
    EXPECT_EQ(matches, 3);
    Input::RemoveAll();
}

INSTANTIATE_TEST_SUITE_P(, Newcomers,
                         testing::Values(Newcomer::Device::Keys, Newcomer::Device::Mouse, Newcomer::Device::Gamepad));

// --- With lessons

namespace {

using enum eTutorial;

/// Follows the instructions until the condition holds. The limits are in frames and in seconds, since the teacher's
/// lines take their time, however quickly frames go by.
void Follow(Newcomer& player, const std::function<bool()>& isThere)
{
    constexpr int longestFrames = 60 * 60 * 15;
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    for (int frame = 0; !isThere() && (frame < longestFrames || std::chrono::steady_clock::now() < end); ++frame) {
        player.Play();
        UiPlayer::RunFrames();
        if (frame % 120 == 0) Look(frame / 60);
    }
}

class Lessons : public GameTest
{
protected:
    void SetUp() override
    {
        ShowAsAsked();
        TutorialManager::teaches = true;
        Game::Start();
    }
    void TearDown() override
    {
        Input::RemoveAll();
        GameTest::TearDown();
    }
    static void BeginAnew()
    {
        Preferences::DeleteAll();
        Scenes::Load(firstScene);
    }
    /// Whether the lessons are over: the last one leads to the story, and skipping the lessons leads home.
    static bool IsHome()
    {
        using enum UIManager::MenuState;
        return IsOneOf(UIManager::GetStateMenu(), {HOME, STORY}) && TutorialProgressionData::IsComplete(UPGRADE_1);
    }
    static bool IsFighting()
    {
        return LevelManager::_instance && LevelManager::_instance->m_fightStarted &&
               !LevelManager::_instance->m_fightEnded;
    }
    /// Whether the teacher talks while the wrestlers fight.
    static bool IsTold()
    {
        const auto* teacher = UiRoot::Get().Object().GetInChildren<PanelTutorial>();
        return IsFighting() && teacher && teacher->GetActive() && teacher->objText->IsActive();
    }
    /// The height up to which the fight can be seen below the teacher's text.
    static float LowerEdgeOfText()
    {
        return UiRoot::Get().Object().GetInChildren<PanelTutorial>()->objText->Get<Widget>()->WorldCorners()[0].y;
    }
    static void EndFight(bool isWon)
    {
        (isWon ? KRN::p1ControlsScript : KRN::p2ControlsScript)->EndFightWithVictory(false);
        for (int frame = 0; frame < 600 && IsFighting(); ++frame) UiPlayer::RunFrames();
        ASSERT_FALSE(IsFighting());
    }
    static void ExpectWhatLessonsGive()
    {
        const PlayerData& player = PlayerData::Current();
        EXPECT_TRUE(IsHome());
        EXPECT_EQ(player.m_ownedCharacters.size(), 2u);
        for (const GachaType type : {GachaType::FTUE1, GachaType::FTUE2})
            EXPECT_EQ(player.m_inventory->m_ItemsInventory.m_LootCases.GetGachaQuantity(type), 0);
        const Quest* firstSteps = DailyQuestManager::Current().GetQuest(eQuestType::BEGINNER_QUEST);
        ASSERT_TRUE(firstSteps);
        EXPECT_GT(firstSteps->GetClaimCount(false), 0)
            << "the player should have completed some of the first steps in the lessons";
    }
};

/// The parts of the lessons that were reported to analytics.
std::vector<std::string> StepsIn(const HeardReports& heard)
{
    std::vector<std::string> steps;
    for (const std::string& text : heard.texts)
        if (text.starts_with("FTUE: ")) steps.push_back(Text::Split(text, ";").at(1));
    return steps;
}

class LessonsByDevice : public Lessons, public testing::WithParamInterface<Newcomer::Device>
{};
class TaughtFights : public Lessons, public testing::WithParamInterface<eTutorial>
{};

}

/// Plays from the first start to the first upgrade. The lessons must lead the player home.
TEST_P(LessonsByDevice, LeadHome)
{
    HeardReports heard;
    BeginAnew();
    Newcomer player(GetParam(), 0.3f);
    Follow(player, IsFighting);
    TUTORIAL_DATA& data = GameVariables::Instance().TutorialData;
    // the price of the first case, which the lesson gives the player: 57 cash, which nothing else costs
    data.Tutorial_CostType = static_cast<int>(eCurrency::Cash);
    data.Tutorial_CostAmt = 57;
    std::vector<int64_t> prices;
    const Connection pays = PlayerWallet::OnCurrencyChangeEvent.Connect([&](eCurrency currency, int64_t, int64_t by) {
        if (currency == eCurrency::Cash && std::abs(by) == data.Tutorial_CostAmt) prices.push_back(by);
    });
    bool sawSigns = false;
    const auto looksAtMap = [&] {
        const PanelMenuNodeSelect* map = PanelMenuNodeSelect::Get();
        if (!map || !map->Object().IsActive()) return;
        for (const auto* node : map->Object().GetAllInChildren<PanelMenuNodeSelectObject>())
            sawSigns |= node->badgeAbilityEnhancement->IsActive() || node->widgetAbility->IsActive();
    };
    // true: the player could have gone on during the teacher's text, but had to wait for its end
    bool isMadeToListen = false;
    bool isCutOff = false; // a part of the teacher's text was above the screen
    const auto listens = [&] {
        const auto* teacher = UiRoot::Get().Object().GetInChildren<PanelTutorial>();
        if (!teacher || !teacher->objText->IsActive()) return;
        isMadeToListen |= UIManager::GetState() == UIManager::UIState::MENU && teacher->HoldsPlayer();
        isCutOff |= teacher->objText->Get<Widget>()->topAnchor.absolute > ToInt(UiRoot::Height);
    };
    // true: a page or bar has offered other ways, though the lessons lead on at once
    bool sawOtherWays = false;
    const auto looksForWays = [&] {
        const auto* story = MenuScreens::Get<PanelMenuStory>();
        sawOtherWays |= !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1) &&
                        (UIManager::GetInstance()->NavigationActive() || (story && story->panelModes->IsActive()));
    };
    Follow(player, [&] { return looksAtMap(), listens(), looksForWays(), IsHome(); });
    EXPECT_FALSE(sawOtherWays);
    EXPECT_FALSE(sawSigns) << "the player has seen signs on buttons that can't be pressed yet";
    EXPECT_FALSE(isMadeToListen);
    EXPECT_FALSE(isCutOff);
    ExpectWhatLessonsGive();
    EXPECT_THAT(prices, testing::ElementsAre(57, -57));
    EXPECT_THAT(StepsIn(heard),
                testing::ElementsAre("Welcome", "Complete1", "Fight1_Reward_Collect", "Episode1_Complete",
                                     "Episode2_Available", "Drag_Lootcase1", "Lootcase_Type1", "Character_Added1",
                                     "Drag_Lootcase2", "Lootcase_Type2", "Character_Added2", "Fight2_Node_Select",
                                     "Fight2_Start", "Complete2", "Fight2_Reward_Collect", "Increase_Manager_Level",
                                     "Use_Cash", "Fight3_Node_Select", "Fight3_Start", "Complete3",
                                     "Fight3_Reward_Collect", "View & Upgrade", "Tap_Wrestler_Upgrade",
                                     "Use_Protein_Shakes", "Level_Up"));
}
INSTANTIATE_TEST_SUITE_P(, LessonsByDevice,
                         testing::Values(Newcomer::Device::Keys, Newcomer::Device::Mouse, Newcomer::Device::Gamepad,
                                         Newcomer::Device::Touch));

/// After a lesson's fight was lost and skipped, the next fight must be like any other.
TEST_P(TaughtFights, CanBeLostAndSkipped)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    const auto follow = [&] { Follow(player, [] { return IsFighting() && TutorialManager::TutorialActive(); }); };
    for (follow(); TutorialManager::Tutorial() < GetParam(); follow()) EndFight(true);
    EndFight(false);
    Follow(player, [] { return UIManager::GetStateGame() == UIManager::GameState::RESULTS; });
    EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<ResultsScreen>(), "labelDefeat"),
              Texts::Get("k_RESULT_DEFEAT_INFO"))
        << "the player can't train anybody yet, so the result shouldn't advise it";
    follow();
    ASSERT_EQ(TutorialManager::Tutorial(), GetParam()) << "the player should be able to try the lost lesson again";
    EXPECT_EQ(KRN::p1ControlsScript->m_healthManager->FactorHealth(), 1.0f);
    UiPlayer::RunSeconds(2.0f);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(0.5f);
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    question->OnButton_Right();
    Follow(player, IsHome);
    EXPECT_FALSE(PlayerData::Current().m_ownedCharacters.empty());
    const auto isTold = [] { // small rewards are told by a banner
        return PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>() || PanelNotification::IsWaiting("Earned");
    };
    EXPECT_TRUE(RunFramesUntil(isTold)) << "the player should see what comes in place of the skipped lessons";

    UiPlayer::RunSeconds(3.0f);
    LocalMpDualFightBootstrap::StartSinglesExhibition(eCharacterNames::Titan, eRarity::STAR_1, eCharacterNames::Falcon,
                                                      eRarity::STAR_1);
    for (int frame = 0; frame < 3000 && !IsFighting(); ++frame) UiPlayer::RunFrames();
    ASSERT_TRUE(IsFighting());
    UiPlayer::RunSeconds(0.5f);
    for (int deed = 0; deed <= static_cast<int>(Hands::Deed::Taunt); ++deed)
        EXPECT_TRUE(Hands::Of(KRN::localPlayer).May(static_cast<Hands::Deed>(deed))) << deed;
    for (const int side : {1, 2}) EXPECT_EQ(KRN::GetControlsScript(side)->MyEnergySystem()->m_ftueMultiplier, 1.0f);
    EXPECT_FALSE(TaughtFight::AreReversalsCheap() || TaughtFight::HidesSpecials(1) || TaughtFight::HidesSpecials(2) ||
                 TutorialManager::TutorialActive());
}
INSTANTIATE_TEST_SUITE_P(, TaughtFights, testing::Values(GAMEPLAY_1, GAMEPLAY_2, GAMEPLAY_3));

TEST_F(Lessons, ShowSpecialsOnceTheyAreTaught)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    Follow(player, [] { return IsFighting() && TutorialManager::TutorialActive(); });
    UiPlayer::RunSeconds(0.5f);
    const auto* specials = UiRoot::Get().Object().GetInChildren<PanelGameSpecial>();
    const auto isShown = [&](bool isLeft) {
        const SceneObject& buttons = (isLeft ? *specials->gridSpecials : *specials->gridSpecialsOpponent).Object();
        const SceneObject& energy = (isLeft ? *specials->energyPlayer : *specials->energyOpponent).Object();
        return buttons.IsActive() || energy.IsActive();
    };
    EXPECT_FALSE(isShown(true) || isShown(false));
    Follow(player, [] { return !IsFighting() || KRN::GetLocalFighter()->MyEnergySystem()->m_energy > 1.0f; });
    ASSERT_TRUE(IsFighting());
    EXPECT_TRUE(isShown(true));
    EXPECT_FALSE(isShown(false)) << "the opponent plays no specials, so the opponent's energy should be hidden";
    Follow(player, [] { return !IsFighting() || KRN::GetLocalFighter()->MyEnergySystem()->m_energy >= 7.0f; });
    UiPlayer::RunFrames(2);
    EXPECT_EQ(specials->GetSpecialCount(), 0)
        << "the player shouldn't be offered specials before they are taught, even with enough energy";
    std::string told;
    const Connection hears =
        NoticeEvents::OnUpdateActionEvent.Connect([&](int, const std::string& text, auto&&...) { told = text; });
    PanelGameInput::OnAttemptSpecialEvent(eButton::MOVE_3);
    EXPECT_EQ(told, Texts::Get("k_KEEP_ENERGY"));
    UiPlayer::Picture("energy");
}

/// Runs frames at the speed of the real clock, by which the teacher's lines fade in.
static void RunInRealTime(int frames)
{
    for (int i = 0; i < frames; ++i) {
        UiPlayer::RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
}

/// Presses a key of the keyboard, or the mouse, and lets go again.
template <class Device, class... Keys> static void Tap(Device& device, Keys... key)
{
    device.Press(key...);
    RunInRealTime(3);
    device.Release(key...);
    RunInRealTime(3);
}

TEST_F(Lessons, GoOnWithTheKeysOfTheFightOnceTheyCouldBeRead)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    Follow(player, IsTold);
    player.Rest();
    auto& keys = *Input::Current<Keyboard>();
    const SceneObject& asks = *UiRoot::Get().Object().GetInChildren<PanelTutorial>()->labelContinue;
    const auto strike = [&](Key key) { Tap(keys, key); };
    while (IsTold() && !asks.IsActive()) strike(Key::J);
    strike(Key::J);
    EXPECT_TRUE(asks.IsActive()) << "the player was still fighting when the first line came";
    for (const Key key : {Key::J, Key::Space}) {
        while (IsTold() && !asks.IsActive()) RunInRealTime(1);
        RunInRealTime(120);
        strike(key);
        EXPECT_FALSE(asks.IsActive());
    }
}

TEST_F(Lessons, AskForAPressOnlyWhereItLeadsOn)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Mouse, 0.3f);
    Follow(player, IsTold);
    player.Rest();
    auto& mouse = *Input::Current<Mouse>();
    const SceneObject& asks = *UiRoot::Get().Object().GetInChildren<PanelTutorial>()->labelContinue;
    const auto strike = [&] { Tap(mouse); };
    for (int blows = 0; blows < 10; ++blows) {
        strike();
        EXPECT_FALSE(asks.IsActive()) << blows;
        RunInRealTime(12);
    }
    RunInRealTime(120);
    EXPECT_TRUE(asks.IsActive());
    strike();
    EXPECT_FALSE(asks.IsActive());
}

TEST_F(Lessons, CanBeReadThoughThePlayerStrikesAsTheyBegin)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Mouse, 0.3f);
    Follow(player, IsTold);
    player.Rest();
    auto& mouse = *Input::Current<Mouse>();
    mouse.Press();
    RunInRealTime(3);
    mouse.Release();
    const auto& teacher = *UiRoot::Get().Object().GetInChildren<PanelTutorial>();
    int frames = 0; // frames for which the whole line is shown
    for (std::string before; !teacher.labelContinue->IsActive(); RunInRealTime(1)) {
        const std::string line = teacher.labelTutorial->Text();
        frames = std::exchange(before, line) == line ? frames + 1 : 0;
    }
    EXPECT_GT(frames, 60);
}

TEST_F(Lessons, GoOnAtOnceAfterAClickOnTheText)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Mouse, 0.3f);
    Follow(player, IsTold);
    player.Rest();
    auto& mouse = *Input::Current<Mouse>();
    mouse.MoveTo(UiRoot::WorldToScreen(
        UiRoot::Get().Object().GetInChildren<PanelTutorial>()->labelTutorial->Object().Position()));
    for (int press = 0; press < 4 && IsTold(); ++press) {
        mouse.Press();
        RunInRealTime(3);
        mouse.Release();
        RunInRealTime(12);
    }
    EXPECT_FALSE(IsTold()) << "two for each line";
}

TEST_F(Lessons, GoOnWithEnterAlone)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    Follow(player, IsTold);
    player.Rest();
    auto& keys = *Input::Current<Keyboard>();
    for (int press = 0; press < 10 && IsTold(); ++press) {
        keys.Press(Key::Enter);
        RunInRealTime(5);
        keys.Release(Key::Enter);
        RunInRealTime(10);
    }
    EXPECT_FALSE(IsTold()) << "two for each line";
}

TEST_F(Lessons, CountEachStrikeThoughItDrivesTheOpponentOutOfReach)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    Follow(player, IsTold);
    player.Rest();
    auto& keys = *Input::Current<Keyboard>();
    const auto strike = [&](Key key) { Tap(keys, key); };
    while (IsTold()) strike(Key::Enter);
    UiPlayer::RunFrames(60); // until the first exercise
    int count = 0;
    const Connection hears = PanelTutorialProgress::OnProgressUpdateEvent.Connect([&](int done) { count = done; });
    // frames from one strike to the next; hard ones take longer
    for (const auto& [key, frames] : {std::pair{Key::J, 42}, {Key::K, 72}}) {
        for (int strikes = 0; strikes < 3; ++strikes) {
            strike(key);
            UiPlayer::RunFrames(frames);
        }
        EXPECT_EQ(count, 3);
        UiPlayer::RunFrames(120); // until the next exercise
        count = 0;
    }
}

TEST_F(Lessons, TeachAReversalThoughThePlayerStrikesAllTheTimeAndPressesLate)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    const auto follow = [&] { Follow(player, [] { return IsFighting() && TutorialManager::TutorialActive(); }); };
    for (follow(); TutorialManager::Tutorial() < GAMEPLAY_3; follow()) EndFight(true);
    for (const int side : {1, 2}) KRN::GetControlsScript(side)->MyEnergySystem()->fillEnergy();
    const auto* teacher = UiRoot::Get().Object().GetInChildren<PanelTutorial>();
    const auto isTold = [teacher] { return teacher->GetActive() && teacher->objText->IsActive(); };
    const auto isHeld = [] { return !Reversals::Offered(*KRN::GetLocalFighter()).empty(); };
    auto& keys = *Input::Current<Keyboard>();
    const auto strikeUntil = [&](const std::function<bool()>& holds) {
        for (int frame = 0; frame < 300 && !holds(); ++frame) {
            player.Rest();
            frame % 15 < 5 ? keys.Press(Key::J) : keys.Release(Key::J);
            UiPlayer::RunFrames();
        }
    };
    strikeUntil(isTold);
    const auto* specials = UiRoot::Get().Object().GetInChildren<PanelGameSpecial>();
    EXPECT_GT(LowerEdgeOfText(), specials->GetSpecialObject(0)->Object().Position().y)
        << "the text covers the buttons of which it tells the player";
    Follow(player, [&] { return !isTold(); });
    strikeUntil(isHeld);
    ASSERT_TRUE(isHeld()) << "the lesson's hold should begin when the player does as told";
    bool hasReversed = false;
    const Connection hears =
        KRN::p2ControlsScript->m_callBackMgr->Del_OnReverse.Connect([&hasReversed] { hasReversed = true; });
    keys.Release(Key::J);
    UiPlayer::RunSeconds(8.0f);
    UiPlayer::Picture("reverse-it");
    EXPECT_TRUE(isHeld()) << "the lesson should wait for the player's press";
    keys.Press(Key::O);
    UiPlayer::RunSeconds(2.0f);
    EXPECT_TRUE(hasReversed);
    EXPECT_FALSE(KRN::isPaused()) << "the fight should go on";
}

/// If the player presses the back key twice, no fighter's entrance may go on, neither before the bell nor after it.
TEST_F(Lessons, BeginAtOnceAfterASkippedEntrance)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    Follow(player, [] {
        const Ref<PanelBase> loading = UIManager::GetInstance() ? UIManager::GetInstance()->_pnlLoading : nullptr;
        return KRN::gameRunning && KRN::p2ControlsScript && loading && !loading->GetActive();
    });
    const auto isPlaying = [] { return !KRN::p1ControlsScript->introPlayed || !KRN::p2ControlsScript->introPlayed; };
    ASSERT_TRUE(isPlaying());
    for (int presses = 0; presses < 2; ++presses) UIManager::GetInstance()->OnInput_Back();
    EXPECT_FALSE(isPlaying());
}

TEST_F(Lessons, BringTheOpponentToAPlayerWhoBlocksFromAfar)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    const auto isToBlock = [] {
        const auto* task = UiRoot::Get().Object().GetInChildren<PanelTutorialProgress>();
        return task && task->labelTitle->Text() == Texts::Get("k_TUT_GAMEPLAY_1_5_2");
    };
    Follow(player, isToBlock);
    ASSERT_TRUE(isToBlock());
    for (int frame = 0; frame < 60; ++frame) player.Rest(), UiPlayer::RunFrames();
    const ControlsScript& fighter = *KRN::GetLocalFighter();
    fighter.opControlsScript->Object().SetPosition(fighter.Object().Position() + Vec3(3.5f, 0.0f, 0.0f));
    int blocks = 0;
    const Connection hears = fighter.m_callBackMgr->Del_OnBlockHit.Connect([&](const Ptr<Hit>&) { ++blocks; });
    Input::Current<Keyboard>()->Press(Key::Space);
    UiPlayer::RunSeconds(7.0f);
    EXPECT_GE(blocks, 2) << "the opponent should strike as often as the player is asked to block";
}

TEST_F(Lessons, StopAPinAfterAnEarlyPress)
{
    BeginAnew();
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    Follow(player, [] { return IsFighting() && TutorialManager::TutorialActive(); });
    EndFight(true);
    const auto meter = [] { return UiRoot::Get().Object().GetInChildren<PanelGameQTESwing>(); };
    Follow(player, [&] {
        return meter() && meter()->GetMeterActive() && TutorialManager::Tutorial() == GAMEPLAY_2 &&
               meter()->GetMeterResult() == QuickTimeEvents::EventResult::FAIL && meter()->barMeter->Value() > 0.35f;
    });
    ASSERT_TRUE(meter());
    meter()->OnControllerPress();
    UiPlayer::RunFrames(5);
    EXPECT_TRUE(KRN::isPaused()) << "the fight should pause to tell the player what was wrong";
    EXPECT_GE(LowerEdgeOfText(), meter()->spriteHitZone->WorldCorners()[1].y)
        << "the text covers the bar that the player should see";
    UiPlayer::Picture("too-early");
    Follow(player, [] { return !KRN::isPaused(); });
    ASSERT_TRUE(meter());
    EXPECT_FALSE(meter()->GetMeterSet()) << "the bar begins anew";
}

/// Runs in a process of its own. Wins every fight at once, and writes the name of each lesson into a file as it begins.
TEST_F(Lessons, DISABLED_LeadHomeFromAnywhere)
{
    std::ofstream said(Storage::PathOf("said"), std::ios::app);
    Scenes::Load(firstScene);
    Newcomer player(Newcomer::Device::Keys, 0.3f);
    eTutorial told = NONE;
    Follow(player, [&] {
        const eTutorial step = TutorialManager::Tutorial();
        if (TutorialManager::TutorialActive() && std::exchange(told, step) != step) {
            said << EnumText(step) << std::endl;
            std::this_thread::sleep_for(std::chrono::milliseconds(100)); // gives the test the time to kill this process
        }
        if (IsFighting()) EndFight(true);
        return IsHome();
    });
    ExpectWhatLessonsGive();
}

TEST(KilledLessons, GoOnAndGiveNothingTwice)
{
    const TemporaryFolder data;
    const std::string test = "Lessons.DISABLED_LeadHomeFromAnywhere";
    std::mt19937 random(7);
    for (const eTutorial step : {GAMEPLAY_1, LOOT_1, STORY_1, GAMEPLAY_2, STORY_2, GAMEPLAY_3, UPGRADE_1}) {
        GameProcess game(test, data.Path());
        const auto hasBegun = [&] {
            return Files::Read(data / "said").ValueOr("").ends_with(Text::Format("{0}\n", EnumText(step)));
        };
        while (game.IsRunning() && !hasBegun()) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        EXPECT_TRUE(game.IsRunning()) << EnumText(step) << " never begins";
        std::this_thread::sleep_for(std::chrono::milliseconds(random() % 400));
    }
    EXPECT_EQ(GameProcess(test, data.Path()).Wait(), 0);
}

// --- Later lessons

namespace {

/// Starts at home, with that lesson still to come.
void StartGameBefore(eTutorial lesson)
{
    StartGame();
    GameManager::Manager<TutorialProgressionData>()->ResetTutorial(lesson);
}

class LaterLessons : public GameTest
{
protected:
    void TearDown() override
    {
        Input::RemoveAll();
        GameTest::TearDown();
    }
    static void Learn(eTutorial lesson, Newcomer::Device device = Newcomer::Device::Mouse)
    {
        TutorialManager::teaches = true;
        Newcomer player(device, 0.5f);
        Follow(player, [lesson] { return TutorialProgressionData::IsComplete(lesson); });
        EXPECT_TRUE(TutorialProgressionData::IsComplete(lesson));
    }
};

}

TEST_F(LaterLessons, FillATeam)
{
    StartGameBefore(TEAM_1);
    PlayerData& player = PlayerData::Current();
    using enum eCharacterNames;
    for (const auto name : {Falcon, Comet, Granite, Oak})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    player.m_XpLevels.m_CurrentXpLevel = 10;
    Team& team = player.m_teamSystem->m_pveStoryTeam;
    const PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
    const int before = team.GetNonEmptySlotCount();
    player.AddedCharactersToOwnedList(Polar, eRarity::STAR_1, 1, "");
    Learn(TEAM_1);
    EXPECT_GT(team.GetNonEmptySlotCount(), before);
    for (const CharacterDetails* member : team.GetCharacterListForTeam())
        EXPECT_FALSE(builder.OnlyWatches(*member)) << member->GetNameDisplay();
}

/// The game was closed after the first part of the lesson. After the next start, the teacher must be introduced again.
TEST_F(LaterLessons, TellWhoTalksOfTheWay)
{
    StartGameBefore(STORY_1);
    GameManager::Manager<TutorialProgressionData>()->ResetTutorial(UPGRADE_1);
    TutorialManager::teaches = true;
    Newcomer player(Newcomer::Device::Mouse, 0.5f);
    const auto teacher = [] { return UiRoot::Get().Object().GetInChildren<PanelTutorial>(); };
    Follow(player, [teacher] { return teacher() && teacher()->objText->IsActive(); });
    ASSERT_TRUE(teacher());
    EXPECT_EQ(teacher()->labelSpeaker->Text(), "Sergeant Oak");
    ASSERT_TRUE(Texts::SetLanguage("German"));
    PanelTutorial::OnTutorialTextEvent({"k_TUT_TEAM_1_1"}, nullptr, true, {});
    EXPECT_EQ(teacher()->labelSpeaker->Text(), "Feldwebel Eiche");
    Texts::SetLanguage("English");
}

/// Two wrestlers wait in loot cases. On the way to the story, the lesson must lead to one of them, and back.
TEST_F(LaterLessons, LeadToAWrestlerInACase)
{
    StartGame();
    const PlayerData& player = PlayerData::Current();
    LootCases& cases = player.m_inventory->m_ItemsInventory.m_LootCases;
    cases.AddGacha(GachaType::RANDOM1068, 2);
    ASSERT_EQ(player.m_ownedCharacters.size(), 2u);
    TutorialManager::teaches = true;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    Newcomer newcomer(Newcomer::Device::Mouse, 0.5f);
    Follow(newcomer, [&] {
        return player.m_ownedCharacters.size() > 2 && UIManager::GetStateMenu() == UIManager::MenuState::STORY;
    });
    EXPECT_EQ(player.m_ownedCharacters.size(), 3u);
    EXPECT_EQ(cases.GetGachaQuantity(GachaType::RANDOM1068), 1)
        << "the second case should be left for the player to open";
}

/// The player had filtered the list before the lesson began, and has too little cash to train anybody. The lesson must
/// still find its button.
TEST_F(LaterLessons, FindTheirButtonBehindAFilter)
{
    StartGameBefore(UPGRADE_1);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    UiPlayer::RunSeconds(1.0f);
    const auto* squad = Scenes::FindComponent<PanelMenuSquadInfoSelect>();
    ASSERT_TRUE(squad);
    squad->Object().GetInChildren<PanelMenuFilterObject>()->FilterToggle(true);
    Learn(UPGRADE_1);
}

TEST_F(LaterLessons, LeadAGamepadToWhatTheyPointAt)
{
    StartGame();
    PadPlayer player;
    PanelTutorial::OnTutorialEnableEvent(true, true);
    PanelTutorial::OnTutorialWidgetEvent(Scenes::FindComponent<PanelMenuPlayer>()->Object().FindDeep("buttonQuests"),
                                         true);
    UiPlayer::RunFrames(5);
    player.Press("buttonSouth"); // the first press only shows the cursor
    player.Press("buttonSouth");
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::OBJECTIVES);
}

TEST_F(LaterLessons, AskForNothingOnceTheirScreensHaveGone)
{
    StartGame();
    PanelTutorialProgress::OnProgressEnableEvent(true, true);
    EXPECT_TRUE(TutorialManager::IsAsking);
    UIManager::GetInstance()->ForceUnloadPanels();
    EXPECT_FALSE(TutorialManager::IsAsking);
}

class LessonInTagMatch : public LaterLessons
{
protected:
    using Exhibition = LocalMpDualFightBootstrap;
    static std::shared_ptr<CharacterDetails> Fighter(eCharacterNames name)
    {
        const auto fighter = Exhibition::MakeFighter(name, eRarity::STAR_1);
        fighter->InitCharacterDetailsForRankAndLevel(0, 0);
        return fighter->ForQuickMatch();
    }
    /// Begins a match in which Titan is in the ring, and Falcon waits outside.
    static void BeginTagMatch()
    {
        StartGameBefore(TAG_TEAM);
        PlayerPrefsManager::SetInt("SHOULD_PLAY_TAG_TEAM_TUTORIAL", 1);
        const auto stage = Exhibition::StageFor(Fighter(eCharacterNames::Baker));
        NodeFight& fight = stage->node->m_nodeFightList.front();
        fight.m_opponentList.push_back(OpponentData::Of(Fighter(eCharacterNames::Oak), 0));
        fight.m_fightType = eFightType::FIGHT_TAG;
        fight.SetFightType(0, 0);
        MatchSetUp{.mode = eGameMode::PVP_EVENT,
                   .episode = stage->episode,
                   .node = stage->node,
                   .players = {Fighter(eCharacterNames::Titan), Fighter(eCharacterNames::Falcon)}}
            .Begin();
    }
    static bool HasMenu() { return UiPlayer::IsShown(*UIManager::GetInstance()->_pnlGamePlayer, "buttonPause"); }
};

/// The player waits until the lesson names the key for calling a partner, and then presses it. The partner must come
/// in.
TEST_F(LessonInTagMatch, HearsTheKeyThatItNames)
{
    BeginTagMatch();
    TutorialManager::teaches = true;
    KeyPlayer player;
    const auto teacher = [] { return UiRoot::Get().Object().GetInChildren<PanelTutorial>(); };
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return teacher() && teacher()->labelContinue->IsActive(); }, 60.0f));
    EXPECT_FALSE(HasMenu()) << "it would do nothing";
    player.Press(Key::Enter);
    for (const bool isToldMore : {false, true})
        ASSERT_TRUE(UiPlayer::RunUntil([&] { return teacher()->objText->IsActive() == isToldMore; }, 30.0f));
    player.Press(FightDeeds::KeysFor(FightDeed::Tag).front());
    const auto fighter = [] { return KRN::p1ControlsScript->m_CharacterDetailsRef->m_eNames; };
    EXPECT_TRUE(UiPlayer::RunUntil([&] { return fighter() == eCharacterNames::Falcon; }, 10.0f));
}

class LessonsAboutPartners : public LessonInTagMatch, public testing::WithParamInterface<Newcomer::Device>
{};

TEST_P(LessonsAboutPartners, BringOneIntoTheRing)
{
    BeginTagMatch();
    Learn(TAG_TEAM, GetParam());
    EXPECT_EQ(KRN::p1ControlsScript->m_CharacterDetailsRef->m_eNames, eCharacterNames::Falcon);
    EXPECT_FALSE(TutorialManager::TutorialActive());
    UiPlayer::RunFrames();
    EXPECT_TRUE(HasMenu());
}

/// The player's second fighter is in the ring when the lesson begins. The lesson must ask the player to bring back the
/// first one.
TEST_P(LessonsAboutPartners, BringBackTheFirstFighter)
{
    BeginTagMatch();
    const auto fighter = [] { return KRN::p1ControlsScript->m_CharacterDetailsRef->m_eNames; };
    ASSERT_TRUE(
        UiPlayer::RunUntil([] { return LevelManager::_instance && LevelManager::_instance->m_fightStarted; }, 60.0f));
    ASSERT_TRUE(UiPlayer::RunUntil(
        [&] {
            Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Tag), 1);
            return fighter() == eCharacterNames::Falcon && !Hands::IsAnybodyTagging();
        },
        30.0f));
    Learn(TAG_TEAM, GetParam());
    EXPECT_EQ(fighter(), eCharacterNames::Titan);
}

/// The computer fights for the player, who takes over the fighter in the middle of a special. That special may end in a
/// pin, so the lesson about partners must wait until a partner can come.
TEST_P(LessonsAboutPartners, WaitUntilSomebodyCanCome)
{
    BeginTagMatch();
    ASSERT_TRUE(
        UiPlayer::RunUntil([] { return LevelManager::_instance && LevelManager::_instance->m_fightStarted; }, 60.0f));
    KRN::SetCPU(1, true);
    ASSERT_TRUE(UiPlayer::RunUntil(&KRN::IsInSpecial, 120.0f));
    KRN::SetCPU(1, false);
    TutorialManager::teaches = true;
    ASSERT_TRUE(UiPlayer::RunUntil(&TutorialManager::TutorialActive, 60.0f));
    EXPECT_TRUE(Hands::Of(1).CanCallPartner());
    Learn(TAG_TEAM, GetParam());
}
INSTANTIATE_TEST_SUITE_P(, LessonsAboutPartners,
                         testing::Values(Newcomer::Device::Keys, Newcomer::Device::Mouse, Newcomer::Device::Gamepad));

class LessonsAboutKits : public LaterLessons, public testing::WithParamInterface<std::pair<eTutorial, float>>
{
protected:
    static ItemId KitOf(eTutorial lesson)
    {
        const eHealKitType kit = lesson == HEAL_1 ? eHealKitType::HEAL_KIT_XXL : eHealKitType::REVIVE_KIT_XXL;
        return {eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(kit), -1};
    }
    static int KitsOf(eTutorial lesson)
    {
        return PlayerData::Current().m_inventory->m_ItemsInventory.Count(KitOf(lesson));
    }
};

TEST_P(LessonsAboutKits, HelpAHurtWrestler)
{
    const auto& [lesson, health] = GetParam();
    StartGameBefore(lesson);
    Team& team = PlayerData::Current().m_teamSystem->m_pveStoryTeam;
    StoryRoad::ToMap();
    team.SetHealthForSlot(health, 0);
    team.GetCharacters();
    StoryRoad::Enter(0);
    Learn(lesson);
    EXPECT_GT(team.GetCharacterForSlot(0)->m_CurrentHealth, health);
    EXPECT_EQ(KitsOf(lesson), 0);
}

TEST_P(LessonsAboutKits, CostNothing)
{
    const auto& [lesson, health] = GetParam();
    StartGameBefore(lesson);
    PlayerData::Current().m_inventory->m_ItemsInventory.Add(KitOf(lesson), 1);
    StoryRoad::ToMap();
    PlayerData::Current().m_teamSystem->m_pveStoryTeam.SetHealthForSlot(health, 0);
    StoryRoad::Enter(0);
    Learn(lesson);
    EXPECT_EQ(KitsOf(lesson), 1);
}

TEST_P(LessonsAboutKits, GiveOneKitThoughTheyAreBrokenOff)
{
    const auto& [lesson, health] = GetParam();
    StartGameBefore(lesson);
    StoryRoad::ToMap();
    PlayerData::Current().m_teamSystem->m_pveStoryTeam.SetHealthForSlot(health, 0);
    StoryRoad::Enter(0);
    TutorialManager::teaches = true;
    Newcomer player(Newcomer::Device::Mouse, 0.5f);
    Follow(player, [&] { return KitsOf(lesson) == 1; });
    ASSERT_EQ(KitsOf(lesson), 1);
    GameManager::Manager<PlayerSaveData>()->SetDirty(eSave::PROGRESSION, true, false);
    ASSERT_NO_FATAL_FAILURE(RestartGame());
    StoryRoad::ToMap();
    StoryRoad::Enter(0);
    Learn(lesson);
    EXPECT_EQ(KitsOf(lesson), 0);
}

TEST_P(LessonsAboutKits, GiveTheirKitWithoutALesson)
{
    const auto& [lesson, health] = GetParam();
    StartGameBefore(lesson);
    TutorialManager::teaches = true;
    ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    const ItemId smallest{eItemCategory::HEAL_REVIVE_KIT, KitOf(lesson).subtype1 - 2, -1};
    items.Add(smallest, 2);
    items.Consume(smallest);
    EXPECT_TRUE(TutorialProgressionData::IsComplete(lesson));
    EXPECT_EQ(KitsOf(lesson), 1);
    items.Consume(smallest);
    EXPECT_EQ(KitsOf(lesson), 1) << "once";
}
INSTANTIATE_TEST_SUITE_P(, LessonsAboutKits, testing::Values(std::pair(HEAL_1, 30.0f), std::pair(REVIVE_1, 0.0f)));

/// One wrestler is hurt, but the one who fights next isn't, so there must be no lesson about healing.
TEST_F(LaterLessons, LeaveARestingWrestlerAlone)
{
    StartGameBefore(HEAL_1);
    PlayerData::Current().AddedCharactersToOwnedList(eCharacterNames::Falcon, eRarity::STAR_1, 1, "");
    StoryRoad::ToTeamBuilder();
    StoryRoad::Choose(eCharacterNames::Falcon, 1);
    StoryRoad::CommitTeam();
    Team& team = PlayerData::Current().m_teamSystem->m_pveStoryTeam;
    team.SetHealthForSlot(30.0f, 1);
    ASSERT_EQ(StoryRoad::Enter(0).Eligible().size(), 2u);
    TutorialManager::teaches = true;
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(TutorialManager::TutorialActive());
}

/// Both wrestlers are hurt, and one of them is beaten: only that one has to be brought back.
TEST_F(LaterLessons, BringBackAPartner)
{
    StartGameBefore(REVIVE_1);
    Team& team = PlayerData::Current().m_teamSystem->m_pveStoryTeam;
    StoryRoad::ToPrefight(3);
    UIManager::GetInstance()->OnInput_Back();
    UiPlayer::RunSeconds(1.0f);
    team.SetHealthForSlot(30.0f, 0);
    team.SetHealthForSlot(0.0f, 1);
    StoryRoad::Enter(StoryModeProgressionData::Current()->m_currentNodeIndex);
    Learn(REVIVE_1);
    EXPECT_GT(team.GetCharacterForSlot(1)->m_CurrentHealth, 0.0f);
}

/// An alliance's team is healed with other items than those that the lesson about healing explains, so there is no
/// lesson.
TEST_F(LaterLessons, LeaveAnAlliancesTeamAlone)
{
    StartGameBefore(REVIVE_1);
    StoryRoad::ToMap();
    TutorialManager::teaches = true;
    StoryRoad::ToPrefightOfAlliance(eGameMode::ALLIANCE_EVENT);
    UiPlayer::RunSeconds(2.0f);
    EXPECT_FALSE(TutorialManager::TutorialActive());
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupStoreItemInfo>())
        << "the player should be offered a kit";
}

TEST_F(LaterLessons, GiveTheSettingsBackWhereverTheyEnd)
{
    StartGame();
    const auto& bar = *Scenes::FindComponent<PanelMenuPlayer>();
    {
        const Lesson lesson(eTutorial::REVIVE_1);
        Lesson::Point(*Scenes::FindComponent<PanelMenuHome>());
        EXPECT_FALSE(bar.settingButton->IsActive());
    }
    EXPECT_TRUE(bar.settingButton->IsActive());
}

TEST_F(LaterLessons, SpeakOfTheDeviceInUse)
{
    StartGame();
    Keyboard& keys = Input::Add<Keyboard>();
    Touchscreen& screen = Input::Add<Touchscreen>();
    PanelTutorial::OnTutorialEnableEvent(true, true);
    PanelTutorial::OnTutorialInputEvent("Tap", {}, true);
    PanelTutorialProgress::OnProgressInitEvent("k_TUT_GAMEPLAY_1_3_2", 0, FightDeed::Tap);
    PanelTutorialProgress::OnProgressEnableEvent(true, true);
    const auto* task = UiRoot::Get().Object().GetInChildren<PanelTutorialProgress>();
    const auto* lesson = UiRoot::Get().Object().GetInChildren<PanelTutorial>();
    ASSERT_TRUE(task && lesson);
    Mouse& mouse = Input::Add<Mouse>();
    for (const char* ending : {"_TOUCH", "", "_MOUSE", "", "_TOUCH"}) {
        const bool points = *ending;
        ending == std::string_view("_TOUCH")   ? screen.TouchAt(0, {10.0f, 10.0f})
        : ending == std::string_view("_MOUSE") ? mouse.Press()
                                               : keys.Press(Key::J);
        UiPlayer::RunFrames(3);
        EXPECT_EQ(task->labelTitle->Text(), Texts::Get(std::string("k_TUT_GAMEPLAY_1_3_2") + ending));
        EXPECT_EQ(task->objHint->IsActive(), !points);
        EXPECT_EQ(lesson->animInput->IsActive(), points) << "the hand shows a gesture";
        screen.Lift(0);
        mouse.Release();
        keys.Release(Key::J);
        UiPlayer::RunFrames(3);
    }
    PanelTutorial::OnTutorialTextEvent({"k_TUT_TEAM_1_1"}, nullptr, true, {});
    UiPlayer::RunFrames(3);
    EXPECT_FALSE(lesson->animInput->IsActive()) << "somebody talks";
    PanelTutorialProgress::OnProgressEnableEvent(false, true);
    PanelTutorial::OnTutorialEnableEvent(false, true);
}
