#include "screens/home/PanelMenuHomeWidgetOffer.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "screens/store/PanelMenuStore.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/HomeClickTracker.h"

LISTED_COMPONENT(PanelMenuHomeWidgetOffer);

void PanelMenuHomeWidgetOffer::Describe(Fields& f)
{
    PanelMenuHomeWidget::Describe(f);
    SKIPPED(f, m_products);
}

static std::vector<StoreDataItem> Offers()
{
    std::vector<StoreDataItem> products;
    OfferManager& offers = OfferManager::Instance();
    if (auto todays = offers.GetTodaysOffer()) products.push_back(std::move(*todays));
    for (int id : offers.GetAllActiveIngameOffer())
        for (StoreDataItem& product : offers.GetStoreDataItem(id)) products.push_back(std::move(product));
    for (const StoreDataItem* product : StoreDataManager::Current().GetHomeWidgetOffers()) products.push_back(*product);
    return products;
}

std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeWidgetOffer::Entries()
{
    std::vector<Entry> entries;
    m_products = GameManager::m_instance ? Offers() : std::vector<StoreDataItem>();
    for (const StoreDataItem& product : m_products) {
        std::optional<int64_t> left = product.SaleNow().Countdown();
        entries.push_back({.title = Texts::Get("k_HOME_WIDGET_OFFER"),
                           .item = product.Info(),
                           .end = left ? GameManager::TimeInSeconds() + *left : 0});
    }
    return entries;
}

void PanelMenuHomeWidgetOffer::OnButton_Select()
{
    HomeClickTracker::Click(&ClickData::OfferPopup);
    PanelMenuStore::OnStoreAttemptInfo(m_products.at(Current()));
}
