// Leads to the tasks of the day.
#pragma once

#include "engine/base/Event.h"
#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeDailyQuest : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
