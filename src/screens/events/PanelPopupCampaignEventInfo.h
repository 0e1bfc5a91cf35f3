// The story of a campaign, below its picture.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class EventData;
class Label;
class Picture;
class ScrollView;
struct CampaignData;

class PanelPopupCampaignEventInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<ScrollView> scrollView;
    Ref<Label> labelInfo;
    Ref<Picture> textureItem;

    void Describe(Fields& f) override;
    void ShowPopup(const EventData& event, const CampaignData& campaign);
};
