// From the first start to the third match, with nothing but one device.
#include "game/Newcomer.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TutorialManager.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "player/save/TutorialProgressionData.h"

namespace {

class Newcomers : public GameTest, public testing::WithParamInterface<Newcomer::Device>
{
protected:
    void SetUp() override {} // he is greeted like anybody else
    /// Between two pictures little is drawn.
    static void Look(int seconds)
    {
        if (UiPlayer::PictureFolder().empty()) return;
        Screen::SetSize(1280, 720);
        UiPlayer::Picture("newcomer-" + std::to_string(seconds));
        Screen::SetSize(640, 360);
    }
};

}

TEST_P(Newcomers, FindTheirWayThroughThreeMatches)
{
    const int longestFrames =
        std::getenv("SECONDS_TO_PLAY") ? 60 * std::atoi(std::getenv("SECONDS_TO_PLAY")) : 60 * 60 * 20;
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

/// From the first start to the first upgrade, doing what he is told.
/// Lessons wait until they are on for everybody, and so does this.
TEST_P(Newcomers, DISABLED_LearnTheirWayHome)
{
    constexpr int longestFrames = 60 * 60 * 15;
    ShowAsAsked();
    TutorialManager::teaches = true;
    Game::Start();
    Preferences::DeleteAll();
    Scenes::Load(firstScene);
    const auto isHome = [] {
        return UIManager::GetStateMenu() == UIManager::MenuState::HOME &&
               TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    };
    {
        Newcomer player(GetParam(), 0.3f);
        for (int frame = 0; frame < longestFrames && !isHome(); ++frame) {
            player.Play();
            UiPlayer::RunFrames();
            if (frame % 120 == 0) Look(frame / 60);
        }
    }
    TutorialManager::teaches = false;
    EXPECT_TRUE(isHome());
    EXPECT_EQ(PlayerData::Current().m_ownedCharacters.size(), 2u);
    Input::RemoveAll();
}
INSTANTIATE_TEST_SUITE_P(, Newcomers,
                         testing::Values(Newcomer::Device::Keys, Newcomer::Device::Mouse, Newcomer::Device::Gamepad));
