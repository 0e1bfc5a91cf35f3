// What is new in this version: a picture, and some short lines.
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
    /// The picture of the web is taken where the device has it already, else the packaged one.
    void ShowPopup(const std::string& texture, const std::string& textureURL, const std::string& descKey);
};
