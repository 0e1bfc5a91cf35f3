// An offer of several steps, which the player takes one after another: some are free, some cost something.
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
    Ref<CountdownLabel> labelTimer; // until it ends, or begins anew
    Ref<ScrollView> scrollGroups;
    Ref<Grid> objGroups;

    void Describe(Fields& f) override;
    void ShowPopup(const StoreDataItem& chain);

private:
    void LoadItems();
    void ShowStep(int step);

    StoreDataItem _itemStore;
    int m_taken = -1; // steps, when it was last filled
};
