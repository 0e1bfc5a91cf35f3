/*
 * Offers a video or a partner's tasks as two ways to a free reward. On either way the popup is
 * closed before the reward or the offer wall appears.
 */
#include "screens/adverts/PanelPopupFreeReward.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "player/ads/QVAdSupportManager.h"
#include "screens/adverts/VideoRewards.h"
#include "shop/AdPlacements.h"
#include "ui/shared/VideoButton.h"

LISTED_COMPONENT(PanelPopupFreeReward);

void PanelPopupFreeReward::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, widgetVideo, widgetOffer, &PanelPopupFreeReward::OnButton_Offers);
}

void PanelPopupFreeReward::ShowPopup(const StoreDataItem& gold)
{
    const auto close = Bind(this, [this] { ClosePopup(true); });
    // The product is captured as a copy, since the video ends after ShowPopup has returned and the
    // reference may be gone by then.
    widgetVideo->Offer(AdPlacements::PlacementOf(gold), [close, gold](float worth) {
        close();
        VideoRewards::Give(gold, worth);
    });
    widgetOffer->SetActive(QVAdSupportManager::IsOfferwallEnabled());
}

void PanelPopupFreeReward::OnButton_Offers()
{
    ClosePopup(true);
    QVAdSupportManager::ShowOfferWall();
}
