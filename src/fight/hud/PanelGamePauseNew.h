// The menu of a paused fight: who fights, by which rules, what is heard, and on or out of it.
#pragma once

#include "ui/framework/PanelBase.h"

class Grid;
class Label;

// At rest: team managers, enhancements, the move that must end a fight, the question before leaving.
class PanelGamePauseNew : public PanelBase
{
public:
    Ref<Grid> gridPlayers;
    Ref<Grid> gridOpponents;
    Ref<SceneObject> objFight; // whether teams or uneven sides meet
    Ref<Label> labelFightTitle;
    Ref<Label> labelFightDesc;
    Ref<SceneObject> objMatch; // what the match allows, and what ends it
    Ref<Label> labelMatchTitle;
    Ref<Label> labelMatchDesc;
    Ref<Label> labelSFX;
    Ref<Label> labelCommentary;

    void OnButton_Resume();
    void OnButton_Menu();
    void OnButton_ToggleSFX();
    void OnButton_ToggleCommentary();
    void Describe(Fields& f) override;

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void InitTeam();
    void InitMatch();
    void LoadOptions();
};
