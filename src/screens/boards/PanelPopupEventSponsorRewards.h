// What the sponsor of an event gives for each place: a picture of it, and what it is.
//
//     Popups::Open<PanelPopupEventSponsorRewards>(event, standing);
#pragma once

#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"

class Picture;

/// One place.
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
