/*
 * Gathers the offers and events that the widget can page through and turns each into a tile.
 * Offers() collects products from four sources, Promotions() adds the listed promotions that are
 * not among them yet, and Entries() keeps the result in promotItemList. Each entry is made from
 * the promotion at the same place in that list. OnButton_Select() relies on this, since it uses
 * Current() as an index into promotItemList, so both must keep the same order.
 */
#include "screens/home/PanelMenuHomeWidgetOffer.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "screens/events/EventBanner.h"
#include "screens/promotions/PromotionEvent.h"
#include "services/analytics/Reports.h"
#include "shop/Baskets.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/HomeClickTracker.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHomeWidgetOffer);

void PanelMenuHomeWidgetOffer::Describe(Fields& f)
{
    PanelMenuHomeWidget::Describe(f);
    SKIPPED(f, promotItemList);
}

/// Returns the offers. Each is one product, or several from which the player can choose. None of them opens by itself:
/// HomeGreetings decides what may interrupt the player.
static std::vector<std::vector<StoreDataItem>> Offers()
{
    std::vector<std::vector<StoreDataItem>> all;
    OfferManager& offers = OfferManager::Instance();
    if (auto todays = offers.GetTodaysOffer()) all.push_back({std::move(*todays)});
    for (int id : offers.GetAllActiveIngameOffer()) all.push_back(offers.GetStoreDataItem(id));
    for (const StoreDataItem* product : StoreDataManager::Current().GetHomeWidgetOffers()) all.push_back({*product});
    if (const BasketItem* basket = Baskets::Active()) {
        // All products of the basket share one inner list and so become one promotion with a
        // choice, whereas the sources above add a list for each product.
        all.emplace_back();
        for (const StoreDataItem* product : Baskets::GetBasketItemsList(*basket)) all.back().push_back(*product);
    }
    // A basket without products leaves an empty list behind. It must go, because Entries() reads
    // the first product of an offer.
    std::erase_if(all, [](const std::vector<StoreDataItem>& products) { return products.empty(); });
    return all;
}

/// Returns the promotions and the present offers, each product only once.
static std::vector<Promotion> Promotions()
{
    std::vector<Promotion> all;
    for (std::vector<StoreDataItem>& products : Offers())
        all.push_back({.PromoType = ePromotionType::OFFER, .m_StoreDataItems = std::move(products)});
    for (Promotion& listed : PromotionEvent::GetAvailablePromos()) {
        // Only the first products are compared. If a basket holds products 7 and 8, a listed
        // promotion that begins with 7 is dropped, while one that begins with 8 stays. Since the
        // list grows in this loop, repeats among the listed promotions are dropped too.
        const bool isOffered = std::ranges::any_of(all, [&](const Promotion& known) {
            return !listed.m_StoreDataItems.empty() && !known.m_StoreDataItems.empty() &&
                   known.m_StoreDataItems.front().m_ItemID == listed.m_StoreDataItems.front().m_ItemID;
        });
        if (!isOffered) all.push_back(std::move(listed));
    }
    return all;
}

// Returns the key of a text, which EntryOf() then looks up.
static const char* TitleOf(const EventData& event)
{
    switch (event.mode) {
    case eGameMode::CAMPAIGN_EVENT:
        return "k_HOME_WIDGET_CAMPAIGN";
    case eGameMode::QUEST:
        return "k_HOME_WIDGET_QUEST";
    default:
        return "k_HOME_WIDGET_EVENT";
    }
}

/// Returns what the tile on the home screen shows for an event. A season of alliances is shown by itself, and so may
/// the events in it be.
static PanelMenuHomeWidget::Entry EntryOf(const EventData& event)
{
    return {.title = Texts::Get(TitleOf(event)),
            .banner = EventBanner::Of(event),
            .picture = event.modeData.bgName,
            .end = event.EndTime()};
}

static PanelMenuHomeWidget::Entry EntryOf(const StoreDataItem& product)
{
    // The countdown is relative, but the entry holds a point in time: at 1000 with 600 left, the
    // end is 1600. Without a countdown it is 0.
    const std::optional<int64_t> left = product.CurrentSale().Countdown();
    return {.title = Texts::Get("k_HOME_WIDGET_OFFER"),
            .item = product.Info(),
            .picture = product.m_IconWidget.empty() ? product.Picture() : product.m_IconWidget,
            .end = left ? GameManager::TimeInSeconds() + *left : 0};
}

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeWidgetOffer::Entries()
{
    std::vector<Entry> entries;
    // Without a GameManager there are no promotions, and so no entries.
    promotItemList = GameManager::m_instance ? Promotions() : std::vector<Promotion>();
    for (const Promotion& promotion : promotItemList)
        entries.push_back(promotion.m_EventData ? EntryOf(*promotion.m_EventData)
                                                : EntryOf(promotion.m_StoreDataItems.front()));
    return entries;
}

void PanelMenuHomeWidgetOffer::OnButton_Select()
{
    HomeClickTracker::CountClick(&ClickData::OfferPopup);
    PromotionEvent::Current().ShowActivePromotion(promotItemList, Current());
    const std::vector<StoreDataItem>& offers = promotItemList[Current()].m_StoreDataItems;
    // A promotion without products isn't reported. Of several products, only the first is named.
    if (!offers.empty()) Reports::Record("Widget_Promo", {{"product", offers.front()}});
}
