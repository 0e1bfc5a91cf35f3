// Promotes another game by the same makers, with a picture and a button that leads to it.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class Picture;

class PanelPopupMoreGamesPromo : public PopUpBase
{
public:
    Ref<Picture> textureBanner;
    Ref<Label> labelAction;

    void Describe(Fields& f) override;
    /// Shows the picture `banner` and a button. `actionKey` is the key of the button's text. If there is no such text,
    /// the button says "Play now".
    void ShowPopup(const std::string& banner, const std::string& actionKey);
};
