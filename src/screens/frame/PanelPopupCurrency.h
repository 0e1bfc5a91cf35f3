// Offers to pay with gold if other money is missing. The code that asked for the payment gets exactly one answer,
// however the popup closes.
#pragma once

#include "player/PlayerWallet.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;
class PriceTag;

class PanelPopupCurrency : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo;
    Ref<PriceTag> priceCost; // the price in gold

    void Describe(Fields& f) override;
    void ShowPopup(eCurrency currency, int cost, int64_t missing, const PlayerWallet::Answer& answer);
    void OnButton_Center() override;

protected:
    void DestroyPanel() override;

private:
    eCurrency currencyShort = eCurrency::Cash;
    int currencyCost = 0;
    int64_t shortByAmt = 0;
    PlayerWallet::Answer callbackOrigin;
};
