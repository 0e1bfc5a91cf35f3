// What there is for this player just now: today's offer and others that end, and what the game's makers want him to
// see. He can look at all of it one after another.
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
    std::vector<Promotion> promotItemList; // one for each entry
};
