// The details of a day in a calendar: its reward, and whether the player has taken it, has missed it, or has to wait.
#pragma once

#include "engine/base/Color.h"
#include "screens/calendars/PanelMenuDailyRewardObject.h"
#include "ui/framework/popups/PopUpBase.h"

class CountdownLabel;

class PanelPopupDailyRewardsStatus : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo, labelStatus;
    Ref<CountdownLabel> countdown; // the time until the reward can be taken
    Ref<PanelMenuItemObject> objItem;
    Color colorClaimed, colorMissed, colorAvailable; // colours of the status

    void Describe(Fields& f) override;
    /// Shows a day's details. `opens` is the time from which on its reward can be taken.
    void ShowPopup(const ItemInfo& item, int number, PanelMenuDailyRewardObject::Day day, int64_t opens);
};
