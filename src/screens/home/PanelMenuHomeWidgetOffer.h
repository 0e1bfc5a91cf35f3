// The offers for this player: today's offer, others that end soon, and those that the game's makers promote. The player
// can look at all of them one after another.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"
#include "screens/promotions/Promotion.h"

class PanelMenuHomeWidgetOffer : public PanelMenuHomeWidget
{
public:
    void Describe(Fields& f) override;
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;

private:
    std::vector<Promotion> promotItemList; // one promotion for each entry of the widget
};
