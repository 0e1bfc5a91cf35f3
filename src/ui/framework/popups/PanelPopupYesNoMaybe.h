// A question with three answers; otherwise like PanelPopupYesNo.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;

class PanelPopupYesNoMaybe : public PopUpBase
{
public:
    struct Question
    {
        std::string title, info;
        // Unlike in PanelPopupYesNo, an empty text isn't replaced by a default.
        std::string left, center, right;
        bool hasCloseButton = true;
    };

    // The layout must have each of these, since ShowPopup uses them without a check.
    Ref<Label> labelTitle, labelInfo, labelButtonLeft, labelButtonCenter, labelButtonRight;
    Ref<SceneObject> buttonClose;

    void Describe(Fields& f) override;
    void ShowPopup(const Question& question);
};
