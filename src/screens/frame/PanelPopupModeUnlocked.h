// His new level has opened something to play, which is told in a few lines; several things in one popup.
#pragma once

#include "game/kinds/eGameMode.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;
struct ScenarioDef;
class StarBurst;
class Table;

class PanelPopupModeUnlocked : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<SceneObject> objInfo;
    Ref<Label> labelInfoTitle;
    Ref<Table> labelInfo; // as many labels as there are lines
    Ref<StarBurst> vfxUnlock;

    /// All that wait. False where there is nothing to tell.
    static bool ShowModeUnlocked(PopupManagerButtonDelegate callback);
    /// The player hears of alliances once, also where he had the level before there were any.
    static bool ShowAlliances();
    /// Keys of texts; empty for a mode that has nothing to tell.
    static std::string GetInfoTitle(eGameMode mode);
    /// Lines count from 1.
    static std::string GetInfo(eGameMode mode, int index);

    void Describe(Fields& f) override;
    void ShowPopup(eGameMode mode);
    void ShowPopup(const ScenarioDef& drill);
    void ShowPopup(const std::vector<eGameMode>& modes, const std::vector<const ScenarioDef*>& drills);

protected:
    void OnOpened() override;
    void OnUncovered() override;
    void Show(const std::string& title, const std::vector<std::string>& lines);

private:
    void LayoutInfoRows();
    Routine DelayedShowPopup();
};
