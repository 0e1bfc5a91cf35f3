// The store: products that the player looks at, buys, can't pay for or gets free of charge.
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "game/reports/fields/ScreenFields.h"
#include "items/GachaItem.h"
#include "items/ItemNames.h"
#include "items/kinds/eBundleCollectionType.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "screens/promotions/PromotionEvent.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/pricing/PricingItem.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <fmt/format.h>

using namespace Reports;
using enum eItemCategory;

// --- The product's form of sale

static std::string EventOf(const StoreDataItem& product)
{
    // The order of these tests decides the name. A payload with "daily" in it counts as a daily
    // offer even if it also holds an offer's id, and "Subscription" is reached only by products
    // whose payload matches none of the tests before it.
    const std::string& payload = product.m_devPayload;
    if (Text::Contains(payload, "daily")) return "Daily_Offers";
    // An offer with two products gives "InGame_Offers_Dual"; with one, or with none found, it is
    // "InGame_Offers".
    if (const std::optional<int> offer = IngameOfferItem::IdOf(payload))
        return OfferManager::Instance().GetStoreDataItem(*offer).size() > 1 ? "InGame_Offers_Dual" : "InGame_Offers";
    if (Text::Contains(payload, "WR_LOOTCASE")) return "Buy_Wrestler_Lootcase";
    if (Text::Contains(payload, "PromoPopup")) return "PromoPopup";
    const bool isSubscription = product.m_inhouseSubscription || product.m_PurchaseType == QVPurchaseType::SUBSCRIPTION;
    return isSubscription ? "Subscription" : "Store";
}

/// The product's section of the store; empty for offers.
static std::string TabOf(const StoreDataItem& product)
{
    // Searches the sections in order and stops at the first product with the same item id, so a
    // product listed in two sections is reported under the earlier one. The result joins the
    // section's id and its index, as in "gems|2".
    const StoreDataManager& store = StoreDataManager::Current();
    for (size_t section = 0; section < store.Sections().size(); ++section)
        for (const StoreSectionGroup& group : store.GetStoreSectionGroups(section, eStoreDisplay::ITEMS))
            for (const StoreDataItem& each : group.m_StoreDataItemList)
                if (each.m_ItemID == product.m_ItemID)
                    return fmt::format("{}|{}", store.Sections()[section].m_StoreSectionID, section);
    return {};
}

/// The name of the analytics event that reports a purchase. Purchases from a promotion have one of their own.
static std::string EventOfPurchase(const StoreDataItem& product)
{
    // Only the event's name changes for a promotion. Code that asks whether a product is a
    // subscription calls EventOf, so a subscription bought in a promotion still reports its
    // details.
    return PromotionEvent::Current().Shows(product) ? "PromoPopup" : EventOf(product);
}

/// Returns the name of the offer that sells the product, with underscores in place of semicolons: "daily_offer" for
/// "daily;offer".
static std::string Payload(const StoreDataItem& product)
{
    if (EventOf(product) == "Subscription") return {};
    // Empty pieces vanish, so "daily;;offer;" also becomes "daily_offer".
    const std::string joined = Text::Join(Text::SplitWithoutEmpty(product.m_devPayload, ";"), "_");
    // Splitting loses a semicolon at the start, so it is put back as an underscore: ";offer" gives
    // "_offer". A payload of nothing but semicolons stays empty.
    return product.m_devPayload.starts_with(';') && !joined.empty() ? "_" + joined : joined;
}

// Products with "vud" in their payload are told apart by that payload as well: it follows the item
// id after a dot. Others are reported by the item id alone.
static std::string PackId(const StoreDataItem& product)
{
    const bool isOfService = Text::Contains(product.m_devPayload, "vud");
    return isOfService ? product.m_ItemID + "." + WithoutSemicolons(product.m_devPayload) : product.m_ItemID;
}

/// Adds the way to the product: the previous screen with the product's offer appended, and the current screen.
/// `onlyScreen` leaves out the place on the current screen.
static void PutTrail(QVAEvent& event, const StoreDataItem* product, bool onlyScreen)
{
    // The product may be null, for offers that don't come from the store; the trail then has no
    // payload.
    const std::string payload = product ? Payload(*product) : "";
    // With "Home" as the previous screen and "daily_offer" as the payload, the text begins
    // "Home_daily_offer|". Its pieces go to place 8 and then to 11 to 14, skipping 9 and 10, which
    // hold the sale's details and the direction of the money. The event therefore needs at least
    // 15 places.
    const std::string from = QVA::GetSourceScreen_New(false) + (payload.empty() ? "" : "_" + payload);
    QVA::PutPieces(event.fields, from + "|" + QVA::GetCurrentScreen(onlyScreen), {8, 11, 12, 13, 14});
}

