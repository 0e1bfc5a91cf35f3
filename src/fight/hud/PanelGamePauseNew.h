// The menu of a paused fight: the fighters, notes about the match, the volumes, and the buttons to resume or quit.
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
    Ref<Sprite> spriteBack; // the background of the controls, as high as they are
    Ref<Grid> gridPlayers;  // the player's team and its manager
    Ref<Grid> gridOpponents;
    Ref<PanelGamePauseTeamObject> objManager;
    Ref<Grid> gridNotes;
    Ref<Grid> gridControls; // the keys, buttons or gestures of the current device
    Ref<Label> labelTiming; // what well-timed presses do
    Ref<Button> buttonResume;
    Ref<Label> labelResume;
    Ref<SceneObject> buttonQuit; // hidden in lessons
    Ref<Label> labelSFX;
    Ref<Label> labelMusic;
    Ref<Label> labelCommentary;

    void OnButton_Resume();
    /// Asks for confirmation, since leaving means losing.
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
    void RemoveGapOfHiddenLines();
    void LoadOptions();
    void Quit();
};
