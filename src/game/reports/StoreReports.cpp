// The store: what the player looks at, buys, can't pay or gets for nothing.
#include "engine/data/Text.h"
#include "game/reports/CharacterFields.h"
#include "game/reports/ItemFields.h"
#include "game/reports/PlayerFields.h"
#include "game/reports/ScreenFields.h"
#include "items/GachaItem.h"
#include "items/ItemNames.h"
#include "items/kinds/eBundleCollectionType.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/pricing/PricingItem.h"
#include "shop/StoreDataManager.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;
using enum eItemCategory;

// --- What a product is sold as

/// Of offers; empty for what the store itself sells.
static std::string EventOf(const StoreDataItem& product)
{
    const std::string& payload = product.m_devPayload;
    if (Text::Contains(payload, "daily")) return "Daily_Offers";
    if (Text::Contains(payload, "offer")) return "InGame_Offers";
    if (Text::Contains(payload, "WR_LOOTCASE")) return "Buy_Wrestler_Lootcase";
    if (Text::Contains(payload, "PromoPopup")) return "PromoPopup";
    const bool isSubscription = product.m_inhouseSubscription || product.m_PurchaseType == QVPurchaseType::SUBSCRIPTION;
    return isSubscription ? "Subscription" : "Store";
}

/// The section where it stands; empty for offers.
static std::string TabOf(const StoreDataItem& product)
{
    const StoreDataManager& store = StoreDataManager::Current();
    for (size_t section = 0; section < store.Sections().size(); ++section)
        for (const StoreSectionGroup& group : store.GetStoreSectionGroups(section, eStoreDisplay::ITEMS))
            for (const StoreDataItem& each : group.m_StoreDataItemList)
                if (each.m_ItemID == product.m_ItemID)
                    return fmt::format("{}|{}", store.Sections()[section].m_StoreSectionID, section);
    return {};
}

/// "daily;offer" is "daily_offer".
static std::string Payload(const StoreDataItem& product)
{
    if (EventOf(product) == "Subscription") return {};
    const std::string joined = Text::Join(Text::SplitWithoutEmpty(product.m_devPayload, ";"), "_");
    return product.m_devPayload.starts_with(';') && !joined.empty() ? "_" + joined : joined;
}

static std::string PackId(const StoreDataItem& product)
{
    const bool isOfService = Text::Contains(product.m_devPayload, "vud");
    return isOfService ? product.m_ItemID + "." + OneField(product.m_devPayload) : product.m_ItemID;
}

/// Where he comes from, with the offer, and where he is now.
static void PutTrail(QVAEvent& event, const StoreDataItem* product, bool onlyScreen)
{
    const std::string payload = product ? Payload(*product) : "";
    const std::string from = QVA::GetSourceScreen_New(false) + (payload.empty() ? "" : "_" + payload);
    QVA::PutPieces(event.fields, from + "|" + QVA::GetCurrentScreen(onlyScreen), {8, 11, 12, 13, 14});
}

static std::string SubscriptionOf(const StoreDataItem& product, const std::string& id)
{
    if (EventOf(product) != "Subscription") return {};
    return QVA::GetBarSeperatorParam(
        id,
        std::to_string(product.m_inhouseSubscription ? product.m_inhouseSubscriptionDays : product.m_SubscriptionDays));
}

// --- What is in it