// Joins the given id with the length in days, which comes from a different member for in-house
// subscriptions. Products of another form of sale give an empty text, so callers can fill place 9
// without a test of their own.
static std::string SubscriptionOf(const StoreDataItem& product, const std::string& id)
{
    if (EventOf(product) != "Subscription") return {};
    return QVA::GetBarSeperatorParam(
        id,
        std::to_string(product.m_inhouseSubscription ? product.m_inhouseSubscriptionDays : product.m_SubscriptionDays));
}

// --- The product's contents

enum class eSale : int
{
    // Paid for with the game's own currency, as in SendSale.
    ForCoins,
    // One of several items that come together, in a bundle or in an offer's list of rewards.
    InBundle,
    // Given free of charge, as in SendGift.
    ForNothing
};

// The same item is named differently by form of sale, so a change for one case must be checked
// against the three callers of Describe that pass different sales.
static std::string NameOf(const GachaItem& item, eSale sale)
{
    const std::string first = QVA::SubtypeName<1>(item), category = EnumText(item.m_ItemCategory);
    switch (item.m_ItemCategory) {
    case CHAR_LEVELUP_MATERIAL:
    case CHAR_RANKUP_MATERIAL:
        // A sale for coins gives only the two subtypes, "first|second"; bundles and gifts put the
        // category before them.
        return (sale == eSale::ForCoins ? "" : category + "|") + first + "|" + QVA::SubtypeName<2>(item);
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STYLE:
    case SKILL_MATERIAL_STEAL:
        return category + "|" + first + "|" + QVA::SubtypeName<2>(item);
    case CURRENCY:
    case HEAL_REVIVE_KIT:
    case BOOSTS:
    case GACHA:
    case GACHA_SHARDS:
    case ENERGY_REFILLS:
    case ITEM_BUNDLE:
    case AUTO_WIN_TICKET:
        return first;
    case SEASON_PASS:
    case SUBSCRIPTION_KRAVIX_PASS:
        // A pass that comes free of charge has no name in the report.
        return sale == eSale::ForNothing ? "" : first;
    case XP:
        return category;
    case GACHA_REROLL:
        return sale == eSale::ForNothing ? "" : category;
    default:
        // Categories not listed, such as CONTAINER, have no name here. SendGift fills the same
        // place with the kind of bundle instead.
        return {};
    }
}

/// Whether the report of a sale includes how many items of this category the player has now.
static bool IsCounted(eItemCategory category, eSale sale)
{
    // These categories are counted in every form of sale.
    if (IsOneOf(category, {HEAL_REVIVE_KIT, BOOSTS, ENERGY_REFILLS, CHAR_LEVELUP_MATERIAL, CHAR_RANKUP_MATERIAL}))
        return true;
    // Matches NameOf: a free reroll has neither a name nor a count.
    if (category == GACHA_REROLL) return sale != eSale::ForNothing;
    // The rest are counted in bundles and gifts but not in sales for coins.
    return sale != eSale::ForCoins && IsOneOf(category, {XP, OVERDRIVE_MATERIAL, SKILL_MATERIAL_SMASH,
                                                         SKILL_MATERIAL_STYLE, SKILL_MATERIAL_STEAL, AUTO_WIN_TICKET});
}

// Fills place 3 with the name, 7 with what the player has and sometimes 5 with the item's worth.
// The quantity in place 4 is left to the caller. Callers that put something else in 3 or 5 must do
// so after this call, or it may be overwritten.
static void Describe(const GachaItem& item, eSale sale, std::vector<std::string>& fields)
{
    const eItemCategory category = item.m_ItemCategory;
    if (category == CHARACTERS) {
        const auto name = static_cast<eCharacterNames>(item.m_subType1);
        const auto rarity = static_cast<eRarity>(item.m_subType2);
        // Without owned details, place 3 keeps what the row put there.
        if (const CharacterDetails* who = PlayerData::Current().GetOwnedCharacterDetails(name, rarity))
            fields[3] = QVA::GetCharacterInfo(*who);
        // A single copy still reads as "UnOwned"; "Owned" needs at least two, counted when the
        // report is made.
        fields[7] = PlayerData::Current().ReturnCharacterCount(name, rarity) > 1 ? "Owned" : "UnOwned";
        return;
    }
    fields[3] = NameOf(item, sale);
    if (IsCounted(category, sale))
        fields[7] = std::to_string(QVA::GetItemQuantity({category, item.m_subType1, item.m_subType2}));
    // The worth is left out inside bundles, where SendBundle uses place 5 for the kind of
    // collection.
    if (sale == eSale::InBundle || !IsOneOf(category, {HEAL_REVIVE_KIT, BOOSTS})) return;
    if (const ItemRules* rules = ItemTables::Current().Rules({category, item.m_subType1}))
        fields[5] = std::to_string(rules->worth);
}

