#include "screens/team/builder/PanelPopupRatingMismatch.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "ui/framework/PopupManager.h"

LISTED_COMPONENT(PanelPopupRatingMismatch);

void PanelPopupRatingMismatch::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelRatingTotal, labelRatingRecommended);
}

void PanelPopupRatingMismatch::Open(PopupManagerButtonDelegate callback, int totalRating, int recommendedRating)
{
    if (auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupRatingMismatch>("PanelPopupRatingWarning", "",
                                                                                          std::move(callback)))
        popup->ShowPopup(totalRating, recommendedRating);
}

void PanelPopupRatingMismatch::ShowPopup(int totalRating, int recommendedRating)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelRatingTotal->SetText(std::to_string(totalRating));
    labelRatingRecommended->SetText(std::to_string(recommendedRating));
}
