// A choice of several bundles or other products, of which the player buys one at its own price.
#pragma once

#include "screens/store/PanelMenuStoreItemOfferObject.h"

class PanelMenuStoreItemContainerObject : public PanelMenuStoreItemOfferObject
{
public:
    Ref<Label> labelChoose;
    Ref<Grid> gridContainer;

    void Describe(Fields& f) override;
    void OnBundleSelect(int index);

protected:
    const StoreDataItem& ProductForSale() const override;
    void LoadIcon() override;
};
