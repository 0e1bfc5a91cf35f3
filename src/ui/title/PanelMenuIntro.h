// The game's name over the arena, until the player touches it.
#pragma once

#include "ui/framework/PanelBase.h"

class PanelMenuIntro : public PanelBase
{
public:
    void Describe(Fields& f) override;
    void OnButton_Touch();
};
