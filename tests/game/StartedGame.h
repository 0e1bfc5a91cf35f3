// The whole game, started and at the home menu.
#pragma once

#include "core/graphics/QualityCheck.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/flow/TutorialManager.h"
#include "game/Game.h"
#include "game/GameManager.h"
#include "game/GameScenes.h"
#include "items/ItemEvents.h"
#include "items/kinds/eCurrency.h"
#include "player/inbox/PlayerInbox.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonate.h"
#include "screens/frame/PanelPopupCurrency.h"
#include "screens/home/HomeGreetings.h"
#include "screens/home/PanelMenuHome.h"
#include "screens/store/PanelPopupBuy.h"
#include "services/analytics/Consent.h"
#include "services/utilities/ProjectManager.h"
#include "support/UiPlayer.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

#include <chrono>
#include <gtest/gtest.h>
#include <thread>

/// Runs frames until this menu is open. Waits a little in each, since the start needs real time to load files and
/// prices.
inline bool RunUntilMenu(UIManager::MenuState state)
{
    auto isThere = [&] { return GameManager::m_state != eGameState::GAME && UIManager::GetStateMenu() == state; };
    for (int i = 0; i < 20'000 && !isThere(); ++i) {
        UiPlayer::RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return isThere();
}

/// Waits for the title screen, at which each start of the game stops, and goes on to the home menu.
inline void PassTitle()
{
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
}

/// Closes the game and opens it again, as a player does.
inline void RestartGame()
{
    GameManager::m_instance->RelaunchGame();
    PassTitle();
}

/// Sets the language, size and graphics for pictures as the environment says: IN=German SIZE=844x390 BEST=1
inline void ShowAsAsked()
{
    if (const char* language = std::getenv("IN")) Texts::SetLanguage(language);
    int width = 0, height = 0;
    if (const char* size = std::getenv("SIZE"); size && std::sscanf(size, "%dx%d", &width, &height) == 2)
        Screen::SetSize(width, height);
    Renderer::SetSeen(false); // frames are only drawn when a test saves a picture
}

/// Starts the game up to the home menu. The terms of use are accepted already, and no reports are sent unless a test
/// has agreed to them.
inline void StartGame(const std::string& gameVariableApiUrl = {})
{
    ShowAsAsked();
    TutorialManager::teaches = false;
    Game::Start();
    if (!gameVariableApiUrl.empty()) ProjectManager::GetInstance().gameVariableApiUrl = gameVariableApiUrl;
    Preferences::SetInt("EulaAccepted", 1);
    if (Consent::Get() == Consent::Answer::None) Consent::Set(Consent::Answer::No);
    Scenes::Load(firstScene);
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    PlayerInbox::Current().RemoveInboxMessage("LPR_1"); // removes the gift for newcomers, which few tests expect
    if (std::getenv("BEST")) QualityCheck::Apply(QualityCheck::high, 1.0f);
}

/// Opens the drawer of the home screen, which has the tiles and the news.
inline PanelMenuHome& OpenExtrasAtHome()
{
    auto& home = *Scenes::FindComponent<PanelMenuHome>();
    UiPlayer::RunUntil([&] { return !home.GetInTransition(); }, 2.0f);
    UiPlayer::Click(home, "buttonExtras");
    UiPlayer::RunFrames(2);
    return home;
}

class GameTest : public testing::Test
{
protected:
    void SetUp() override { HomeGreetings::greets = false; }
    /// Destroys the game, since the next test starts its own.
    void TearDown() override
    {
        if (GameManager::m_instance) GameManager::m_instance->Object().DestroyNow();
        UIManager::Reset();
        TutorialManager::teaches = false;
    }

private:
    /// Fails if a press takes gold, except in a popup that has named the price.
    Connection m_gold = ItemEvents::OnMoneyMoved.Connect([](eCurrency currency, int64_t by, const std::string& what) {
        const SceneObject* pressed = UiPointer::Handling();
        if (currency != eCurrency::Gold || by >= 0 || !pressed) return;
        EXPECT_TRUE(pressed->GetInParents<PanelPopupBuy>() || pressed->GetInParents<PanelPopupCurrency>() ||
                    pressed->GetInParents<PanelPopupYesNo>() || pressed->GetInParents<PanelPopupAllianceDonate>())
            << pressed->Path() << " took gold for " << what << " unasked";
    });
};
