// The prizes that an event's sponsor gives for each rank, with pictures and descriptions.
//
//     Popups::Open<PanelPopupEventSponsorRewards>(event, standing);
#pragma once

#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"

class Picture;

/// The prize for a rank.
class PanelPopupEventSponsorRewardsObject : public PanelPopupEventRewardsObject
{
public:
    Ref<Picture> textureItem;
    Ref<Label> labelItem;

    void Describe(Fields& f) override;

protected:
    void LoadRewards(const std::vector<RewardItem>& rewards, bool isClaimed) override;
};

class PanelPopupEventSponsorRewards : public PanelPopupEventRewards
{
public:
    void ShowPopup(std::shared_ptr<EventData> event, const EventStanding& standing);

protected:
    Ref<PanelPopupEventRewardsObject> MakeRow() override;
};
