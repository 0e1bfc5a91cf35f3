// The details of a bundle: the name of each item and, for subscriptions, when the item comes.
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
    Ref<SceneObject> buttonSubscriptionInfo; // explains the subscription

    void Describe(Fields& f) override;
    void OnButton_Subscription_Info();

protected:
    void LoadBundle(const BundlePack& bundle) override;
};
