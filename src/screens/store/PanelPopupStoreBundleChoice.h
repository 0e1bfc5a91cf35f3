// Shows several offers side by side, of which the player can buy one.
#pragma once

#include "shop/StoreDataItem.h"
#include "ui/framework/popups/PopUpBase.h"

class PanelMenuStoreGroupObject;
class ScrollView;

class PanelPopupStoreBundleChoice : public PopUpBase
{
public:
    Ref<ScrollView> scrollItems; // scrolls if the offers don't fit
    Ref<PanelMenuStoreGroupObject> groupItems;

    void Describe(Fields& f) override;
    void ShowPopup(const std::vector<StoreDataItem>& products);

private:
    void FitWidth();
};
