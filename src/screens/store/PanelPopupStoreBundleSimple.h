// A bundle in the store at a glance: a tile for each thing, and whoever comes with it before all others. Offers that
// come up by themselves look like this.
#pragma once

#include "screens/store/PanelPopupStoreItemInfo.h"

class ScrollView;

class PanelPopupStoreBundleSimple : public PanelPopupStoreItemInfo
{
public:
    Ref<SceneObject> exclusiveObjContents;
    Ref<Grid> exclusiveGridContents; // wrestlers and pictures for one's profile
    Ref<ScrollView> scrollBundle;
    Ref<Grid> gridBundle; // the rest

    void Describe(Fields& f) override;

protected:
    void LoadBundle(const BundlePack& bundle) override;
};
