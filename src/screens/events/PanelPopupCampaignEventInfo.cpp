#include "screens/events/PanelPopupCampaignEventInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/CampaignData.h"
#include "modes/events/EventData.h"
#include "screens/events/EventBanner.h"

LISTED_COMPONENT(PanelPopupCampaignEventInfo);

void PanelPopupCampaignEventInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, scrollView, labelInfo, textureItem);
}

void PanelPopupCampaignEventInfo::ShowPopup(const EventData& event, const CampaignData& campaign)
{
    labelTitle->SetText(event.league->name);
    labelInfo->SetText(Texts::Get(campaign.m_campaignDescription));
    EventBanner::Show(*textureItem, event);
    scrollView->ResetPosition();
}