static void AddCurrency(const GachaItem& item, QVAEvent& event)
{
    // Other items move no money and leave the event as it is. The direction is written twice, in
    // 10 and 25, so the event needs 26 places. "Source" marks money that the player gets; SendSale
    // writes "Sink" for money spent.
    if (item.m_ItemCategory != CURRENCY) return;
    event.fields[10] = event.fields[25] = "Source";
    QVA::PutMoney(event, item.m_subType1, item.m_quantity);
}

// --- Purchases

/// Whether this is the offer that follows a player's first steps.
static bool IsStarterPack(const StoreDataItem& product)
{
    // A payload without an offer's id is never a starter pack, and the placement isn't looked up
    // then.
    const std::optional<int> offer = IngameOfferItem::IdOf(product.m_devPayload);
    return offer && OfferManager::Instance().PlacementOf(*offer) == eIngameOfferPlacement::FTUE_END;
}

static void SendAttempt(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    // Closing the starter pack records a report of its own, in addition to the attempt. It comes
    // before the return below, so that return can't suppress it.
    if (report.Find("isClosed")->IsTrue() && IsStarterPack(product)) Record("On_FTUE_StarterPack");
    const bool isRunning = PlayerProgressionData::Current().m_SubscriptionData.GetSubscription(product.m_ItemID);
    // An attempt at a subscription that is already saved for the player isn't reported.
    if (EventOf(product) == "Subscription" && isRunning) return;
    QVAEvent event = report.event;
    event.fields[9] = SubscriptionOf(product, product.m_ItemID);
    PutTrail(event, &product, false);
    event.Send();
}

// Works like SendAttempt but without its exceptions: each failure is sent, also for a saved
// subscription.
static void SendFailure(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    QVAEvent event = report.event;
    event.fields[9] = SubscriptionOf(product, product.m_ItemID);
    PutTrail(event, &product, false);
    event.Send();
}

/// Details of a bundle: for a subscription, the time of its purchase; for temporary offers, the remaining seconds.
static std::string AboutBundle(const StoreDataItem& product)
{
    // A saved subscription comes first: product "pass" bought at 5000 gives the id "pass_5000", to
    // which SubscriptionOf adds the days. The text is empty if EventOf doesn't call the product a
    // subscription.
    if (const auto* saved = PlayerProgressionData::Current().m_SubscriptionData.GetSubscription(product.m_ItemID))
        return SubscriptionOf(product, fmt::format("{}_{}", saved->productId, saved->purchasedTimeInSec));
    // An end time of zero means no countdown. An end at 1000, reported at 940, gives "60".
    if (IngameOfferItem::IdOf(product.m_devPayload) && product.m_EndTime > 0)
        return std::to_string(product.m_EndTime - GameManager::TimeInSeconds());
    // A subscription that isn't saved yet has no time of purchase, so only its days are told.
    return SubscriptionOf(product, "");
}

/// Sends one analytics event for each item of a bundle.
static void SendBundle(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    const BundlePack* bundle = product.Bundle();
    // A product without a bundle sends nothing at all.
    if (!bundle) return;
    for (const GachaItem& item : bundle->m_BundleItems) {
        QVAEvent event = report.event;
        Describe(item, eSale::InBundle, event.fields);
        event.fields[4] = std::to_string(item.m_quantity);
        // Written after Describe, and only for containers; in other products place 5 stays as the
        // row left it.
        if (product.m_ItemCategory == CONTAINER) event.fields[5] = EnumText(bundle->m_eBundleCollectionType);
        event.fields[9] = AboutBundle(product);
        PutTrail(event, &product, true);
        AddCurrency(item, event);
        event.Send();
    }
}

// Treats the product itself as one item, so that Describe and AddCurrency work alike for products
// and for the contents of bundles.
static GachaItem ItemOf(const StoreDataItem& product)
{
    return {product.m_ItemCategory, product.m_subType1, product.m_subType2, product.Quantity()};
}

