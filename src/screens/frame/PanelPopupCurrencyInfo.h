// All that the player's wallet holds.
#pragma once

#include "ui/framework/PopUpBase.h"

class Grid;

class PanelPopupCurrencyInfo : public PopUpBase
{
public:
    Ref<Grid> gridCurrency;

    void Describe(Fields& f) override;
    void ShowPopup();
};
