// Covers the stage behind the screens that aren't played on it.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuBackground : public PanelBase
{
protected:
    void CompleteEnablePanel() override;
    void PrepareDisablePanel(bool instant) override;
};
