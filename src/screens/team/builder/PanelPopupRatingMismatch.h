// Warns that a team is much weaker than the fight recommends. Its right button goes on all the same.
#pragma once

#include "ui/framework/PopUpBase.h"

class Label;

class PanelPopupRatingMismatch : public PopUpBase
{
public:
    Ref<Label> labelRatingTotal, labelRatingRecommended;

    void Describe(Fields& f) override;
    /// Its layout is called "PanelPopupRatingWarning".
    static void Open(PopupManagerButtonDelegate callback, int totalRating, int recommendedRating);
    void ShowPopup(int totalRating, int recommendedRating);
};
