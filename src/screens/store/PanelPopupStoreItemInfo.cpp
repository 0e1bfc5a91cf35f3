#include "screens/store/PanelPopupStoreItemInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "shop/Till.h"
#include "ui/framework/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PriceTag.h"

LISTED_COMPONENT(PanelPopupStoreItemInfo);

void PanelPopupStoreItemInfo::Describe(Fields& f)
{
    PanelPopupItemInfo::Describe(f);
    MEMBERS(f, buttonCost, priceCost, labelUnavailable, countdown, &PanelPopupStoreItemInfo::OnButton_Purchase);
    SKIPPED(f, _itemStore);
}

void PanelPopupStoreItemInfo::ShowPopup(const StoreDataItem& product)
{
    _itemStore = product;
    PanelPopupItemInfo::ShowPopup(product.Info());
    if (!product.PackName.empty()) labelTitle->SetText(Texts::Get(product.PackName));
    Currency cost = product.CostOf(1);
    priceCost->Show(cost.Type, static_cast<int64_t>(cost.Amount));
    bool canBuy = Till::CanBuy(product, 1);
    buttonCost->SetActive(canBuy);
    labelUnavailable->Object().SetActive(!canBuy);
    std::optional<int64_t> left = product.SaleNow().secondsLeft;
    countdown->Object().SetActive(left.has_value());
    if (left) countdown->Show(GameManager::TimeInSeconds() + *left, [this] { ClosePopup(true); });
}

/// As the player sees them come.
static std::vector<ItemInfo> Bought(const StoreDataItem& product)
{
    const BundlePack* bundle =
        product.m_ItemCategory == eItemCategory::ITEM_BUNDLE
            ? ItemTables::Current().m_BundleCollection.Find(&BundlePack::m_eBundleCollectionType,
                                                            static_cast<eBundleCollectionType>(product.m_subType1))
            : nullptr;
    if (bundle) return {bundle->m_BundleItems.begin(), bundle->m_BundleItems.end()};
    return {ItemInfo(GachaItem(product.m_ItemCategory, product.m_subType1, product.m_subType2, product.Quantity()))};
}

/// The popup goes first: what the player lacks is offered to him in another one.
void PanelPopupStoreItemInfo::OnButton_Purchase()
{
    StoreDataItem product = _itemStore;
    ClosePopup(true);
    Till::Buy(product, 1, [product](bool isBought) {
        if (!isBought) return;
        Popups::Open<PanelPopupItemReward>(Texts::Get("k_PURCHASE_SUCCESS_LABEL"), "", Bought(product));
    });
}
