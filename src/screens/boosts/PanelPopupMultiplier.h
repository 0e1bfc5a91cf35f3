// What raises the points of the player's alliance: what runs and for how long, and what its members may still use.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;
class Table;

class PanelPopupMultiplier : public PopUpBase
{
public:
    Ref<Label> labelMultiplier; // all of them together
    Ref<ScrollView> scrollview;
    Ref<Table> tableMultipliers;
    Ref<Label> labelActive;
    Ref<Grid> gridActive;
    Ref<Label> labelInactive;
    Ref<Grid> gridInactive;
    Ref<SceneObject> objEmpty;

    void Describe(Fields& f) override;
    void ShowPopup();

private:
    void LoadMultipliers();
};
