#include "shop/offers/OfferManager.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/QVAsyncTimer.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "services/logging/GameLog.h"
#include "services/pricing/PricingItem.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/CoolDown.h"
#include "shop/OfferDay.h"
#include "shop/StoreExtras.h"
#include "shop/Till.h"

#include <cmath>
#include <memory>

static constexpr const char* ProductPurchaseCount = "ProductPurchaseCount";

static bool IsOn(const char* variable) { return GameBalancingPlugin::GetVariableValue(variable, 0) == 1; }
static int64_t Now() { return GameManager::TimeInSeconds(); }
static int Session() { return PlayerData::Current().m_sessionCount; }
/// Whether the player has finished the tutorial, after which offers begin.
static bool HasFinishedTutorial()
{
    return GameManager::m_instance && TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
}

void DailyOfferItem::Describe(Fields& f) { MEMBERS(f, m_StoreDataItem, m_Day, m_showInNewsFeed); }

// --- The manager

static std::unique_ptr<OfferManager>& Running()
{
    static auto& instance = *new std::unique_ptr<OfferManager>;
    return instance;
}
OfferManager& OfferManager::Instance()
{
    if (!Running()) Running().reset(new OfferManager);
    return *Running();
}
void OfferManager::Reset() { Running() = nullptr; }

/// Whether the offer has more than two products. Two can be shown, of which the player chooses one.
static bool HasTooMany(const IngameOfferItem& offer)
{
    constexpr size_t most = 2;
    const size_t count = offer.m_lstStoreDataItem.size();
    if (count > most)
        GameLog::Warn(Text::Format("Offer {0} is left out: it has {1} products, and {2} can be shown", offer.m_OfferId,
                                   count, most));
    return count > most;
}

OfferManager::OfferManager()
{
    if (IsOn("ENABLE_INGAME_OFFERS")) m_offers.Load();
    std::erase_if(m_offers.All(), HasTooMany);
    DelayFollowers();
    if (IsOn("ENABLE_DAILY_OFFERS")) m_dailyOffers.Load();
    for (const std::string& entry : Text::SplitWithoutEmpty(PlayerPrefsManager::GetString(ProductPurchaseCount), "|"))
        if (std::vector<std::string> parts = Text::Split(entry, ":"); parts.size() > 1)
            m_DicProductPurchaseCount[Text::Trim(parts[0])] = Text::ToInt(parts[1]).value_or(0);
    m_purchases = Till::OnStoreItemPurchaseSuccessEvent.Connect(
        [this](const StoreDataItem& product, int count) { RecordPurchase(product, count); });
}

bool OfferManager::IsOfFirstDay(const std::string& productId) const
{
    return std::ranges::any_of(m_offers, [&](const IngameOfferItem& offer) {
        return offer.m_OfferPlacement == eIngameOfferPlacement::FTUE_END && !productId.empty() &&
               offer.ProductId() == productId;
    });
}

/// Some offers appear after the player has bought the offer of the first day, or has let it expire. Sets how many
/// sessions later they appear, as the remote variables say.
void OfferManager::DelayFollowers()
{
    using enum eIngameOfferPlacement;
    for (IngameOfferItem& offer : m_offers.All()) {
        const char* delay = offer.m_OfferPlacement == PURCHASED ? "STARTER_PACK_PURCHASED_OFFER_SESSION_DELAY"
                            : offer.m_OfferPlacement == EXPIRED ? "STARTER_PACK_EXPIRED_OFFER_SESSION_DELAY"
                                                                : nullptr;
        if (!delay || !IsOfFirstDay(offer.m_PurchasedProductId)) continue;
        int sessions = GameBalancingPlugin::GetVariableValue(delay, 0);
        if (sessions > 0) offer.m_ShowAfterSessions = sessions;
    }
}

OfferSaveData& OfferManager::Saved() { return PlayerProgressionData::Current().m_OfferData; }

