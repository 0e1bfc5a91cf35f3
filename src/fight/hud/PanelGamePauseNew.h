// The menu of a paused fight: who fights, what there is to know of the match, what is heard, and on or out of it.
#pragma once

#include "ui/framework/PanelBase.h"

class Button;
class Grid;
class Label;
class PanelGamePauseTeamObject;
class Sprite;

class PanelGamePauseNew : public PanelBase
{
public:
    Ref<SceneObject> widgetContent;
    Ref<Sprite> spriteBack; // as high as what it holds
    Ref<Grid> gridPlayers;  // with their manager
    Ref<Grid> gridOpponents;
    Ref<PanelGamePauseTeamObject> objManager;
    Ref<Grid> gridNotes;
    Ref<Grid> gridControls;   // what he can press on the device that he uses
    Ref<Label> labelGestures; // and what his fingers can do
    Ref<Label> labelTiming;   // and what comes of it in the right moment
    Ref<Button> buttonResume;
    Ref<Label> labelResume;
    Ref<SceneObject> buttonQuit; // not from lessons
    Ref<Label> labelSFX;
    Ref<Label> labelMusic;
    Ref<Label> labelCommentary;

    void OnButton_Resume();
    /// Asks first: who leaves has lost.
    void OnButton_Menu();
    void OnButton_ToggleSFX();
    void OnButton_ToggleMusic();
    void OnButton_ToggleCommentary();
    void OnFrame() override;
    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void InitTeam();
    void InitNotes();
    void InitControls();
    void CloseUp();
    void LoadOptions();
    void Quit();
};
