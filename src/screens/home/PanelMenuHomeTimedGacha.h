// The two loot cases that fill up by themselves: how long it still takes, or a tap opens them.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeTimedGacha : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
