// Where the player comes to from everywhere: his best wrestler on the stage, the way into a fight, and what is new.
#pragma once

#include "player/PlayerData.h"
#include "ui/framework/PanelBase.h"

class Grid;
class Label;
class PanelMenuHomeCharacterObject;
class PanelMenuHomeNearest;

class PanelMenuHome : public PanelBase
{
public:
    Ref<PanelMenuHomeCharacterObject> widgetCharacter; // on the left
    Ref<SceneObject> panelRight;
    Ref<Grid> gridWidgets; // tiles, each for something that he can have
    Ref<PanelMenuHomeNearest> nearestPrize;
    Ref<SceneObject> objFlash;   // of a photographer, at the first arrival
    Ref<SceneObject> objFeature; // over somebody whom he can get now
    Ref<Label> labelFeature;

    void Describe(Fields& f) override;
    void OnButton_Fight();
    void OnButton_Character();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    void FitWindow();
    void ShowCharacter();
    void RefreshWidgets();
    void Slide(bool isIn, bool instant);
};
