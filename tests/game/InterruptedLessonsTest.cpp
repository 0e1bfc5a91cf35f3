// A newcomer's lessons, whatever comes between: wrong keys, other devices, windows and languages, days away, a new
// start.
//     LIVES=200 SEED=3 build/game_tests --gtest_filter=InterruptedLessons.*
#include "engine/base/Contains.h"
#include "engine/data/DateTime.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/render/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/Newcomer.h"
#include "game/StartedGame.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/tutorial/PanelTutorial.h"
#include "services/platform/OpenedLinks.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/Frames.h"
#include "support/GameProcess.h"

#include <atomic>
#include <chrono>
#include <random>

namespace {

class InterruptedLessons : public GameTest, public testing::WithParamInterface<int>
{
protected:
    InterruptedLessons()
    {
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(m_now); });
    }
    ~InterruptedLessons() override { DateTime::SetClock({}); }
    void SetUp() override
    {
        ShowAsAsked();
        TutorialManager::teaches = true;
        Game::Start();
        // A player without a data folder begins as a new one, so there must be no preferences. With a data folder, the
        // player goes on with its save.
        if (GameProcess::DataFolder().empty()) Preferences::DeleteAll();
        Scenes::Load(firstScene);
        m_keys = &Input::Add<Keyboard>();
        m_mouse = &Input::Add<Mouse>();
    }
    void TearDown() override
    {
        m_player.reset();
        Input::RemoveAll();
        GameTest::TearDown();
    }

    /// Whether the lessons are over: the last one leads to the story, and skipping the lessons leads home.
    static bool IsHome()
    {
        using enum UIManager::MenuState;
        return UIManager::GetInstance() && IsOneOf(UIManager::GetStateMenu(), {HOME, STORY}) &&
               TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    }
    /// Returns false if the player never reaches the home menu. The limits are in frames and in seconds, since some
    /// things take their time, however quickly frames go by.
    bool ComesHome()
    {
        constexpr int longest = 60 * 60 * 20, shortestPause = 300, longestPause = 1500;
        m_player = std::make_unique<Newcomer>(static_cast<Newcomer::Device>(Draw(4)), 0.5f, m_random());
        int next = shortestPause;
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(90);
        for (int frame = 0; !IsHome() && (frame < longest || std::chrono::steady_clock::now() < end); ++frame) {
            Play();
            if (frame < next) continue;
            next = frame + shortestPause + Draw(longestPause);
            Interrupt();
        }
        return IsHome();
    }
    Mouse* m_mouse = nullptr;
    Keyboard* m_keys = nullptr;

private:
    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(m_random); }
    void Wait(int frames)
    {
        for (; frames > 0; --frames) {
            m_player->Rest();
            Pass();
        }
    }
    void Pass()
    {
        UiPlayer::RunFrames();
        m_now += 1.0 / 60.0;
        // gives files and prices the time to be loaded, except in a fight
        if (UIManager::GetState() != UIManager::UIState::GAME)
            std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    /// Wins quickly, and presses Escape to end a pause or to leave a dead end.
    void Play()
    {
        constexpr int soon = 60, lost = 60 * 15;
        m_player->Play();
        Pass();
        const LevelManager* match = LevelManager::_instance.Get();
        const bool isFighting = match && match->m_fightStarted && !match->m_fightEnded && !KRN::isPaused();
        m_fought = isFighting ? m_fought + 1 : 0;
        if (m_fought == soon) KRN::p1ControlsScript->EndFightWithVictory(false);
        const auto place =
            std::tuple(UIManager::GetStateMenu(), UIManager::GetStateGame(), TutorialManager::Tutorial());
        m_stood = std::exchange(m_place, place) == place ? m_stood + 1 : 0;
        const bool isPaused = UIManager::GetStateGame() == UIManager::GameState::PAUSE;
        if ((isPaused && m_stood == soon) || (m_stood > 0 && m_stood % lost == 0)) Press(Key::Escape);
        ExpectShownCanBePressed();
    }
    void ExpectShownCanBePressed()
    {
        const auto* lesson = UIManager::GetInstance() ? UiRoot::Get().Object().GetInChildren<PanelTutorial>() : nullptr;
        const bool points =
            lesson && lesson->GetActive() && lesson->animInput->IsActive() && lesson->shadeAbove->Object().IsActive();
        const SceneObject* top =
            points ? UiPointer::ObjectAt(UiRoot::WorldToScreen(lesson->widgetHighlight->Object().Position())) : nullptr;
        const bool isCovered = points && (!top || top->IsBelow(lesson->Object()));
        m_covered = isCovered ? m_covered + 1 : 0;
        constexpr int tooLong = 300;
        if (m_covered == tooLong)
            ADD_FAILURE() << "the hand points at what can't be pressed: " << (top ? top->Path() : "");
    }
    void Press(Key key)
    {
        m_keys->Press(key);
        Wait(2);
        m_keys->Release(key);
        Wait(1);
    }
    void Interrupt();

    std::unique_ptr<Newcomer> m_player;
    std::mt19937 m_random{static_cast<unsigned>(GetParam())};
    std::atomic<double> m_now = 1'798'300'000.0;
    // frames in a row: in a fight, at the same place, and with the lesson's hand pointing at something covered
    int m_fought = 0, m_stood = 0, m_covered = 0;
    std::tuple<UIManager::MenuState, UIManager::GameState, eTutorial> m_place;
};

