// What happens in a purchase, from a product's details to the items that the player gets.
#include "core/audio/AudioManager.h"
#include "core/helpers/Utility.h"
#include "engine/data/Texts.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "screens/adverts/PanelPopupFreeReward.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/loot/PanelMenuLoot.h"
#include "screens/promotions/PromotionEvent.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/PanelPopupStoreBundleChoice.h"
#include "screens/store/PanelPopupStoreBundleInfo.h"
#include "screens/store/PanelPopupStoreBundleSimple.h"
#include "screens/store/PanelPopupStoreChainedOffers.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "screens/store/PanelPopupSubscriptionInfo.h"
#include "screens/store/StoreWords.h"
#include "screens/vip/PanelPopupStageUp.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "services/analytics/Reports.h"
#include "shop/PlatformStore.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "shop/offers/QVOssineManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

static void ReportAttempt(const StoreDataItem& product, bool isClosed)
{
    Reports::Record("OnItemAttemptPurchase", {{"product", product}, {"isClosed", isClosed}});
}

void PanelMenuStore::OnStoreAttemptInfo(const StoreDataItem& product)
{
    if (product.m_AdOnlyItem) {
        Popups::Open<PanelPopupFreeReward>(product);
        return;
    }
    const auto onButton = [product](const std::string&, PopupButtonClick click, PopUpBase*) {
        if (click != PopupButtonClick::CloseButtonClick) return;
        ReportAttempt(product, true);
        PromotionEvent::Current().OnAnswered(product, false);
    };
    if (!product.IsFreeCase()) ReportAttempt(product, false);
    QVOssineManager::NotifyStorePopupShown(product);
    if (product.m_ItemCategory == eItemCategory::CHAINED_OFFER)
        Popups::Ask<PanelPopupStoreChainedOffers>("", While(UIManager::GetInstance()->GetMenuScreen()->StillOpen(), {}),
                                                  // the popup closes with this screen, since a loot case that is bought
                                                  // in it opens on another screen
                                                  product);
    else if (product.IsFreeCase())
        Popups::Open<PanelPopupItemInfo>(product.Info());
    else if (!product.Bundle())
        Popups::Ask<PanelPopupStoreItemInfo>("STORE", onButton, product);
    else if (product.m_IsSimpleDisplay)
        Popups::Ask<PanelPopupStoreBundleSimple>("STORE", onButton, product);
    else
        Popups::Ask<PanelPopupStoreBundleInfo>("STORE", onButton, product);
}

void PanelMenuStore::OnOffer(const std::vector<StoreDataItem>& products)
{
    if (products.size() == 1) return OnStoreAttemptInfo(products.front());
    if (products.empty()) return;
    const auto onButton = [](const std::string&, PopupButtonClick click, PopUpBase*) {
        if (click == PopupButtonClick::CloseButtonClick) Reports::Record("OnBasketChoicePopup", {{"isOpen", false}});
    };
    Reports::Record("OnBasketChoicePopup", {{"isOpen", true}});
    Popups::Ask<PanelPopupStoreBundleChoice>("", onButton, products);
}

// --- What prevents a purchase

static void ShowPopup(const std::string& title, const std::string& info)
{
    Popups::Open<PanelPopupOk>(title, info, false);
}

/// Tells why a product is locked. If it needs a VIP pass, a button leads to the passes.
static void Explain(const StoreLock& lock)
{
    if (lock.kind != eStoreLock::VIP_PASS) return ShowPopup(Texts::Get("k_LOCKED"), StoreWords::ExplainLock(lock));
    auto onButton = [](const std::string&, PopupButtonClick click, PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return;
        PanelPopupVipHub::ShowVipHub();
        popup->ClosePopup(true); // closes the popup only now, so that the one with the passes takes its place at once
    };
    Popups::Ask<PanelPopupOk>("VIP", onButton, Texts::Get("k_LOCKED"), StoreWords::ExplainLock(lock),
                              Texts::Get("k_VIP_SHOW"), true);
}

