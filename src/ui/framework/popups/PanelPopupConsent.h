// Asks whether anything may be told of how the player plays: see Consent. Its two buttons look the same, and it stays
// until one of them is pressed.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class PanelPopupConsent : public PopUpBase
{
public:
    void ShowPopup();
    void OnButton_Left() override;
    void OnButton_Right() override;

private:
    void Answer(bool isYes);
};
