// One look of a wrestler: the player tries it on the stage, by the left button, or puts it on, by the right one. Both
// only report; the opener does it.
#pragma once

#include "engine/base/Color.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class Picture;

class PanelPopupOutfitUse : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Picture> textureCharacter;
    Ref<Label> labelInfo, labelStatus;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonUse;
    Color colorSelected, colorUnlocked, colorLocked;

    struct Look
    {
        std::string title, info;
        std::string icon;      // of its portrait
        bool selected = false; // he wears it
        bool locked = false;   // the player lacks it
    };

    void Describe(Fields& f) override;
    void ShowPopup(const Look& look);
};
