// The tab of a calendar of daily rewards.
#pragma once

#include "ui/framework/PanelMenuSubNavigationObject.h"

class PanelDailyRewardTab : public PanelMenuSubNavigationObject
{
public:
    void OnButton_Select() override;
};