static void Describe(const GachaItem& item, bool isInBundle, std::vector<std::string>& fields)
{
    const std::string first = Utility::GetSubtypeName(item.m_ItemCategory, 1, item.m_subType1);
    const std::string second = Utility::GetSubtypeName(item.m_ItemCategory, 2, item.m_subType2);
    const std::string category = EnumText(item.m_ItemCategory);
    const ItemId id{item.m_ItemCategory, item.m_subType1, item.m_subType2};
    const std::string owned = std::to_string(QVA::GetItemQuantity(id));
    switch (item.m_ItemCategory) {
    case CHARACTERS: {
        const auto name = static_cast<eCharacterNames>(item.m_subType1);
        const auto rarity = static_cast<eRarity>(item.m_subType2);
        if (const CharacterDetails* who = PlayerData::Current().GetOwnedCharacterDetails(name, rarity))
            fields[3] = QVA::GetCharacterInfo(*who);
        fields[7] = PlayerData::Current().ReturnCharacterCount(name, rarity) > 1 ? "Owned" : "UnOwned";
        return;
    }
    case CHAR_LEVELUP_MATERIAL:
    case CHAR_RANKUP_MATERIAL:
        fields[3] = (isInBundle ? category + "|" : "") + first + "|" + second;
        fields[7] = owned;
        return;
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STYLE:
    case SKILL_MATERIAL_STEAL:
        fields[3] = category + "|" + first + "|" + second;
        if (isInBundle) fields[7] = owned;
        return;
    case HEAL_REVIVE_KIT:
    case BOOSTS: {
        const ItemRules* rules =
            isInBundle ? nullptr : ItemTables::Current().Rules({item.m_ItemCategory, item.m_subType1});
        if (rules) fields[5] = std::to_string(rules->worth);
        fields[3] = first;
        fields[7] = owned;
        return;
    }
    case XP:
    case GACHA_REROLL:
        fields[3] = category;
        if (isInBundle || item.m_ItemCategory == GACHA_REROLL) fields[7] = owned;
        return;
    case ENERGY_REFILLS:
        fields[7] = owned;
        [[fallthrough]];
    default:
        fields[3] = first;
    }
}

static void AddCurrency(const GachaItem& item, QVAEvent& event)
{
    if (item.m_ItemCategory != CURRENCY) return;
    event.fields[10] = event.fields[25] = "Source";
    QVA::PutMoney(event, item.m_subType1, item.m_quantity);
}

// --- Purchases

static void SendAttempt(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    const bool isRunning = PlayerProgressionData::Current().m_SubscriptionData.GetSubscription(product.m_ItemID);
    if (EventOf(product) == "Subscription" && isRunning) return;
    QVAEvent event = report.event;
    event.fields[9] = SubscriptionOf(product, product.m_ItemID);
    PutTrail(event, &product, false);
    event.Send();
}

static void SendFailure(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    QVAEvent event = report.event;
    event.fields[9] = SubscriptionOf(product, product.m_ItemID);
    PutTrail(event, &product, false);
    event.Send();
}

/// One event for each thing in a bundle.
static void SendBundle(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    const BundlePack* bundle = product.Bundle();
    if (!bundle) return;
    for (const GachaItem& item : bundle->m_BundleItems) {
        QVAEvent event = report.event;
        Describe(item, true, event.fields);
        event.fields[4] = std::to_string(item.m_quantity);
        if (product.m_ItemCategory == CONTAINER) event.fields[5] = EnumText(bundle->m_eBundleCollectionType);
        event.fields[9] = SubscriptionOf(product, product.m_ItemID);
        PutTrail(event, &product, true);
        AddCurrency(item, event);
        event.Send();
    }
}

static GachaItem ItemOf(const StoreDataItem& product)
{
    return {product.m_ItemCategory, product.m_subType1, product.m_subType2, product.Quantity()};
}

/// For what the game's own currencies buy.
static void SendSale(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    const int64_t count = report.Find("count")->Number();
    const Currency cost = product.CostOf(static_cast<int>(count));
    QVAEvent event = report.event;
    Describe(ItemOf(product), false, event.fields);
    event.fields[4] = std::to_string(count * product.Quantity());
    const auto price = product.PriceEntry();
    const std::string discount = price ? price->GetExtra("discountAmount") : "";
    event.fields[9] = discount.empty() ? "0" : discount;
    event.fields[10] = event.fields[25] = "Sink";
    QVA::PutMoney(event, static_cast<int>(cost.Type), static_cast<int64_t>(cost.Amount));
    PutTrail(event, &product, true);
    event.Send();
}

/// For what costs nothing: what was given for it, and then the thing itself.
static void SendGift(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    const int quantity = product.Quantity();
    const int bonus = quantity == 0    ? 0
                      : quantity == -1 ? -100 * product.m_QtyBonus
                                       : 100 * product.m_QtyBonus / quantity;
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
    Describe(item, false, event.fields);
    event.fields[4] = std::to_string(item.m_quantity);
    PutTrail(event, &product, true);
    AddCurrency(item, event);
    event.Send();
}

