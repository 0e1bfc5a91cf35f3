// Shows one look of a wrestler. The left button tries it on the stage, the right one puts it on, and the middle one,
// which replaces the right one, buys it. The code that opened the popup carries this out.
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
    Ref<SceneObject> buttonPreview, buttonUse, buttonBuy;
    Color colorSelected, colorUnlocked, colorLocked;

    struct Look
    {
        std::string title, info;
        std::string icon;      // file name of the picture that shows the wrestler in this look
        bool selected = false; // whether the wrestler wears this look
        bool locked = false;   // whether the player doesn't have this look
        bool isSold = false;   // whether the store has it
        bool isShown = false;  // whether the wrestler on the stage wears it already
    };

    void Describe(Fields& f) override;
    void ShowPopup(const Look& look);
};
