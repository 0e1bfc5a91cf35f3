// A player who presses nothing but Enter gets through the story.
#include "engine/input/Input.h"
#include "engine/ui/Widgets.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "game/Newcomer.h"
#include "game/StartedGame.h"
#include "ui/framework/popups/PopUpBase.h"

namespace {

class EnterAlone : public GameTest
{
protected:
    void SetUp() override {} // does nothing, so that the player gets the usual greeting
};

bool IsFighting()
{
    const LevelManager* level = LevelManager::_instance.Get();
    return level && level->m_fightStarted && !level->m_fightEnded;
}
void WinAtOnce()
{
    KRN::p1ControlsScript->EndFightWithVictory(false);
    for (int frame = 0; frame < 600 && IsFighting(); ++frame) UiPlayer::RunFrames();
}

/// Name and first words of the open window; empty if none is open.
std::string Window()
{
    const auto* popup = Scenes::FindComponent<PopUpBase>();
    if (!popup || !popup->GetActive()) return {};
    const auto* title = popup->Object().GetInChildren<Label>();
    return popup->Object().Name() + (title ? ": " + title->Text() : "");
}

}

TEST_F(EnterAlone, LeadsThroughThreeWinsAndClosesEachWindowOnce)
{
    constexpr int longestFrames = 60 * 60 * 10, wanted = 3;
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    Newcomer player(Newcomer::Device::Keys, 0.5f);
    std::string shown, before;
    int wins = 0;
    const Connection ends =
        LevelManager::OnMatchEnded.Connect([&](double, bool) { wins += GameManager::Mode() == eGameMode::STORY_MODE; });
    const auto isThere = [&] { return wins >= wanted && UIManager::GetStateMenu() == UIManager::MenuState::STORY; };
    for (int frame = 0; frame < longestFrames && !isThere(); ++frame) {
        player.Play();
        UiPlayer::RunFrames();
        if (IsFighting()) WinAtOnce();
        if (const std::string window = Window(); window != shown && !window.empty()) {
            EXPECT_NE(window, before) << "it opens again";
            before = std::exchange(shown, window);
        }
    }
    EXPECT_EQ(wins, wanted);
    Input::RemoveAll();
}
