// Asks the player something that has two answers. What follows lies with whoever asked: his callback hears the left or
// the right button and closes the popup; the cross closes it by itself. Texts are shown as given.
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
        std::string left, right; // empty: No and Yes
        bool positive = false;   // the right answer is what the player hopes for; else it costs him something
        bool hasCloseButton = true;
        bool enableAlert = false;
    };

    Ref<Label> labelTitle, labelInfo, labelButtonLeft, labelButtonRightNegative, labelButtonRightPositive;
    Ref<SceneObject> objButtonNegative, objButtonPositive; // the right one, in its two looks
    Ref<SceneObject> objAlert;                             // may be absent
    Ref<SceneObject> buttonClose;

    void Describe(Fields& f) override;
    void ShowPopup(const Question& question);
};
