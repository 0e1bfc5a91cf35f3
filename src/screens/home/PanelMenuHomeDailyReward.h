// Leads to the calendars of daily rewards.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeDailyReward : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
