// All that the player's wallet holds.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;

class PanelPopupCurrencyInfo : public PopUpBase
{
public:
    Ref<Grid> gridCurrency;
    Ref<SceneObject> objBoostBadge; // how many boosts of his winnings he has
    Ref<Label> labelBoostBadge;

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_Boosts();
};
