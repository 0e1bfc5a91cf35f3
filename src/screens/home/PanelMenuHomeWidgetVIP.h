// The player's VIP pass, or one after another those that he can have.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"

class PanelMenuHomeWidgetVIP : public PanelMenuHomeWidget
{
public:
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;
};
