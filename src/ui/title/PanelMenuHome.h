// Where the player comes to from everywhere: who he is, and the way into a fight.
#pragma once

#include "ui/framework/PanelBase.h"

class Label;

// At rest: all that makes a home of it.
class PanelMenuHome : public PanelBase
{
public:
    Ref<Label> labelLevel;
    Ref<Label> labelXp;
    Ref<Label> labelCash;

    void Describe(Fields& f) override;
    void OnButton_Fight();
    void OnButton_Roster();

protected:
    void PrepareEnablePanel(bool instant) override;
};