static void SendBonus(const Report& report)
{
    const auto& product = report.Get<StoreDataItem>("product");
    for (const RewardItem& reward : product.bonusRewardList) {
        QVAEvent event = report.event;
        if (Text::Contains(product.m_devPayload, "offer")) event.name = "InGame_Offers_Bonus_Reward";
        event.fields[1] = EnumText(reward.m_ItemCategory);
        event.fields[2] = QVA::GetSubTypeName(1, reward.m_ItemCategory, reward.m_subType1, reward.m_subType2);
        event.fields[3] = QVA::GetSubTypeName(2, reward.m_ItemCategory, reward.m_subType1, reward.m_subType2);
        event.fields[5] = std::to_string(reward.m_quantity);
        event.Send();
    }
}

static void SendWithSource(const Report& report)
{
    QVAEvent event = report.event;
    QVA::PutPieces(event.fields, QVA::GetSourceScreen_New(false), {8, 11, 12, 13, 14});
    event.Send();
}

/// Before a title match, or after a defeat: with what it cost where he has bought it.
static void SendGoldOffer(const Report& report)
{
    QVAEvent event = report.event;
    if (const int64_t gold = report.Find("price")->Number(); gold > 0) {
        event.fields[10] = "Sink";
        event.currencyName = std::to_string(static_cast<int>(eCurrency::Gold));
        event.currencyValue = std::to_string(gold);
        event.accountBalance = std::to_string(PlayerData::Current().m_wallet.Gold());
    }
    event.Send();
}

/// What such an offer has brought, one event each.
static void SendOfferItems(const Report& report)
{
    for (const RewardItem& reward : report.Get<QVA::Items>("rewards")) {
        const GachaItem item(reward.m_ItemCategory, reward.m_subType1, reward.m_subType2, reward.m_quantity);
        QVAEvent event = report.event;
        Describe(item, true, event.fields);
        event.fields[4] = std::to_string(item.m_quantity);
        PutTrail(event, nullptr, true);
        AddCurrency(item, event);
        event.Send();
    }
}

void StoreReports()
{
    AddWriter<StoreDataItem>("event", EventOf);
    AddWriter<StoreDataItem>("tab", TabOf);
    AddWriter<StoreDataItem>("pack", [](const StoreDataItem& product) { return product.m_ItemID; });
    AddWriter<StoreDataItem>("packOfService", PackId);
    AddRows({
        {"StoreTabButtonClicks", "Store", 26, "0 section|index, 6 @level", Shape{"", SendWithSource}},
        {"OnOfferIcon", "Offer_Icon", 26, "6 @xpStatus"},
        {"OnIAPStore", "Item_Store_Tap", 26, "6 @xpStatus"},
        {"OnItemAttemptPurchase", "=product:event", 26,
         "0 product:tab/@screen, 1 product:pack, 2 isClosed?Close:, 6 @level", Shape{"", SendAttempt}},
        {"On_ItemPurchasedFailed", "=product:event", 26,
         "0 product:tab/@screen, 1 product:pack, 2 'UnSuccessful', 6 @level", Shape{"", SendFailure}},
        {"On_ItemPurchasedGameCurrency", "=product:event", 26,
         "0 product:tab/@screen, 1 product:packOfService, 2 'Successful', 6 @level", Shape{"count", SendSale}},
        {"On_BundleItemPurchased", "=product:event", 26,
         "0 product:tab/@screen, 1 product:pack, 2 'Successful', 6 @level", Shape{"", SendBundle}},
        {"On_OfferItemsPurchased", "=event", 26, "0 @place, 2 'Successful', 6 @level",
         Shape{"rewards", SendOfferItems}},
        {"On_ItemPurchasedGameIAP", "Store", 26, "0 product:tab/@screen, 1 product:pack, 2 'Free', 6 @level",
         Shape{"", SendGift}},
        {"On_BonusReward", "Store_Bonus_Reward", 11, "0 product:pack", Shape{"", SendBonus}},
        {"OnLootcase_Reward_Viewed", "=isOffer?InGameOffer:Store", 26, "0 pack, 6 @level", Shape{"", SendWithSource}},
        {"On_TitleItemPurchased", "Title_Match_Offer", 11, "0 @place, 2 status, 6 @level, 8 @sourcePlace|@screen",
         Shape{"price", SendGoldOffer}},
        {"On_UpgradeItemPurchased", "Upgrade_Offer_On_Loss", 11, "0 @place, 2 status, 6 @level, 8 @sourcePlace|@screen",
         Shape{"price", SendGoldOffer}},
    });
}