/// Tells the player what prevents the purchase. Returns false if nothing does.
static bool ExplainObstacle(const StoreDataItem& product, int count)
{
    if (const std::optional<StoreLock> lock = StoreDataManager::Current().GetLock(product)) {
        Explain(*lock);
        return true;
    }
    const std::optional<StoreWords::Obstacle> obstacle = StoreWords::ObstacleOf(product);
    const bool isAction = product.IsFreeCase() || product.IsSubscribed();
    if (!obstacle && (isAction || Till::CanBuy(product, count))) return false;
    const bool hasReason = obstacle && obstacle->until == 0;
    ShowPopup(StoreWords::TitleOf(product), hasReason ? obstacle->text : Texts::Get("k_STORE_UNAVAILABLE"));
    return true;
}

// --- What the player gets

static void Append(std::vector<ItemInfo>& items, const ItemInfo& item, int count)
{
    for (int i = 0; i < count; ++i) items.push_back(item);
}

/// Returns the items that the purchase brings, as they are shown to the player.
static std::vector<ItemInfo> Bought(const StoreDataItem& product, int count)
{
    std::vector<ItemInfo> items;
    if (const BundlePack* bundle = product.Bundle()) {
        for (const GachaItem& item : bundle->m_BundleItems) Append(items, ItemInfo(item), count);
    } else {
        items.emplace_back(
            GachaItem(product.m_ItemCategory, product.m_subType1, product.m_subType2, product.Quantity() * count));
    }
    if (product.m_IsBonusReward)
        for (const RewardItem& bonus : product.bonusRewardList) Append(items, ItemInfo(bonus), count);
    return items;
}

/// Says when the next part of a subscription comes. Empty for products that are bought only once.
static std::string WhenNextComes(const StoreDataItem& product)
{
    const auto awaited = product.IsSubscribed() ? StoreWords::ObstacleOf(product) : std::nullopt;
    const int64_t wait = awaited ? awaited->until - GameManager::TimeInSeconds() : 0;
    return wait > 0 ? Texts::Format("k_VIP_CALENDAR_REWARD_NEXT", Utility::GetTimeString(wait)) : "";
}

static bool IsCase(const StoreDataItem& product) { return product.m_ItemCategory == eItemCategory::GACHA; }

/// After the purchase of a loot case, leads to the vault, where cases open, and opens it.
static void OpenCase(const StoreDataItem& product)
{
    if (IsCase(product)) PanelMenuLoot::ShowLootClaim(static_cast<GachaType>(product.m_subType1));
}

static void ShowGoods(const StoreDataItem& product, const std::vector<ItemInfo>& goods, bool isFree)
{
    PromotionEvent::Current().OnAnswered(product, true);
    constexpr float afterClick = 0.1f;
    if (!isFree) AudioManager::Instance().PlayAudioQueued(eAudioSource::UI, "Purchased", false, {.delay = afterClick});
    auto onButton = [product](const std::string&, PopupButtonClick click, PopUpBase*) {
        if (click != PopupButtonClick::CloseButtonClick) return;
        OpenCase(product);
        PanelPopupStageUp::ShowStageUp({});
    };
    Popups::Ask<PanelPopupItemReward>(
        "", onButton, Texts::Get(isFree ? "k_REWARD_CLAIMED_TITLE" : "k_PURCHASE_SUCCESS_LABEL"),
        WhenNextComes(product), goods, IsCase(product) ? ItemName::Use::Hidden : ItemName::Use::WhileNew);
}

static void Buy(const StoreDataItem& product, int count)
{
    // computed before the payment, since a bonus on the product may end while the player pays
    const std::vector<ItemInfo> goods = Bought(product, count);
    const eCurrency currency = product.CostOf(count).Type;
    Till::Buy(product, count, [=](bool isBought) {
        if (isBought) return ShowGoods(product, goods, currency == eCurrency::Reward);
        if (currency == eCurrency::InApp && !PlatformStore::Current().IsAvailable())
            ShowPopup(StoreWords::TitleOf(product), Texts::Get("k_STORE_NO_MONEY"));
    });
}

void PanelMenuStore::OnStoreEarned(const StoreDataItem& product)
{
    const std::vector<ItemInfo> goods = Bought(product, 1);
    if (Till::GiveForVideo(product)) ShowGoods(product, goods, true);
}

