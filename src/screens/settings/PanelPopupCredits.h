// Lists the game's wrestlers, and the work of other people that the game uses.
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
