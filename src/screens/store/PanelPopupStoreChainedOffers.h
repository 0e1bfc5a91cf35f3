// An offer with several parts, which can only be taken in their order. Some are free, others have a price.
#pragma once

#include "shop/StoreDataItem.h"
#include "ui/framework/popups/PopUpBase.h"

class CountdownLabel;
class Grid;
class Label;
class ScrollView;

class PanelPopupStoreChainedOffers : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Label> labelInfo;
    Ref<CountdownLabel> labelTimer; // the time until the offer ends or begins again
    Ref<ScrollView> scrollGroups;
    Ref<Grid> objGroups;

    void Describe(Fields& f) override;
    void ShowPopup(const StoreDataItem& chain);

private:
    void LoadItems();
    void ShowStep(int step);

    StoreDataItem _itemStore;
    int m_taken = -1; // how many parts of the offer were taken when the list was last filled
};
