/*
 * Opens one of two layouts of the same warning and writes a team's rating and the recommended one
 * into it. Open and OpenForVersus both go through OpenAs, which activates the popup and hands the
 * numbers to ShowPopup. Open then also sets the two headings and the text of the left button; the
 * versus path leaves those labels alone.
 */
#include "screens/team/builder/PanelPopupRatingMismatch.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "ui/framework/popups/PopupManager.h"

LISTED_COMPONENT(PanelPopupRatingMismatch);

void PanelPopupRatingMismatch::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelRatingTotal, labelRatingRecommended, labelWhose, labelTarget, labelEdit);
}

// Returns null if no popup was activated, so a caller that wants to set more labels has to check
// first.
static Ref<PanelPopupRatingMismatch> OpenAs(const char* layout, PopupManagerButtonDelegate callback, float total,
                                            float recommended)
{
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupRatingMismatch>(layout, "", std::move(callback));
    if (popup) popup->ShowPopup(total, recommended);
    return popup;
}

void PanelPopupRatingMismatch::Open(PopupManagerButtonDelegate callback, const Ratings& ratings, const char* advice)
{
    // The whole numbers become floats here because the shared path also carries the versus
    // weights, which are floats.
    const auto popup = OpenAs("PanelPopupRatingWarning", std::move(callback), static_cast<float>(ratings.total),
                              static_cast<float>(ratings.recommended));
    if (!popup) return;
    popup->labelWhose->SetText(Texts::Get(ratings.whose));
    popup->labelTarget->SetText(Texts::Get(ratings.target));
    popup->labelEdit->SetText(Texts::Get(advice));
}

void PanelPopupRatingMismatch::OpenForVersus(PopupManagerButtonDelegate callback, float totalWeight,
                                             float recommendedWeight)
{
    OpenAs("PanelPopupVsWeightWarning", std::move(callback), totalWeight, recommendedWeight);
}

void PanelPopupRatingMismatch::ShowPopup(float totalRating, float recommendedRating)
{
    labelRatingTotal->SetText(Texts::Fill("{0:n0}", totalRating));
    labelRatingRecommended->SetText(Texts::Fill("{0:n0}", recommendedRating));
}
