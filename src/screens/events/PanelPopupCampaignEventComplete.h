// The rewards for finishing a campaign, below its picture.
#pragma once

#include "screens/frame/PanelPopupItemReward.h"

class EventData;
class Picture;
struct CampaignData;

class PanelPopupCampaignEventComplete : public PanelPopupItemReward
{
public:
    Ref<Picture> textureItem;

    void Describe(Fields& f) override;
    void ShowPopup(const EventData& event, const CampaignData& campaign);

private:
    void FitPage() override;
};
