// What the player sets for this device: sound, language, graphics. And what he may want to know about it.
#pragma once

#include "engine/base/NamedEnum.h"

#include "ui/framework/PanelBase.h"

class DropDown;
class Grid;
class Label;
class PanelMenuSettingMultipleToggleObject;
class PanelMenuSettingsToggleObject;
namespace AudioMutes {
enum class Kind : int;
}

NAMED_ENUM(eSettingsState, NONE = -1, SETTINGS, SUPPORT, ABOUT, CONTROLLER, DEVELOPER)

class PanelMenuSettings : public PanelBase
{
public:
    Ref<SceneObject> panelGame, panelController, panelSupport, panelAbout; // the pages
    Ref<SceneObject> panelDebug;                                           // of development builds
    Ref<PanelMenuSettingsToggleObject> toggleMusic, toggleSFX, toggleCommentary, toggleReplay, toggleBatterySaver,
        toggleHaptic;
    Ref<PanelMenuSettingsToggleObject> toggleConsent; // whether anything is told of how he plays
    Ref<SceneObject> objConsent;                      // its row
    Ref<PanelMenuSettingMultipleToggleObject> toggleGraphics, toggleResolution;
    Ref<DropDown> dropLanguage;
    Ref<Label> devStats;
    Ref<Grid> gridSupport, gridAbout;    // buttons that lead to pages of the web
    Ref<SceneObject> objUpdateAvailable; // one that leads to a newer version
    Ref<SceneObject> objDeleteAccout;    // a button
    Ref<SceneObject> buttonAccount;      // signs him in by the social network, or ends that

    void Describe(Fields& f) override;

    void OnButton_ToggleMusic();
    void OnButton_ToggleSFX();
    void OnButton_ToggleCommentary();
    void OnButton_ToggleReplay();
    void OnButton_BatterySaver();
    void OnButton_ToggleHaptic();
    void OnButton_ToggleConsent();
    void OnButtonGraphics(int idx);
    void OnButtonResolution(int idx);
    void OnLanguage(int index);
    void OnButton_ResetSettings();
    void OnButtonCopyToClipboard();
    void OnButton_Terms();
    void OnButton_Credits();
    void OnDeleteAccountPressed();
    void OnButton_Account();
    void OnButton_Link(const std::string& page);
    void onButton_UpdateAvaliable();
    eSettingsState State() const { return _state; }

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;

private:
    void RefreshTabs();
    void ChangeState(eSettingsState newState);
    void ShowAll(bool instant);
    void Flip(AudioMutes::Kind kind);

    eSettingsState _state = eSettingsState::NONE;
    bool hasSupport = false; // there is something on that page
};
