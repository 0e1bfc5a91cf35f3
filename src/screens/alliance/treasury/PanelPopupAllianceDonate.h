// How much the player gives to his alliance's treasury: of the currency itself, and of gold that turns into it.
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
    // By so many steps; less than 0 takes some back. Neither ends beyond what he has.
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
