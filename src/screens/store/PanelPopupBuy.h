// Asks once more before gold is spent: what is bought, and on the button what it costs.
#pragma once

#include "player/PlayerWallet.h"
#include "ui/framework/popups/PopUpBase.h"

class Label;
class PriceTag;

class PanelPopupBuy : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<PriceTag> priceCost;

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& product, const Currency& cost);
};
