// A question with two answers. The callback receives the left or the right button, and closes the popup; the cross
// closes it by itself. The texts are shown as given.
//
//     PanelPopupYesNo::Question question{.title = Texts::Get("k_RESET_TITLE"), .info = Texts::Get("k_RESET_INFO")};
//     Popups::Ask<PanelPopupYesNo>("RESET", IfYes([this] { Reset(); }), question);
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;

class PanelPopupYesNo : public PopUpBase
{
public:
    struct Question
    {
        std::string title, info;
        std::string left, right; // texts of the buttons; if empty, "No" and "Yes"
        // whether the right button does something good for the player; otherwise it is red, since it costs or loses
        // something
        bool positive = false;
        bool hasCloseButton = true;
        bool enableAlert = false;
    };

    Ref<Label> labelTitle, labelInfo, labelButtonLeft, labelButtonRightNegative, labelButtonRightPositive;
    // the red and the green form of the right button; one of them is hidden
    Ref<SceneObject> objButtonNegative, objButtonPositive;
    Ref<SceneObject> objAlert; // a warning sign; absent in some layouts
    Ref<SceneObject> buttonClose;

    void Describe(Fields& f) override;
    void ShowPopup(const Question& question);
};
