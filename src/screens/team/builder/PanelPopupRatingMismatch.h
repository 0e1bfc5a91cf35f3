// Warns that a team is much weaker than the fight recommends, or, before it meets the strong teams of versus, too light
// for them. Its right button goes on all the same.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;

class PanelPopupRatingMismatch : public PopUpBase
{
public:
    Ref<Label> labelRatingTotal, labelRatingRecommended;
    Ref<Label> labelEdit; // what its left button does about that

    void Describe(Fields& f) override;
    static void Open(PopupManagerButtonDelegate callback, int totalRating, int recommendedRating,
                     const char* advice = "k_EDIT_TEAM");
    static void OpenForVersus(PopupManagerButtonDelegate callback, float totalWeight, float recommendedWeight);
    void ShowPopup(float totalRating, float recommendedRating);
};
