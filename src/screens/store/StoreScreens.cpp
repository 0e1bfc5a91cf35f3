#include "screens/store/PanelPopupBuy.h"
#include "screens/store/PanelPopupStoreBundleChoice.h"
#include "screens/store/PanelPopupStoreBundleInfo.h"
#include "screens/store/PanelPopupStoreBundleSimple.h"
#include "screens/store/PanelPopupStoreChainedOffers.h"
#include "screens/store/PanelPopupSubscriptionInfo.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelChainedOfferObject;
class PanelMenuStore;
class PanelMenuStoreGroupObject;
class PanelMenuStoreItem;
class PanelMenuStoreItemContainerInfoObject;
class PanelMenuStoreItemContainerObject;
class PanelMenuStoreItemGachaObject;
class PanelMenuStoreItemHeroObject;
class PanelMenuStoreItemInfoObject;
class PanelMenuStoreItemOfferObject;
class PanelPopupStoreBundleItemObject;

static std::vector<StoreDataItem> ProductsOf(eItemCategory category)
{
    std::vector<StoreDataItem> products;
    for (const StoreSection& section : StoreDataManager::Current().Sections())
        for (const StoreSectionGroup& group : section.m_StoreSectionGroup)
            for (const StoreDataItem& product : group.m_StoreDataItemList)
                if (product.m_ItemCategory == category) products.push_back(product);
    return products;
}

static void ShowProduct() { Popups::Open<PanelPopupStoreItemInfo>(ProductsOf(eItemCategory::BOOSTS).front()); }
static void ShowBundleChoice() { Popups::Open<PanelPopupStoreBundleChoice>(ProductsOf(eItemCategory::ITEM_BUNDLE)); }
static void ShowChain()
{
    Popups::Open<PanelPopupStoreChainedOffers>(ProductsOf(eItemCategory::CHAINED_OFFER).front());
}

static const StoreDataItem& Bundle(bool (*isWanted)(const StoreDataItem&))
{
    static std::vector<StoreDataItem> bundles;
    bundles = ProductsOf(eItemCategory::ITEM_BUNDLE);
    return *std::ranges::find_if(bundles, isWanted);
}
static void ShowMembership()
{
    Popups::Open<PanelPopupStoreBundleInfo>(Bundle([](const StoreDataItem& it) { return it.m_inhouseSubscription; }));
}
static void ShowBundle()
{
    Popups::Open<PanelPopupStoreBundleSimple>(Bundle([](const StoreDataItem& it) { return it.m_IsFeatured; }));
}
static void ShowSubscription()
{
    Popups::Open<PanelPopupSubscriptionInfo>(ProductsOf(eItemCategory::SUBSCRIPTION_VIP_PASS).front(), "");
}

void StoreScreens()
{
    ComponentTypes::RegisterListed<PanelChainedOfferObject>();
    ComponentTypes::RegisterListed<PanelMenuStoreGroupObject>();
    ComponentTypes::RegisterListed<PanelMenuStoreItem>();
    ComponentTypes::RegisterListed<PanelMenuStoreItemContainerInfoObject>();
    ComponentTypes::RegisterListed<PanelMenuStoreItemContainerObject>();
    ComponentTypes::RegisterListed<PanelMenuStoreItemGachaObject>();
    ComponentTypes::RegisterListed<PanelMenuStoreItemHeroObject>();
    ComponentTypes::RegisterListed<PanelMenuStoreItemInfoObject>();
    ComponentTypes::RegisterListed<PanelMenuStoreItemOfferObject>();
    ComponentTypes::RegisterListed<PanelPopupStoreBundleItemObject>();
    MenuScreens::List<PanelMenuStore>(
        {.state = UIManager::MenuState::STORE, .isPlace = false, .isMadeWithMenu = true, .freeBelowBar = 72.0f});
    Popups::List<PanelPopupBuy>([] {
        Popups::Open<PanelPopupBuy>("Starter bundle", Currency{eCurrency::Gold, 25.0f},
                                    Texts::Get("k_STORE_STASH_ASK"));
    });
    Popups::List<PanelPopupStoreBundleChoice>(ShowBundleChoice);
    Popups::List<PanelPopupStoreBundleInfo>(ShowMembership);
    Popups::List<PanelPopupStoreBundleSimple>(ShowBundle);
    Popups::List<PanelPopupStoreChainedOffers>(ShowChain);
    Popups::List<PanelPopupStoreItemInfo>(ShowProduct);
    Popups::List<PanelPopupSubscriptionInfo>(ShowSubscription);
}
