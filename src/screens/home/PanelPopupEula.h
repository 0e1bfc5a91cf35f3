// The terms of use, the licence and what happens to the player's data, one below the other. Whoever asked hears the
// right button where he agrees.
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
    /// A tap on the text: links lead to the web.
    void OnButton_URL();
    /// Where nobody asked, it only closes.
    void OnButton_Right() override;
};
