#include "core/input/ControllerSettings.h"
#include "engine/render/Window.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/settings/PanelMenuSettings.h"

using SettingsScreen = GameTest;

TEST_F(SettingsScreen, AResetHoldsAtOnceAndIsKept)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    UiPlayer::RunSeconds(1.0f);
    auto& settings = *Scenes::FindComponent<PanelMenuSettings>();
    UiPlayer::Click(*UiPlayer::Find(settings, "toggleBatterySaver").Parent());
    ControllerSettings::SetCursorSpeedStep(1);
    EXPECT_EQ(Window::TargetFrameRate(), 30);
    settings.OnButton_ResetSettings();
    EXPECT_EQ(Window::TargetFrameRate(), 60);
    EXPECT_EQ(ControllerSettings::CursorSpeedStep(), ControllerSettings::CursorSpeedDefault);
}

TEST_F(SettingsScreen, AnotherLanguageWritesTheBarsNumbersAtOnce)
{
    StartGame();
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 5000, "");
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    UiPlayer::RunSeconds(2.0f);
    const Label& cash = *Scenes::FindComponent<PanelMenuPlayer>()->labelCurrencySoft;
    std::string shown = cash.Text();
    ASSERT_EQ(shown.at(1), ',');
    Texts::SetLanguage("German");
    shown[1] = '.';
    EXPECT_EQ(cash.Text(), shown);
    Texts::SetLanguage("English");
}
