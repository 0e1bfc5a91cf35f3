/*
 * Checks that settings take effect at once and are kept: a reset, another language and the volume
 * of each kind of sound. Each test starts the game, opens the settings screen and lets it run for
 * a second or two before it looks for controls.
 */
#include "core/audio/AudioMutes.h"
#include "core/audio/eAudioSource.h"
#include "core/input/ControllerSettings.h"
#include "engine/render/Window.h"
#include "engine/ui/Widgets.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/settings/PanelMenuSettings.h"
#include "screens/settings/SettingSwitchObject.h"

using SettingsScreen = GameTest;

TEST_F(SettingsScreen, AResetHoldsAtOnceAndIsKept)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    UiPlayer::RunSeconds(1.0f);
    auto& settings = *Scenes::FindComponent<PanelMenuSettings>();
    UiPlayer::Click(*UiPlayer::Find(settings, "toggleBatterySaver").Parent());
    // Moves the cursor speed too, so that the reset has two settings to undo.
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
    // Expects a single digit before the separator, as in 5,000, so the player must own less than
    // 10,000 in all.
    ASSERT_EQ(shown.at(1), ',');
    Texts::SetLanguage("German");
    shown[1] = '.';
    EXPECT_EQ(cash.Text(), shown);
    Texts::SetLanguage("English");
}

TEST_F(SettingsScreen, KeepsTheVolumeOfEachKindOfSound)
{
    StartGame();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SETTINGS);
    UiPlayer::RunSeconds(1.0f);
    const auto& settings = *Scenes::FindComponent<PanelMenuSettings>();
    auto& music = *UiPlayer::Find(settings, "toggleMusic").Parent()->GetInChildren<Slider>();
    const auto heard = [](eAudioSource channel) { return AudioMutes::OutputOf(channel).Volume(); };
    const float before = heard(eAudioSource::MUSIC), effects = heard(eAudioSource::UI);
    music.SetValue(0.4f);
    // The slider scales the channel's own volume, which needn't be 1, so the result is compared
    // with 0.4 times the earlier value.
    EXPECT_NEAR(heard(eAudioSource::MUSIC), 0.4f * before, 0.01f);
    EXPECT_EQ(heard(eAudioSource::UI), effects);
    music.SetValue(0.0f);
    EXPECT_TRUE(AudioMutes::IsMuted(AudioMutes::Kind::Music));
    // Overwrites the volume in memory, so that the 0.4 expected below can only come from what was
    // saved.
    AudioMutes::SetVolume(AudioMutes::Kind::Music, 1.0f);
    GameSettingsData::Current().Load(); // as the next start of the game does
    UiPlayer::Find(settings, "toggleMusic").Parent()->Get<SettingSwitchObject>()->OnButton_Turn();
    EXPECT_NEAR(heard(eAudioSource::MUSIC), 0.4f * before, 0.01f) << "as loud as it was before it was switched off";
    UiPlayer::Picture("volumes");
}
