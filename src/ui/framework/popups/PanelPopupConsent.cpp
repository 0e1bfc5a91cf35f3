/*
 * Stores the player's answer to the consent question straight from the buttons, without a
 * callback, and then closes the popup.
 */
#include "ui/framework/popups/PanelPopupConsent.h"

#include "engine/scene/ListedComponent.h"
#include "services/analytics/Consent.h"

LISTED_COMPONENT(PanelPopupConsent);

void PanelPopupConsent::ShowPopup()
{
    // The back key then shows a toast instead of calling EscapeKeyHandler.
    restrictBackbutton = true;
    PutOverLoading();
}

void PanelPopupConsent::OnButton_Left() { Answer(false); }
void PanelPopupConsent::OnButton_Right() { Answer(true); }

void PanelPopupConsent::Answer(bool isYes)
{
    Consent::Set(isYes ? Consent::Answer::Yes : Consent::Answer::No);
    ClosePopup(true);
}
