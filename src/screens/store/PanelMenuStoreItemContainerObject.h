// A product of which the player chooses one of several bundles, or one of several other products, each at its own
// price.
#pragma once

#include "screens/store/PanelMenuStoreItemOfferObject.h"

class PanelMenuStoreItemContainerObject : public PanelMenuStoreItemOfferObject
{
public:
    Ref<Label> labelChoose;
    Ref<ScrollView> scrollContainer;
    Ref<Grid> gridContainer;

    void Describe(Fields& f) override;
    void OnBundleSelect(int index);

protected:
    const StoreDataItem& ForSale() const override;
    void LoadIcon() override;
};