/// Reports a purchase with one of the game's own currencies.
static void SendSale(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    const int64_t count = report.Find("count")->Number();
    // The price is for the whole purchase of `count` units, not for one.
    const Currency cost = product.CostOf(static_cast<int>(count));
    QVAEvent event = report.event;
    Describe(ItemOf(product), eSale::ForCoins, event.fields);
    // Three purchases of a product with 50 pieces are reported as 150.
    event.fields[4] = std::to_string(count * product.Quantity());
    const auto price = product.PriceEntry();
    const std::string discount = price ? price->GetExtra("discountAmount") : "";
    // Both a missing price entry and an entry without a discount are reported as "0".
    event.fields[9] = discount.empty() ? "0" : discount;
    event.fields[10] = event.fields[25] = "Sink";
    QVA::PutMoney(event, static_cast<int>(cost.Type), static_cast<int64_t>(cost.Amount));
    PutTrail(event, &product, true);
    event.Send();
}

/// Reports a free product: first the reason, and then the item itself.
static void SendGift(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    const int quantity = product.Quantity();
    // The bonus as a percentage of the quantity, in whole numbers: 20 extra on 500 gives 4, and 1
    // extra on 3 gives 33. Zero is handled first because it can't be a divisor.
    const int bonus = quantity == 0    ? 0
                      : quantity == -1 ? -100 * product.m_QtyBonus
                                       : 100 * product.m_QtyBonus / quantity;
    // Built from scratch and not copied from the row's event, with just the place in the store
    // taken over. Its 11 places have another meaning than those of the second event: here 3 is a
    // fixed "0" and 4 the bonus.
    QVAEvent extra{.name = "Store", .fields = std::vector<std::string>(11)};
    extra.fields[0] = report.event.fields[0];
    extra.fields[1] = PackId(product);
    extra.fields[2] = "Free";
    extra.fields[3] = "0";
    extra.fields[4] = std::to_string(bonus);
    if (const BundlePack* bundle = product.m_ItemCategory == CONTAINER ? product.Bundle() : nullptr)
        extra.fields[5] = EnumText(bundle->m_eBundleCollectionType);
    extra.fields[6] = std::to_string(PlayerData::Level());
    extra.currencyName = "-1";
    extra.Send();

    QVAEvent event = report.event;
    const GachaItem item = ItemOf(product);
    Describe(item, eSale::ForNothing, event.fields);
    // Must follow Describe, which leaves the name of a container empty.
    if (const BundlePack* bundle = item.m_ItemCategory == CONTAINER ? product.Bundle() : nullptr)
        event.fields[3] = EnumText(bundle->m_eBundleCollectionType);
    event.fields[4] = std::to_string(item.m_quantity);
    PutTrail(event, &product, true);
    AddCurrency(item, event);
    event.Send();
}

// Sends an event for each bonus reward, and none if the list is empty. The row's own name is kept
// unless the payload holds an offer's id.
static void SendBonus(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    for (const RewardItem& reward : product.bonusRewardList) {
        QVAEvent event = report.event;
        if (IngameOfferItem::IdOf(product.m_devPayload)) event.name = "InGame_Offers_Bonus_Reward";
        event.fields[1] = EnumText(reward.m_ItemCategory);
        event.fields[2] = QVA::GetSubTypeName(1, reward.m_ItemCategory, reward.m_subType1, reward.m_subType2);
        event.fields[3] = QVA::GetSubTypeName(2, reward.m_ItemCategory, reward.m_subType1, reward.m_subType2);
        event.fields[4] = WithoutSemicolons(
            PanelMenuItemObject::GetTitle(reward.m_ItemCategory, reward.m_subType1, reward.m_subType2));
        event.fields[5] = std::to_string(reward.m_quantity);
        event.Send();
    }
}

// Uses the same places as PutTrail, but gives only the previous screen, with no product's payload
// and no current screen.
static void SendWithSource(const Report& report)
{
    QVAEvent event = report.event;
    QVA::PutPieces(event.fields, QVA::GetSourceScreen_New(false), {8, 11, 12, 13, 14});
    event.Send();
}

/// Reports the offers before a title match and after a defeat, with the price if the player has bought one.
static void SendGoldOffer(const Report& report)
{
    QVAEvent event = report.event;
    // A price of zero means that nothing was bought, and the money fields are left alone. Only
    // place 10 gets the direction, since the rows with this function have 11 places and no 25.
    if (const int64_t gold = report.Find("price")->Number(); gold > 0) {
        event.fields[10] = "Sink";
        event.currencyName = std::to_string(static_cast<int>(eCurrency::Gold));
        event.currencyValue = std::to_string(gold);
        // The balance is read when the report is made, so it shows the purchase only if the gold
        // has been taken by then.
        event.accountBalance = std::to_string(PlayerData::Current().m_wallet.Gold());
    }
    event.Send();
}

