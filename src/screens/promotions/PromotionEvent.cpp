/*
 * Chooses promotions, opens them and reports the player's answers. Available joins the remote
 * lists with the events and products that the player can have now, and both the list for the
 * player and the automatic choice start from it. Whatever is chosen goes through Open, which picks
 * the popup by type. Two members carry state between calls: activePromos holds the promotions that
 * the player is paging through and is emptied when an event or offer opens by itself, and
 * m_offered holds the products still waiting for OnAnswered.
 */
#include "screens/promotions/PromotionEvent.h"

#include "core/balancing/GameVariables.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "player/save/TutorialProgressionData.h"
#include "screens/events/PanelPopupNewsEvent.h"
#include "screens/news/PanelPopupNewsUpdate.h"
#include "screens/promotions/MoreGamesPromotion.h"
#include "screens/promotions/PanelPromotionPopUpHandler.h"
#include "screens/store/PanelMenuStore.h"
#include "services/analytics/Reports.h"
#include "services/platform/Device.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

PromotionEvent& PromotionEvent::Current()
{
    // Created on the heap and never deleted, so the reference stays valid even while other static
    // objects are being destroyed at exit.
    static PromotionEvent& none = *new PromotionEvent;
    auto* promotions = GameManager::Manager<PromotionEvent>();
    return promotions ? *promotions : none;
}

// --- The available promotions

/// Returns the promoted event. Each time that the calendar repeats an event, a new number is added to its name, so the
/// numbers are ignored here.
static EventManager::EventPtr EventOf(const Promotion& promotion)
{
    // The underscore keeps longer names apart: "ThreeTowns" matches "ThreeTowns" and
    // "ThreeTowns_2", but not "ThreeTownsNorth".
    const auto isIt = [&](const EventManager::EventPtr& event) {
        return event->AwaitsPlayer() &&
               (event->league->id == promotion.Subject || event->league->id.starts_with(promotion.Subject + "_"));
    };
    const EventManager::Events& events = EventManager::Current().All();
    const auto event = std::ranges::find_if(events, isIt);
    return event == events.end() ? nullptr : *event;
}

/// Returns the promoted product from the store, or from an offer that is open to the player.
static std::vector<StoreDataItem> ProductOf(const Promotion& promotion)
{
    // The store goes first. A product that is missing there, not valid or already subscribed to
    // can still come from an active offer. An empty result makes Available drop the promotion.
    const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(promotion.Subject);
    if (product && product->GetItemValid() && !product->IsSubscribed()) return {*product};
    std::optional<StoreDataItem> offered = OfferManager::Instance().GetActiveIngameOfferByProductId(promotion.Subject);
    return offered ? std::vector{std::move(*offered)} : std::vector<StoreDataItem>();
}

static std::vector<Promotion> Available()
{
    const int64_t now = GameManager::TimeInSeconds();
    std::vector<Promotion> promos;
    // Below the unlock level the list of events isn't even read, so only offers remain.
    if (PlayerData::Level() >= GameVariables::Instance().PvEEventUnlockLevel)
        for (Promotion& event : Promotion::Load(ePromotionType::EVENT))
            if ((event.m_EventData = EventOf(event))) promos.push_back(std::move(event));
    for (Promotion& offer : Promotion::Load(ePromotionType::OFFER))
        if (!(offer.m_StoreDataItems = ProductOf(offer)).empty()) promos.push_back(std::move(offer));
    std::erase_if(promos, [now](const Promotion& each) { return !each.IsInRange(now); });
    // The sort is stable and events were added first, so an event comes before an offer of equal
    // priority.
    std::ranges::stable_sort(promos, {}, &Promotion::Priority);
    return promos;
}

std::vector<Promotion> PromotionEvent::GetAvailablePromos()
{
    constexpr size_t most = 15;
    std::vector<Promotion> promos = Available();
    // Cuts after sorting, so the least important promotions are the ones that drop out. The min is
    // needed because resize would otherwise fill a shorter list with empty promotions.
    promos.resize(std::min(promos.size(), most));
    return promos;
}

// --- Promotions that open by themselves

static bool KnowsBasics() { return TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1); }

bool PromotionEvent::ShowAvailableNewPromotion()
{
    const std::vector<Promotion> all = Promotion::Load(ePromotionType::WHATS_NEW);
    const auto news = std::ranges::find_if(all, [now = GameManager::TimeInSeconds()](const Promotion& each) {
        // A promotion without a Subject suits whichever version is running; otherwise the build
        // version has to match exactly.
        const bool isOfThisVersion = each.Subject.empty() || each.Subject == Device::BuildVersion();
        return isOfThisVersion && each.IsDue(now);
    });
    if (!KnowsBasics() || news == all.end()) return false;
    Open(*news);
    return true;
}

