// Who fights in the game, and whose work it stands on.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class Table;

class PanelPopupCredits : public PopUpBase
{
public:
    Ref<Table> table;
    Ref<Label> labelWrestlers;

    void Describe(Fields& f) override;
    void ShowPopup();
};
