// The game's name over the arena, and the way to the roster.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuTitle : public PanelBase
{
public:
    void Describe(Fields& f) override;
    void OnButton_Roster();
};
