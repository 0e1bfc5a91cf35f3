// Leads to the season's tasks while there is something left to earn.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeObjectives : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;
    bool IsCollectedWithAll() const override { return true; }

protected:
    std::vector<Entry> Entries() override;
};
