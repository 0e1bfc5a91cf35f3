// Leads to the calendars of daily rewards.
#pragma once

#include "player/calendars/QV_DailyReward.h"
#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeDailyReward : public PanelMenuHomeWidget
{
public:
    void Describe(Fields& f) override;
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;

private:
    std::vector<QV_DailyReward::Calendar> m_calendars; // one calendar for each entry of the widget
};