static void Collect(const StoreDataItem& product)
{
    const std::vector<RewardItem> goods = Till::CollectSubscription(product);
    if (!goods.empty())
        Popups::Open<PanelPopupItemReward>(StoreWords::TitleOf(product), WhenNextComes(product),
                                           std::vector<ItemInfo>(goods.begin(), goods.end()));
}

// --- Payment
// A popup closes only after the next one is open, so that the next one comes before others that wait.

/// Buys the product only if the price is still the one that the player has seen.
static void BuyAt(const StoreDataItem& product, int count, const Currency& cost)
{
    if (product.CostOf(count) != cost)
        return ShowPopup(StoreWords::TitleOf(product), Texts::Get("k_STORE_PRICE_CHANGED"));
    if (!ExplainObstacle(product, count)) Buy(product, count);
}

/// Whether the player has no room for some of the items, so that they would go to the stash.
static bool IsTooMuch(const StoreDataItem& product, int count)
{
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    return std::ranges::any_of(StoreWords::ItemsIn(product), [&](const GachaItem& item) {
        const ItemId id = ItemInfo(item).Id();
        return ItemInventory::IsKnown(id) &&
               items.Count(id) > ItemInventory::LimitOf(id) - int64_t{item.m_quantity} * count;
    });
}

/// Tells whom the player lacks if none of the player's wrestlers can wear the outfit. Empty for other products.
static std::string WhoIsMissingFor(const StoreDataItem& product)
{
    if (product.m_ItemCategory != eItemCategory::CHAR_OUTFIT) return "";
    const CharOutfit* outfit = ItemTables::Current().m_CharOutfits.Find(
        &CharOutfit::m_eOutFitID, static_cast<eCharOutFitIDs>(product.m_subType1));
    if (!outfit || PlayerData::Current().DoesContainCharacterWithNames(outfit->m_lstCharName)) return "";
    return Texts::Format("k_STORE_OUTFIT_ASK", GameTexts::GetCharacterName(outfit->m_eCharName));
}

/// Explains the subscription before the player pays at the platform's store.
static void AskForSubscription(const StoreDataItem& product, int count, const Currency& cost)
{
    const eSubscriptionVipPassType pass =
        PlayerData::Current().m_vipPassManager->GetActiveSubscriptionPass_ExtendedToNormal();
    const bool isSecondPass = product.m_IsSubscriptionVipPass && pass != eSubscriptionVipPassType::NONE;
    const std::string first =
        isSecondPass ? Texts::Format("k_VIP_MULTIPLE_PASS_MSG", Texts::Get("k_" + EnumText(pass))) : "";
    auto onAnswer = [=](const std::string&, PopupButtonClick click, PopUpBase* asked) {
        if (click == PopupButtonClick::CloseButtonClick) return;
        BuyAt(product, count, cost);
        asked->ClosePopup(true);
    };
    Popups::Ask<PanelPopupSubscriptionInfo>("", onAnswer, product, first);
}

void PanelMenuStore::OnStoreAttemptPurchase(const StoreDataItem& product, int count, const Currency& cost)
{
    if (product.m_ItemCategory == eItemCategory::CHAINED_OFFER || product.m_AdOnlyItem)
        return OnStoreAttemptInfo(product);
    if (ExplainObstacle(product, count)) return;
    if (product.IsSubscribed()) return Collect(product);
    if (product.IsFreeCase()) {
        PanelMenuLoot::ShowLootClaim(static_cast<GachaType>(product.m_subType1));
        return;
    }
    if (product.m_PurchaseType == QVPurchaseType::SUBSCRIPTION) return AskForSubscription(product, count, cost);
    const auto buy = [=] { BuyAt(product, count, cost); };
    const std::string warning = cost.Type == eCurrency::Reward ? ""
                                : IsTooMuch(product, count)    ? Texts::Get("k_STORE_STASH_ASK")
                                                               : WhoIsMissingFor(product);
    if (!warning.empty()) return PanelPopupBuy::Ask(StoreWords::TitleOf(product), cost, warning, {}, buy);
    PanelPopupBuy::AskForGold(StoreWords::TitleOf(product), cost, {}, buy);
}
