// The home screen, to which the player returns from everywhere: the best wrestler on the stage, the way into a fight,
// and what is new.
#pragma once

#include "player/PlayerData.h"
#include "ui/framework/PanelBase.h"

class Grid;
class Label;
class PanelMenuHomeCharacterObject;
class PanelMenuHomeNearest;
class Sprite;

class PanelMenuHome : public PanelBase
{
public:
    // details of the wrestler on the stage, on the left side of the screen
    Ref<PanelMenuHomeCharacterObject> widgetCharacter;
    Ref<SceneObject> panelRight;
    Ref<PanelMenuHomeNearest> nearestPrize;
    Ref<Sprite> spriteExtras;    // the sign on the button that opens and closes objExtras
    Ref<SceneObject> objExtras;  // the drawer for all that the player may look at, but needn't: the tiles and the news
    Ref<Grid> gridWidgets;       // tiles, each for something that the player can get
    Ref<SceneObject> objFlash;   // a photographer's flash, at the player's first arrival
    Ref<SceneObject> objFeature; // shown above a featured wrestler whom the player can get now
    Ref<Label> labelFeature;

    void Describe(Fields& f) override;
    void OnButton_Fight();
    void OnButton_Extras() { OpenExtras(!objExtras->IsSetActive()); }
    void OnButton_Character();

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;

private:
    void OpenExtras(bool isOpen);
    void ShowCharacter();
    void RefreshWidgets();
    void SlideSides(bool isIn, bool instant);
};
