// All that the player's wallet holds.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Badge;
class Grid;

class PanelPopupCurrencyInfo : public PopUpBase
{
public:
    Ref<Grid> gridCurrency;
    Ref<Badge> objBoostBadge; // shown if the player has boosts for currencies

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_Boosts();

protected:
    void InitializePanel() override;

private:
    void Refresh();
};