bool PromotionEvent::ShowAvailablePriorityPromotion()
{
    const std::vector<Promotion> all = Available();
    const auto due = std::ranges::find_if(all, [now = GameManager::TimeInSeconds()](const Promotion& each) {
        // What OfferManager has already shown doesn't open by itself again, but it stays in
        // GetAvailablePromos for the player to find.
        return each.IsDue(now) && !OfferManager::Instance().HasShown(each.Subject);
    });
    if (!KnowsBasics() || due == all.end()) return false;
    // Emptied before Open, because ReportAction takes an empty list as the sign that the promotion
    // opened by itself.
    activePromos.clear();
    Open(*due);
    return true;
}

// --- One after another

bool PromotionEvent::ShowActivePromotion(std::vector<Promotion> promos, size_t index)
{
    activePromos = std::move(promos);
    if (activePromos.empty()) return false;
    // The check for an empty list has to come first, since size() - 1 would wrap around to a huge
    // number. An index past the end leads to the last promotion.
    promoIndex = std::min(index, activePromos.size() - 1);
    // The arrows have to be listening before Open, since they belong to the first popup that opens
    // afterwards.
    PanelPromotionPopUpHandler::ShowPopupHandler();
    Open(activePromos[promoIndex]);
    return true;
}

void PromotionEvent::ShowNextPromotion(int direction)
{
    if (activePromos.empty()) return;
    const size_t count = activePromos.size();
    // Adding count lets the step back wrap around in unsigned arithmetic. With 3 promotions at
    // index 0 and direction -1, the sum is 2, so the last one follows. From index 2 with direction
    // 1 it is 6, which gives 0.
    const size_t next = (promoIndex + count + static_cast<size_t>(direction)) % count;
    // The old popup closes before the next promotion enables the arrows again, since its closing
    // disables them. activePromos is still filled here, so an answer reported during the closing
    // counts as given while paging.
    PopupManager::GetInstance()->AttemptClosePopup();
    ShowActivePromotion(std::move(activePromos), next);
}

void PromotionEvent::Open(const Promotion& promotion)
{
    switch (promotion.PromoType) {
    case ePromotionType::WHATS_NEW:
        Popups::Open<PanelPopupNewsUpdate>("WhatsNew", promotion.ImageURL, promotion.DescriptionStr);
        break;
    case ePromotionType::EVENT:
        PanelPopupNewsEvent::Promote(promotion.m_EventData, promotion.DescriptionStr);
        break;
    case ePromotionType::MORE_GAMES:
        // returns before CountAppearance, since MoreGamesPromotion counts how often another game's promotion has
        // appeared
        return MoreGamesPromotion::Open(promotion);
    default:
        // Stored before the store panel opens, so that Shows already knows the products by then.
        m_offered = promotion.m_StoreDataItems;
        PanelMenuStore::OnOffer(m_offered);
        for (const StoreDataItem& offer : m_offered) ReportAction(offer, "Appear", offer.GetItemCost().Type);
    }
    // Reached also when the player pages to an event or offer, so those views count towards
    // AppearingCount too. With a limit of 2, two views by either way stop it from opening by
    // itself.
    promotion.CountAppearance();
}

// --- What the player does with the offers

void PromotionEvent::ReportAction(const StoreDataItem& offer, const char* action, eCurrency currency) const
{
    Reports::Record("OnOffer_Pop_Up", {{"product", offer},
                                       {"action", action},
                                       {"place", promoIndex + 1},
                                       {"isByItself", activePromos.empty()},
                                       {"currency", currency}});
}

bool PromotionEvent::Shows(const StoreDataItem& product) const
{
    return std::ranges::find(m_offered, product.m_ItemID, &StoreDataItem::m_ItemID) != m_offered.end();
}

void PromotionEvent::OnAnswered(const StoreDataItem& product, bool isBought)
{
    if (!Shows(product)) return;
    // One answer settles the whole promotion: if several products were offered, the others no
    // longer count as shown, and a second call for the same product reports nothing.
    m_offered.clear();
    const eCurrency currency = isBought ? product.GetItemCost().Type : eCurrency::None;
    ReportAction(product, isBought ? "Buy" : "Cancel", currency);
    // beside the report above: if the player opened the offer on the home screen, it is reported as an offer there
    if (!activePromos.empty())
        Reports::Record("OnHome_Offer", {{"product", product}, {"isBought", isBought}, {"currency", currency}});
}
