// Leads to the season's tasks while there is something left to earn.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeObjectives : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
