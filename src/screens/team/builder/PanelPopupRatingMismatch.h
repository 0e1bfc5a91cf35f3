// Warns that a team is much weaker than the fight recommends or, in versus, that it is weaker than the teams that it is
// going to meet. The right button continues anyway.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;

class PanelPopupRatingMismatch : public PopUpBase
{
public:
    /// The ratings of a team, or of its men or women alone, with the keys of the texts above them.
    struct Ratings
    {
        int total = 0, recommended = 0;
        const char *whose = "k_TEAM_RATING", *target = "k_TEAM_RATING_TARGET";
    };

    Ref<Label> labelRatingTotal, labelRatingRecommended;
    Ref<Label> labelWhose, labelTarget; // above these two
    Ref<Label> labelEdit;               // the text of the left button, which helps to improve the team

    void Describe(Fields& f) override;
    static void Open(PopupManagerButtonDelegate callback, const Ratings& ratings, const char* advice = "k_EDIT_TEAM");
    static void OpenForVersus(PopupManagerButtonDelegate callback, float totalWeight, float recommendedWeight);
    void ShowPopup(float totalRating, float recommendedRating);
};
