#include "screens/store/PanelPopupStoreBundleInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/ItemTables.h"
#include "screens/store/PanelPopupStoreBundleItemObject.h"
#include "screens/store/StoreWords.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupStoreBundleInfo);

void PanelPopupStoreBundleInfo::Describe(Fields& f)
{
    PanelPopupStoreItemInfo::Describe(f);
    MEMBERS(f, labelDesc, scrollBundle, gridBundle, buttonSubscriptionInfo,
            &PanelPopupStoreBundleInfo::OnButton_Subscription_Info);
}

void PanelPopupStoreBundleInfo::LoadBundle(const BundlePack&)
{
    const StoreDataItem& product = Product();
    const std::string about = product.PackName + "_Info";
    labelDesc->SetText(Texts::Has(about) ? Texts::Get(about) : "");
    buttonSubscriptionInfo->SetActive(product.m_inhouseSubscription);
    const std::vector<GachaItem> items = StoreWords::ItemsIn(product);
    const auto rows = Rows::MakeRows<PanelPopupStoreBundleItemObject>(
        *gridBundle, "03_UI_Assets/Prefabs/Popup/PanelPopupStoreBundleItemObject", items.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableItem(items[i], product);
    gridBundle->Reposition();
    scrollBundle->ResetPosition();
}

void PanelPopupStoreBundleInfo::OnButton_Subscription_Info()
{
    Popups::Open<PanelPopupOk>(
        Texts::Get("k_SUBSCRIPTION_INFO_HEADER"),
        Texts::Format("k_IOS_BEFORE_SUBSCRIPTION_NON_AUTO_RENEW", Product().m_inhouseSubscriptionDays), false);
}
