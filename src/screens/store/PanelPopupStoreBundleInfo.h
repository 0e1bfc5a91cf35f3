// A bundle in the store, thing by thing: what each is called, and when whoever subscribes to it gets it.
#pragma once

#include "screens/store/PanelPopupStoreItemInfo.h"

class Grid;
class ScrollView;

class PanelPopupStoreBundleInfo : public PanelPopupStoreItemInfo
{
public:
    Ref<Label> labelDesc;
    Ref<ScrollView> scrollBundle;
    Ref<Grid> gridBundle;
    Ref<SceneObject> buttonSubscriptionInfo; // what it means to subscribe

    void Describe(Fields& f) override;
    void OnButton_Subscription_Info();

protected:
    void LoadBundle(const BundlePack& bundle) override;
};
