#include "screens/home/PanelMenuHomeWidgetOffer.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "screens/store/PanelMenuStore.h"
#include "shop/Baskets.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/HomeClickTracker.h"

LISTED_COMPONENT(PanelMenuHomeWidgetOffer);

void PanelMenuHomeWidgetOffer::Describe(Fields& f)
{
    PanelMenuHomeWidget::Describe(f);
    SKIPPED(f, m_offers);
}

/// Each is one product, or several of which he takes what he likes.
static std::vector<std::vector<StoreDataItem>> Offers()
{
    std::vector<std::vector<StoreDataItem>> all;
    OfferManager& offers = OfferManager::Instance();
    if (auto todays = offers.GetTodaysOffer()) all.push_back({std::move(*todays)});
    for (int id : offers.GetAllActiveIngameOffer()) all.push_back(offers.GetStoreDataItem(id));
    for (const StoreDataItem* product : StoreDataManager::Current().GetHomeWidgetOffers()) all.push_back({*product});
    if (const BasketItem* basket = Baskets::Active()) {
        all.emplace_back();
        for (const StoreDataItem* product : Baskets::GetBasketItemsList(*basket)) all.back().push_back(*product);
    }
    std::erase_if(all, [](const std::vector<StoreDataItem>& products) { return products.empty(); });
    return all;
}

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeWidgetOffer::Entries()
{
    std::vector<Entry> entries;
    m_offers = GameManager::m_instance ? Offers() : std::vector<std::vector<StoreDataItem>>();
    for (const std::vector<StoreDataItem>& products : m_offers) {
        const StoreDataItem& first = products.front();
        std::optional<int64_t> left = first.SaleNow().Countdown();
        entries.push_back({.title = Texts::Get("k_HOME_WIDGET_OFFER"),
                           .item = first.Info(),
                           .picture = first.m_IconWidget.empty() ? first.Picture() : first.m_IconWidget,
                           .end = left ? GameManager::TimeInSeconds() + *left : 0});
    }
    return entries;
}

void PanelMenuHomeWidgetOffer::OnButton_Select()
{
    HomeClickTracker::Click(&ClickData::OfferPopup);
    PanelMenuStore::OnOffer(m_offers.at(Current()), "");
}
