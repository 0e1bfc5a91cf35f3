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
#include "ui/framework/PanelPopupYesNo.h"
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
    std::optional<int64_t> left = product.SaleNow().Countdown();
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

static void Buy(const StoreDataItem& product)
{
    Till::Buy(product, 1, [product](bool isBought) {
        if (!isBought) return;
        Popups::Open<PanelPopupItemReward>(Texts::Get("k_PURCHASE_SUCCESS_LABEL"), "", Bought(product));
    });
}

/// Gold comes slowly: one tap in the wrong place mustn't take it.
static void AskForGold(const StoreDataItem& product, int amount)
{
    const auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupYesNo>(
        "PanelPopupYesNo", "Gold", [product](const std::string&, PopupButtonClick click, PopUpBase* asked) {
            if (click == PopupButtonClick::CloseButtonClick) return; // it closes itself
            asked->ClosePopup(true);
            if (click == PopupButtonClick::RightButtonClick) Buy(product);
        });
    if (popup)
        popup->ShowPopup({.title = Texts::Get("k_STORE_GOLD_TITLE"),
                          .info = Texts::Format("k_STORE_GOLD_INFO", amount),
                          .right = Texts::Get("k_STORE_GOLD_PAY")});
}

/// The popup goes first: what the player lacks is offered to him in another one.
void PanelPopupStoreItemInfo::OnButton_Purchase()
{
    const StoreDataItem product = _itemStore;
    const Currency cost = product.CostOf(1);
    ClosePopup(true);
    cost.Type == eCurrency::Gold ? AskForGold(product, static_cast<int>(cost.Amount)) : Buy(product);
}
