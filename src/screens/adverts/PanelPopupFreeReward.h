// Offers two ways to get gold for free: a video, or the tasks of a partner.
#pragma once

#include "shop/StoreDataItem.h"
#include "ui/framework/popups/PopUpBase.h"

class VideoButton;

class PanelPopupFreeReward : public PopUpBase
{
public:
    Ref<VideoButton> widgetVideo;
    Ref<SceneObject> widgetOffer;

    void Describe(Fields& f) override;
    void ShowPopup(const StoreDataItem& gold);
    void OnButton_Offers();
};
