// What the store has for this player just now: today's offer, and others that end.
#pragma once

#include "screens/home/PanelMenuHomeWidget.h"
#include "shop/StoreDataItem.h"

class PanelMenuHomeWidgetOffer : public PanelMenuHomeWidget
{
public:
    void Describe(Fields& f) override;
    void OnButton_Select() override;

protected:
    std::vector<Entry> Entries() override;

private:
    std::vector<std::vector<StoreDataItem>> m_offers; // one for each entry
};
