// Asks for the player's consent to reports about how they play; see Consent. Both buttons look the same, so that
// neither is recommended, and the popup stays until one is pressed.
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
