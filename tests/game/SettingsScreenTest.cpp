#include "core/input/ControllerSettings.h"
#include "engine/render/Window.h"
#include "game/StartedGame.h"
#include "screens/settings/PanelMenuSettings.h"

using SettingsScreen = GameTest;

TEST_F(SettingsScreen, AResetHoldsAtOnceAndIsKept)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    UiPlayer::RunSeconds(1.0f);
    auto& settings = *Scenes::FindComponent<PanelMenuSettings>();
    settings.OnButton_BatterySaver();
    ControllerSettings::SetCursorSpeedStep(1);
    EXPECT_EQ(Window::TargetFrameRate(), 30);
    settings.OnButton_ResetSettings();
    EXPECT_EQ(Window::TargetFrameRate(), 60);
    EXPECT_EQ(ControllerSettings::CursorSpeedStep(), ControllerSettings::CursorSpeedDefault);
}
