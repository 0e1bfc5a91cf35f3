// Tells what is new in this version, with a picture and a few short lines.
//
//     Popups::Open<PanelPopupNewsUpdate>("Cage", "", "k_NEWS_CAGE"); // "Eight wrestlers.^One cage."
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class Picture;

class PanelPopupNewsUpdate : public PopUpBase
{
public:
    Ref<Picture> textureUpdate;
    Ref<Label> labelInfo;

    void Describe(Fields& f) override;
    /// Shows the packaged picture until the one from the web is loaded.
    void ShowPopup(const std::string& texture, const std::string& textureURL, const std::string& descKey);
};