/// Reports an offer before a title match or after a defeat: one analytics event for each of its items.
static void SendOfferItems(const Report& report)
{
    // The rewards are turned into GachaItem so that they are described like the contents of a
    // bundle.
    for (const RewardItem& reward : report.Get<QVA::Items>("rewards")) {
        const GachaItem item(reward.m_ItemCategory, reward.m_subType1, reward.m_subType2, reward.m_quantity);
        QVAEvent event = report.event;
        Describe(item, eSale::InBundle, event.fields);
        event.fields[4] = std::to_string(item.m_quantity);
        // There is no store product behind these offers, so the trail has screens only.
        PutTrail(event, nullptr, true);
        AddCurrency(item, event);
        event.Send();
    }
}

// Gives the item id and both subtypes between bars. The row of On_Ad_Reset_Hustle uses it twice,
// for the wrestler before the reset and for the one now.
static std::string WrestlerIn(const StoreDataItem& product)
{
    const GachaItem who = ItemOf(product);
    return fmt::format("{}|{}|{}", product.m_ItemID, QVA::SubtypeName<1>(who), QVA::SubtypeName<2>(who));
}

void StoreReports()
{
    // A writer's name follows the colon in the rows below: "product:event" passes the report's
    // product to EventOf.
    AddWriter<StoreDataItem>("event", EventOf);
    // Attempts use "event" while completed and failed purchases use "purchase", so an attempt
    // within a promotion doesn't get the promotion's name by way of PromotionEvent.
    AddWriter<StoreDataItem>("purchase", EventOfPurchase);
    AddWriter<StoreDataItem>("tab", TabOf);
    AddWriter<StoreDataItem>("pack", [](const StoreDataItem& product) { return product.m_ItemID; });
    AddWriter<StoreDataItem>("packOfService", PackId);
    AddWriter<StoreDataItem>("wrestler", WrestlerIn);
    // The text in a Shape names values that its function reads but the row doesn't mention, such
    // as "count" for SendSale. Functions that call AddCurrency or write place 25 themselves need
    // rows with 26 places.
    AddRows({
        {"StoreTabButtonClicks", "Store", 26, "0 section|index, 6 @level", Shape{"", SendWithSource}},
        {"OnOfferIcon", "Offer_Icon", 26, "6 @xpStatus"},
        {"OnIAPStore", "Item_Store_Tap", 26, "6 @xpStatus"},
        {"OnItemAttemptPurchase", "=product:event", 26,
         "0 product:tab/@screen, 1 product:pack, 2 isClosed?Close:, 6 @level", Shape{"", SendAttempt}},
        {"On_ItemPurchasedFailed", "=product:purchase", 26, "0 product:tab/@screen, 1 product:pack, 2 'UnSuccessful'",
         Shape{"", SendFailure}},
        {"On_ItemPurchasedGameCurrency", "=product:purchase", 26,
         "0 product:tab/@screen, 1 product:packOfService, 2 'Successful', 6 @level", Shape{"count", SendSale}},
        {"On_BundleItemPurchased", "=product:purchase", 26,
         "0 product:tab/@screen, 1 product:pack, 2 'Successful', 6 @level", Shape{"", SendBundle}},
        {"On_OfferItemsPurchased", "=event", 26, "0 @place, 2 'Successful', 6 @level",
         Shape{"rewards", SendOfferItems}},
        {"On_ItemPurchasedGameIAP", "Store", 26, "0 product:tab/@screen, 1 product:pack, 2 'Free', 6 @level",
         Shape{"", SendGift}},
        {"On_BonusReward", "Store_Bonus_Reward", 11, "0 product:pack", Shape{"", SendBonus}},
        {"On_Ad_Reset_Hustle", "AD_Reset_Hustle", 26, "0 before:wrestler, 1 now:wrestler"},
        {"OnLootcase_Reward_Viewed", "=isOffer?InGameOffer:Store", 26, "0 pack, 6 @level", Shape{"", SendWithSource}},
        {"On_TitleItemPurchased", "Title_Match_Offer", 11, "0 @place, 2 status, 6 @level, 8 @sourcePlace|@screen",
         Shape{"price", SendGoldOffer}},
        {"On_UpgradeItemPurchased", "Upgrade_Offer_On_Loss", 11, "0 @place, 2 status, 6 @level, 8 @sourcePlace|@screen",
         Shape{"price", SendGoldOffer}},
    });
}
