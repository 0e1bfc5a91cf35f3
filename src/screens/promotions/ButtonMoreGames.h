// Promotes other games by the same makers on the home screen.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"
#include "screens/promotions/Promotion.h"

class ButtonMoreGames : public PanelMenuHomeWidget
{
public:
    void Describe(Fields& f) override;
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;

private:
    std::vector<Promotion> games; // the game that each entry of the widget promotes
};
