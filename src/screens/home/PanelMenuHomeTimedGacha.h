// The two loot cases that fill up by themselves: shows the time until one is full; a tap opens a full one.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeTimedGacha : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
