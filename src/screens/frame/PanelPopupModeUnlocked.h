// Tells the player in a few lines what a new level has opened. Several modes share one popup.
#pragma once

#include "game/kinds/eGameMode.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;
class Picture;
struct ScenarioDef;
class StarBurst;
class Table;

class PanelPopupModeUnlocked : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Picture> textureMode;
    Ref<SceneObject> objInfo;
    Ref<Label> labelInfoTitle;
    Ref<Table> labelInfo; // the text about the mode, with one label for each of its lines
    Ref<StarBurst> vfxUnlock;

    /// Tells of all modes that wait to be announced. False if there are none.
    static bool ShowModeUnlocked(PopupManagerButtonDelegate callback);
    /// Tells the player of alliances once, even if the level was reached before the game had any.
    static bool ShowAlliances();
    /// Called when the player opens a screen: its mode is no news any more.
    static void ForgetModeOf(UIManager::MenuState screen);
    /// Returns the key of the mode's title; empty for a mode about which there is nothing to tell.
    static std::string GetInfoTitle(eGameMode mode);
    /// Returns a line of the text about the mode; `index` counts from 1.
    static std::string GetInfo(eGameMode mode, int index);

    void Describe(Fields& f) override;
    void ShowPopup(eGameMode mode);
    void ShowPopup(const ScenarioDef& drill);
    void ShowPopup(const std::vector<eGameMode>& modes, const std::vector<const ScenarioDef*>& drills);

protected:
    void OnOpened() override;
    void OnUncovered() override;
    /// `picture`: the picture's path in the folder Textures.
    void Show(const std::string& title, const std::vector<std::string>& lines, const std::string& picture);

private:
    void LayoutInfoRows();
    Routine DelayedShowPopup();
};
