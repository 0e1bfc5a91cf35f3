// A short view of a bundle, with a tile for each item; wrestlers come first. Used for offers that open by themselves.
#pragma once

#include "screens/store/PanelPopupStoreItemInfo.h"

class ScrollView;

class PanelPopupStoreBundleSimple : public PanelPopupStoreItemInfo
{
public:
    Ref<SceneObject> exclusiveObjContents;
    Ref<Grid> exclusiveGridContents; // wrestlers and profile pictures
    Ref<ScrollView> scrollBundle;
    Ref<Grid> gridBundle; // everything else

    void Describe(Fields& f) override;

protected:
    void LoadBundle(const BundlePack& bundle) override;
};
