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
    /// Opens the link in the text that the player has tapped.
    void OnButton_URL();
    /// Agrees to the terms. If the popup was opened only for reading, the button just closes it.
    void OnButton_Right() override;
};
