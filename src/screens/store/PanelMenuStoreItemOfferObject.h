// A bundle on the store's shelf, with everything that it contains.
#pragma once

#include "screens/store/PanelMenuStoreItem.h"

class Grid;
class ScrollView;

class PanelMenuStoreItemOfferObject : public PanelMenuStoreItem
{
public:
    Ref<ScrollView> scrollContents;
    Ref<Grid> gridContents;

    void Describe(Fields& f) override;

protected:
    void LoadIcon() override;
    void LoadBundleContents();
};
