#include "screens/events/PanelPopupCampaignEventComplete.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemNames.h"
#include "modes/events/CampaignData.h"
#include "modes/events/EventData.h"
#include "screens/events/EventBanner.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupCampaignEventComplete);

void PanelPopupCampaignEventComplete::Describe(Fields& f)
{
    PanelPopupItemReward::Describe(f);
    MEMBERS(f, textureItem);
}

void PanelPopupCampaignEventComplete::ShowPopup(const EventData& event, const CampaignData& campaign)
{
    const auto sure = Utility::GenerateValidRewardList(campaign.m_campaignReward.m_ItemList, 1.0f);
    EventBanner::Show(*textureItem, event);
    PanelPopupItemReward::ShowPopup(Texts::Get("k_POP_CAMPAIGN_COMPLETE_TITLE"),
                                    Texts::Format("k_POP_CAMPAIGN_COMPLETE_DESC", event.league->name),
                                    {sure.begin(), sure.end()}, ItemName::Use::Hidden);
}

void PanelPopupCampaignEventComplete::FitPage()
{
    constexpr float belowPicture = 1.1f;
    SceneObject& items = gridItems->Object();
    items.SetLocalScale(Vec3(std::min(items.LocalScale().x, belowPicture)));
}
