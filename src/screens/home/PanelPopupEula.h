// The terms of use, the licence and the privacy notice, one below the other. The popup's callback gets the right button
// when the player agrees.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class Table;

class PanelPopupEula : public PopUpBase
{
public:
    Ref<Table> table;
    Ref<Label> labelEulaTermsInfo, labelEulaEndUserInfo, labelEulaPrivacyInfo, labelButtonRight;

    void Describe(Fields& f) override;
    void ShowPopup();
    /// Called by a tap on the text; a link in it leads to the web.
    void OnButton_URL();
    /// If the popup was opened only for reading, the button just closes it.
    void OnButton_Right() override;
};
