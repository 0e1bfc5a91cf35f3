// Lists the boosts for the points of the player's alliance: the running ones with their time, and those that its
// members can still use.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;
class Table;

class PanelPopupMultiplier : public PopUpBase
{
public:
    Ref<Label> labelMultiplier; // the factor of all running boosts together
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
