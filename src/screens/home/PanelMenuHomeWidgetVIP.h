// Shows the player's VIP pass, or one after another the passes that the player can get.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeWidgetVIP : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