void OfferManager::RecordPurchase(const StoreDataItem& product, int count)
{
    if (product.m_devPayload == "daily") Saved().m_dailyOfferPurchaseDate = std::to_string(OfferDay::Today());
    for (auto& [id, record] : Saved().m_ActiveIngameOffers)
        if (const IngameOfferItem* offer = Find(id); offer && offer->Payload() == product.m_devPayload)
            record.isPuchased = true;
    m_DicProductPurchaseCount[product.m_ItemID] += count;
    std::vector<std::string> entries;
    for (const auto& [id, bought] : m_DicProductPurchaseCount) entries.push_back(id + ":" + std::to_string(bought));
    PlayerPrefsManager::SetString(ProductPurchaseCount, Text::Join(entries, "|"));
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

bool OfferManager::HasPurchasedProduct(const std::string& productId) const
{
    auto bought = m_DicProductPurchaseCount.find(productId);
    return (bought != m_DicProductPurchaseCount.end() && bought->second > 0) ||
           PlayerProgressionData::Current().m_StoreData.HasEverPurchased(productId);
}

std::optional<eIngameOfferPlacement> OfferManager::PlacementOf(int offerId) const
{
    const IngameOfferItem* offer = Find(offerId);
    return offer ? std::optional(offer->m_OfferPlacement) : std::nullopt;
}

// --- The products of an offer

static bool IsSoldOut(const StoreDataItem& product) { return product.PurchasesLeft() == 0; }

/// Prepares a product for sale in an offer: sets the offer's end time and payload. Absent if the product isn't for
/// sale.
static std::optional<StoreDataItem> Prepared(StoreDataItem product, int64_t until, const std::string& payload)
{
    std::shared_ptr<PricingItem> entry = product.PriceEntry();
    if (!entry || !entry->isOnSale || !StoreExtras::Apply(product, *entry) || IsSoldOut(product)) return std::nullopt;
    product.m_eItemTimerType = until > 0 ? eItemTimerType::VISIBILITY : eItemTimerType::NONE;
    product.m_ReleaseTime = -1;
    product.m_StartTime = 0;
    product.m_EndTime = until;
    product.m_devPayload = payload;
    return product;
}

/// Returns the products that the offer sells: one, or two from which the player chooses. Empty if one of them isn't for
/// sale.
static std::vector<StoreDataItem> ProductsOf(const IngameOfferItem& offer, int64_t until)
{
    std::vector<StoreDataItem> products;
    for (const StoreDataItem& product : offer.m_lstStoreDataItem) {
        std::optional<StoreDataItem> prepared = Prepared(product, until, offer.Payload());
        if (!prepared) return {};
        products.push_back(std::move(*prepared));
    }
    return products;
}

// --- When an offer may begin, and when it is shown

bool OfferManager::HasRunInVain(const std::string& productId) const
{
    return !HasPurchasedProduct(productId) && std::ranges::any_of(m_offers, [&](const IngameOfferItem& offer) {
        const ActiveIngameOfferItem* record = Saved().Get(offer.m_OfferId);
        return offer.ProductId() == productId && record && !record->isOfferActive;
    });
}

bool OfferManager::IsPlaced(const IngameOfferItem& offer, const OfferMoment& moment) const
{
    using enum eIngameOfferPlacement;
    if (offer.m_OfferPlacement != moment.placement || !offer.FitsMoment(moment)) return false;
    bool followsPurchase =
        moment.placement == PURCHASED || (moment.placement == LAYERED_HOME_SCREEN && !offer.m_isOfferNotPurchased);
    if (followsPurchase) return HasPurchasedProduct(offer.m_PurchasedProductId);
    bool followsNone = moment.placement == EXPIRED || moment.placement == LAYERED_HOME_SCREEN;
    return !followsNone || HasRunInVain(offer.m_PurchasedProductId);
}

/// Returns whether the offer appears in this session of the game: some offers only appear in every second or third
/// session, for example. The offer's time starts when it is first seen.
static bool BeginInItsSession(const IngameOfferItem& offer, ActiveIngameOfferItem& record)
{
    int sessions = Session() - record.treggeredSessionNo;
    if (offer.m_SessionFreq > 1 && sessions % offer.m_SessionFreq != 0) return false;
    if (offer.m_ShowAfterSessions < 1) return true;
    if (sessions == 0 && record.triggerCount == 0) record.triggeredTimeInSecs = Now();
    return sessions == 0;
}

/// Whether the offer is in its active hours, which alternate with pauses.
static bool IsItsHour(const IngameOfferItem& offer, const ActiveIngameOfferItem& record)
{
    double cycle = static_cast<double>(offer.m_ActiveHrs + offer.m_CoolDownHrs) * 3600.0;
    return offer.m_ActiveHrs <= 0.0f || std::fmod(static_cast<double>(Now() - record.triggeredTimeInSecs), cycle) <=
                                            static_cast<double>(offer.m_ActiveHrs) * 3600.0;
}

bool OfferManager::CanShow(const IngameOfferItem& offer) const
{
    ActiveIngameOfferItem* record = Saved().Get(offer.m_OfferId);
    bool isRunning = record && record->isOfferActive && Session() >= record->treggeredSessionNo;
    return isRunning && !GetStoreDataItem(offer.m_OfferId).empty() && BeginInItsSession(offer, *record) &&
           IsItsHour(offer, *record) && offer.IsForPlayer() &&
           (offer.m_Count < 1 || record->triggerCount < offer.m_Count);
}

/// Whether the offer's products are for sale, and the player is eligible.
bool OfferManager::MayBegin(const IngameOfferItem& offer)
{
    return !ProductsOf(offer, 0).empty() && offer.IsForPlayer();
}

/// Restarts an offer that has ended, and returns whether it did. An offer may only return a limited number of times,
/// and some offers only at every second or third opportunity, for example.
bool OfferManager::TryRestart(const IngameOfferItem& offer) const
{
    ActiveIngameOfferItem* record = Saved().Get(offer.m_OfferId);
    if (!record || record->isOfferActive || !MayBegin(offer)) return false;
    if (offer.m_maxLifeTimeCount > 0 && record->lifeTimeCounter >= offer.m_maxLifeTimeCount) return false;
    bool skips = offer.m_lifeTimeFrequency > 1 && record->lifeTimeFrequecyCount % offer.m_lifeTimeFrequency != 0;
    if (!skips) {
        Begin(offer, *record, Session());
        return true;
    }
    ++record->lifeTimeFrequecyCount;
    // Saves how many opportunities the offer has let pass. Otherwise, it would never return for players who always play
    // for a short time only.
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    return false;
}

/// Begins an offer that the player has never had, if it is for this player. Returns whether it can be shown now: some
/// offers wait for a later session.
bool OfferManager::TryBegin(const IngameOfferItem& offer) const
{
    if (Saved().Get(offer.m_OfferId) || !MayBegin(offer)) return false;
    Begin(offer, Saved().Add(offer.m_OfferId), Session() + std::max(offer.m_ShowAfterSessions, 0));
    return offer.m_ShowAfterSessions < 1;
}

void OfferManager::Begin(const IngameOfferItem& offer, ActiveIngameOfferItem& record, int fromSession) const
{
    record = {.offerId = offer.m_OfferId,
              .triggeredTimeInSecs = Now(),
              .treggeredSessionNo = fromSession,
              .isOfferActive = true,
              .lifeTimeCounter = record.lifeTimeCounter + 1,
              .lifeTimeFrequecyCount = record.lifeTimeFrequecyCount + 1};
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

// --- When an offer ends

/// Whether the player has accepted the offer and thereby bought a subscription that still gives something every day.
bool OfferManager::IsStillGiving(const IngameOfferItem& offer, const ActiveIngameOfferItem& record) const
{
    const SavedSubscription* bought =
        record.isPuchased ? PlayerProgressionData::Subscription(offer.ProductId()) : nullptr;
    return bought && !bought->isStoreSubscription && bought->GetStatus(Now()) != eSubscriptionState::INACTIVE;
}

/// Ends offers whose time is over. An offer may have begun while the clock was ahead, and so have a beginning in the
/// future. It then begins now instead: otherwise, it would run for much too long.
void OfferManager::EndExpired()
{
    bool hasEnded = false;
    for (auto& [id, record] : Saved().m_ActiveIngameOffers) {
        if (record.isOfferActive && QVAsyncTimer::CorrectExpiry(record.triggeredTimeInSecs, record.triggeredBefore, 0))
            PlayerSaveData::MarkDirty(eSave::PROGRESSION);
        const IngameOfferItem* offer = Find(id);
        int64_t end = record.triggeredTimeInSecs + ToInt((offer ? offer->m_DurationHrs : 0.0f) * 3600.0f);
        bool waits = offer && Session() < record.treggeredSessionNo;
        if (!record.isOfferActive || waits || Now() < end || (offer && IsStillGiving(*offer, record))) continue;
        record = {.offerId = id,
                  .lifeTimeCounter = record.lifeTimeCounter,
                  .lifeTimeFrequecyCount = record.lifeTimeFrequecyCount};
        hasEnded = true;
    }
    if (!hasEnded) return;
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    AttemptOffer({.placement = eIngameOfferPlacement::EXPIRED});
}

// --- Choosing

std::vector<StoreDataItem> OfferManager::GetStoreDataItem(int offerId) const
{
    const IngameOfferItem* offer = Find(offerId);
    const ActiveIngameOfferItem* record = Saved().Get(offerId);
    if (!HasFinishedTutorial() || !offer || !record || record->isPuchased) return {};
    int64_t seconds = ToInt(offer->m_DurationHrs * 3600.0f);
    return ProductsOf(*offer, seconds > 0 ? record->triggeredTimeInSecs + seconds : 0);
}

/// Returns the offers to show at this moment: those that run. If there are none, begins those that may return; if there
/// are none either, begins new ones.
std::vector<int> OfferManager::GetIngameOffers(const OfferMoment& moment)
{
    if (!HasFinishedTutorial()) return {};
    EndExpired();
    std::vector<const IngameOfferItem*> placed;
    for (const IngameOfferItem& offer : m_offers)
        if (IsPlaced(offer, moment)) placed.push_back(&offer);
    for (auto isTaken : {&OfferManager::CanShow, &OfferManager::TryRestart, &OfferManager::TryBegin}) {
        std::vector<int> taken;
        for (const IngameOfferItem* offer : placed)
            if ((this->*isTaken)(*offer)) taken.push_back(offer->m_OfferId);
        // The store lists all running offers, so none is chosen here.
        bool isListed = moment.placement == eIngameOfferPlacement::STORE;
        if (!taken.empty() && !isListed) return Shown(std::move(taken));
    }
    return {};
}

std::vector<int> OfferManager::Shown(std::vector<int> offers) const
{
    constexpr size_t most = 3;
    std::ranges::stable_sort(offers, std::less<>(),
                             [this](int id) { return Find(id)->m_lstStoreDataItem.front().PriceEntry()->itemOrder; });
    if (offers.size() > most) offers.resize(most);
    for (int id : offers) ++Saved().Get(id)->triggerCount;
    return offers;
}

std::vector<int> OfferManager::GetAllActiveIngameOffer()
{
    EndExpired();
    std::vector<int> all;
    for (const auto& [id, record] : Saved().m_ActiveIngameOffers)
        if (record.isOfferActive && Session() >= record.treggeredSessionNo && !GetStoreDataItem(id).empty())
            all.push_back(id);
    return all;
}

std::vector<StoreDataItem> OfferManager::GetStoreOffers()
{
    std::vector<StoreDataItem> offers;
    if (std::optional<StoreDataItem> todays = GetTodaysOffer()) offers.push_back(std::move(*todays));
    for (int id : GetAllActiveIngameOffer())
        if (std::vector<StoreDataItem> products = GetStoreDataItem(id); products.size() == 1)
            offers.push_back(std::move(products[0]));
    for (const auto& [id, record] : Saved().m_ActiveIngameOffers)
        if (const IngameOfferItem* offer = Find(id); offer && IsStillGiving(*offer, record))
            offers.push_back(offer->m_lstStoreDataItem.front());
    return offers;
}

std::optional<StoreDataItem> OfferManager::GetActiveIngameOfferByProductId(const std::string& productId)
{
    for (int id : GetAllActiveIngameOffer())
        if (std::vector<StoreDataItem> products = GetStoreDataItem(id);
            products.size() == 1 && products[0].m_ItemID == productId)
            return products[0];
    return std::nullopt;
}

std::optional<OfferManager::StarterOffer> OfferManager::GetStarterOffer()
{
    using enum eIngameOfferPlacement;
    const std::vector<int> running = GetAllActiveIngameOffer();
    for (eIngameOfferPlacement placement : {FTUE_END, PURCHASED, EXPIRED})
        for (int id : running) {
            const IngameOfferItem& offer = *Find(id);
            const bool isIt = placement == FTUE_END || IsOfFirstDay(offer.m_PurchasedProductId);
            if (offer.m_OfferPlacement != placement || !isIt) continue;
            std::vector<StoreDataItem> products = GetStoreDataItem(id);
            if (products.size() == 1) return StarterOffer{std::move(products[0]), placement, offer.m_ImageUrl};
        }
    return std::nullopt;
}

std::optional<OfferManager::RunTime> OfferManager::GetStarterPackTime() const
{
    for (const IngameOfferItem& offer : m_offers) {
        const ActiveIngameOfferItem* record =
            offer.m_OfferPlacement == eIngameOfferPlacement::FTUE_END ? Saved().Get(offer.m_OfferId) : nullptr;
        if (!record || !record->isOfferActive || record->isPuchased) continue;
        const RunTime time{Now() - record->triggeredTimeInSecs, ToInt(offer.m_DurationHrs * 3600.0f)};
        if (time.passed >= 0 && time.passed < time.whole) return time;
    }
    return std::nullopt;
}

bool OfferManager::IsAnyOfferAvailable() { return GetTodaysOffer() || !GetAllActiveIngameOffer().empty(); }

static CoolDown BetweenOffers()
{
    return {"INGAME_OFFER_TIME", int64_t{GameBalancingPlugin::GetVariableValue("INGAME_OFFERS_PAUSE_MINS", 0)} * 60};
}

bool OfferManager::MayInterrupt() { return BetweenOffers().IsOver(Now()); }
void OfferManager::StartPauseBetweenOffers() { BetweenOffers().Begin(Now()); }

/// Whether an offer at this placement can wait for another time: the player always returns to the home screen, but
/// other moments don't come again.
static bool ComesAgain(eIngameOfferPlacement placement)
{
    using enum eIngameOfferPlacement;
    return placement == HOME_SCREEN || placement == LAYERED_HOME_SCREEN || placement == FTUE_END ||
           placement == PURCHASED || placement == EXPIRED;
}

/// Shows the offer. Returns false if this would be too soon or too often; the offer has begun even so, and the store
/// lists it.
bool OfferManager::Show(int offerId, bool isAskedFor)
{
    const int mostInRun = GameBalancingPlugin::GetVariableValue("MAX_INGAME_OFFERS_PER_SESSION", 10);
    if ((!isAskedFor && !MayInterrupt()) || ++IngameOfferCount > mostInRun) return false;
    const std::vector<StoreDataItem> products = GetStoreDataItem(offerId);
    if (products.size() == 1) m_shownAlone.insert(products.front().m_ItemID);
    OnOffer(products);
    StartPauseBetweenOffers();
    return true;
}

bool OfferManager::AttemptOffer(const OfferMoment& moment)
{
    using enum eIngameOfferPlacement;
    const bool isAskedFor = moment.placement == EVENT_CHARACTER_UPSALE || moment.placement == PVP_CHARACTER_UPSALE;
    if (ComesAgain(moment.placement) && !MayInterrupt()) return false;
    bool isShown = false;
    for (int id : GetIngameOffers(moment)) isShown |= Show(id, isAskedFor);
    return isShown;
}

bool OfferManager::AttemptSingleOffer(const std::vector<OfferMoment>& moments)
{
    std::vector<int> offers;
    for (const OfferMoment& moment : moments)
        if (const std::vector<int> fitting = GetIngameOffers(moment); !fitting.empty())
            offers.push_back(fitting.front());
    return offers.size() == 1 && Show(offers.front(), false);
}

// --- The day's offer

bool OfferManager::IsTodaysOfferNews() const
{
    const DailyOfferItem* offer = m_dailyOffers.Find(&DailyOfferItem::m_Day, OfferDay::DayOfWeek());
    return offer && offer->m_showInNewsFeed;
}

std::optional<StoreDataItem> OfferManager::GetTodaysOffer() const
{
    const DailyOfferItem* offer = m_dailyOffers.Find(&DailyOfferItem::m_Day, OfferDay::DayOfWeek());
    bool isBought = Saved().m_dailyOfferPurchaseDate == std::to_string(OfferDay::Today());
    if (!HasFinishedTutorial() || !offer || isBought) return std::nullopt;
    std::optional<StoreDataItem> product = Prepared(offer->m_StoreDataItem, Now() + OfferDay::SecondsLeft(), "daily");
    bool isForPlayer = product && GameManager::GetInstallDays() >= product->m_InstallDaysMin;
    return isForPlayer ? product : std::nullopt;
}
