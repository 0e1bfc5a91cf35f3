// One day of a calendar, closer: what it gives, and whether the player has had it, has missed it or has to wait.
#pragma once

#include "engine/base/Color.h"
#include "screens/calendars/PanelMenuDailyRewardObject.h"
#include "ui/framework/popups/PopUpBase.h"

class CountdownLabel;

class PanelPopupDailyRewardsStatus : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo, labelStatus;
    Ref<CountdownLabel> countdown; // where he has to wait, after it
    Ref<PanelMenuItemObject> objItem;
    Color colorClaimed, colorMissed, colorAvailable; // of the status

    void Describe(Fields& f) override;
    /// With the moment from which on he can take it.
    void ShowPopup(const ItemInfo& item, int number, PanelMenuDailyRewardObject::Day day, int64_t opens);
};
