// A short view of a bundle, with a tile for each item; wrestlers come first. Used for offers that open by themselves.
#pragma once

#include "screens/store/PanelPopupStoreItemInfo.h"

class ScrollView;

class PanelPopupStoreBundleSimple : public PanelPopupStoreItemInfo
{
public:
    Ref<SceneObject> exclusiveObjContents;
    Ref<Grid> exclusiveGridContents; // the wrestlers and profile pictures in the bundle
    Ref<ScrollView> scrollBundle;
    Ref<Grid> gridBundle; // the bundle's other items

    void Describe(Fields& f) override;

protected:
    void LoadBundle(const BundlePack& bundle) override;
};
