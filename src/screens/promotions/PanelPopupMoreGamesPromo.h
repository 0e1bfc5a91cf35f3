// Another game of the same makers: its picture, and a button that leads to it.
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
    /// Without a key that says something, the button says "Play now".
    void ShowPopup(const std::string& banner, const std::string& actionKey);
};