void InterruptedLessons::Interrupt()
{
    constexpr double day = 86'400.0;
    switch (Draw(8)) {
    case 0:
        for (const Key key : {Key::Escape, Key::Tab, Key::DownArrow, Key::Enter, Key::J, Key::Escape}) Press(key);
        break;
    case 1:
        for (int clicks = 0; clicks < 8; ++clicks) {
            const Vec2 place(Draw(Screen::Width()), Draw(Screen::Height()));
            const SceneObject* object = UiPointer::ObjectAt(place);
            if (object && object->Path().find("Quit") != std::string::npos) continue;
            m_mouse->MoveTo(place);
            m_mouse->Press();
            Wait(2);
            m_mouse->Release();
            Wait(10);
        }
        break;
    case 2: {
        constexpr std::pair<int, int> sizes[] = {{1280, 720}, {960, 720}, {2560, 1080}, {844, 390}};
        const auto [width, height] = sizes[Draw(4)];
        Screen::SetSize(width, height);
        break;
    }
    case 3:
        Wait(Newcomer::longestPress);
        m_player = std::make_unique<Newcomer>(static_cast<Newcomer::Device>(Draw(4)), 0.5f, m_random());
        break;
    case 4: {
        constexpr const char* languages[] = {"English", "German", "Arabic"};
        Texts::SetLanguage(languages[Draw(3)]);
        break;
    }
    case 5:
        Loop::SetPaused(true);
        m_now += day;
        Loop::SetPaused(false);
        break;
    case 6:
        OpenedLinks::PassToRunningGame({}, "zplkravix://STORE");
        break;
    default:
        if (GameManager::IsInitializationComplete()) GameManager::m_instance->RelaunchGame();
        for (int frame = 0; frame < 2000 && GameManager::IsInitializationComplete(); ++frame) Wait(1);
    }
}

}

TEST_P(InterruptedLessons, LeadHome)
{
    const bool isHome = ComesHome();
    if (!isHome) UiPlayer::Picture("lost-" + std::to_string(GetParam()));
    ASSERT_TRUE(isHome) << EnumText(TutorialManager::Tutorial());
    EXPECT_EQ(PlayerData::Current().m_ownedCharacters.size(), 2u);
}
TEST_P(InterruptedLessons, DISABLED_GoOn)
{
    ASSERT_TRUE(ComesHome()) << EnumText(TutorialManager::Tutorial());
    EXPECT_EQ(PlayerData::Current().m_ownedCharacters.size(), 2u);
}
INSTANTIATE_TEST_SUITE_P(, InterruptedLessons, testing::Range(Asked("SEED", 1), Asked("SEED", 1) + Asked("LIVES", 2)));
/// With this seed, the window's size changes while an open loot case covers the others.
INSTANTIATE_TEST_SUITE_P(Remembered, InterruptedLessons, testing::Values(446));

/// The game is killed in any of the lessons. The lessons must still lead home.
TEST(InterruptedLessonsOfManyLives, LeadHome)
{
    const TemporaryFolder data;
    std::mt19937 dice = NewDice();
    for (int lives = Asked("LIVES", 2); lives > 0; --lives) {
        GameProcess game("InterruptedLessons.DISABLED_GoOn/0", data.Path());
        for (unsigned left = 20 + dice() % 200; lives > 1 && left > 0 && game.IsRunning(); --left)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (lives > 1 && game.IsRunning())
            game.Kill();
        else
            ASSERT_EQ(game.Wait(), 0);
    }
}

class NextPlayer : public GameTest
{};

/// A new player begins while the previous one's screens are still there. The lessons must not take these for the new
/// player's progress.
TEST_F(NextPlayer, OnADeviceIsTaughtFromTheFirstFightOn)
{
    StartGame();
    TutorialManager::teaches = true;
    ASSERT_TRUE(AsyncGameManager::GetInstance()->RestartGame({}));
    EXPECT_TRUE(RunFramesUntil([] { return GameManager::m_state == eGameState::GAME; }));
    EXPECT_FALSE(TutorialProgressionData::IsComplete(eTutorial::GAMEPLAY_1));
}
