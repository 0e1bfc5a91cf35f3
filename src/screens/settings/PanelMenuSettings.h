// The settings for this device, such as sound, language and graphics, and information about the game.
#pragma once

#include "engine/base/NamedEnum.h"

#include "player/save/GameSettingsData.h"
#include "ui/framework/PanelBase.h"

class DropDown;
class Grid;
class Label;
class PanelMenuSettingMultipleToggleObject;

NAMED_ENUM(eSettingsState, NONE = -1, SETTINGS, SUPPORT, ABOUT, CONTROLLER, DEVELOPER)

class PanelMenuSettings : public PanelBase
{
public:
    Ref<SceneObject> panelGame, panelController, panelSupport, panelAbout; // the pages of the settings
    Ref<SceneObject> panelDebug; // the page with tools for testers, in development builds
    // a row for each of `GameSettingsData::Switches`, and one for the player's consent to reports
    Ref<Grid> gridSwitches;
    Ref<PanelMenuSettingMultipleToggleObject> toggleGraphics, toggleResolution;
    Ref<DropDown> dropLanguage;
    Ref<Label> devStats;
    Ref<Grid> gridSupport, gridAbout; // buttons that lead to web pages
    // shown if there is a newer version of the game; leads to the page where it can be had
    Ref<SceneObject> objUpdateAvailable;
    Ref<SceneObject> objDeleteAccout; // the button that deletes the account
    Ref<SceneObject> buttonAccount;   // signs the player in through the social network, or signs them out

    void Describe(Fields& f) override;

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
    void ShowSwitches(bool instant);
    void Turn(const GameSettingsData::Switch& setting);
    void SetVolume(const GameSettingsData::Switch& setting, float volume);

    eSettingsState _state = eSettingsState::NONE;
    bool hasSupport = false; // whether the page for support contains anything
};
