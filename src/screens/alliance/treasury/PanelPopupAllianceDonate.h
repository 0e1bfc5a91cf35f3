// The form for a donation to the alliance's treasury. The player can give the currency that the treasury needs, or gold
// that is converted into it.
#pragma once

#include "items/kinds/eCurrency.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;

class PanelPopupAllianceDonate : public PopUpBase
{
public:
    Ref<Label> labelTitle, DonateValueStr, DonationInGoldValueStr, TotalDonationValueStr;
    Ref<Button> buttonDonate;

    void Describe(Fields& f) override;
    void ShowPopup(eCurrency currency);
    // Each press of a button changes the amount by a fixed sum; `steps` says how many times, and is negative to lower
    // the amount. The player can't give more than they have.
    void OnButton_Change(int steps);
    void OnButton_ChangeGold(int steps);
    void OnButton_Donate();

private:
    void Change(int& value, int steps, eCurrency of);
    int Total() const;
    void UpdateDonationValue();

    eCurrency m_currency = eCurrency::None;
    int DonationValue = 0, DonationInGoldValue = 0;
};
