#include "shop/offers/QVOssineManager.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/PlayerWallet.h"
#include "player/rewards/LootOpening.h"
#include "services/analytics/Consent.h"
#include "services/logging/GameLog.h"
#include "services/scoring/OssineScoringRunner.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "shop/StoreDataItem.h"
#include "shop/offers/OfferManager.h"
#include "shop/offers/OssineStarterOffers.h"

#include <algorithm>

constexpr const char* STARTER_OFFER_KEY = "OSSINE_STARTER_OFFER";
// preference that stores which pack the service has chosen, or "fallback"
constexpr const char* STARTER_ARM_KEY = "OSSINE_STARTER_ARM";
constexpr const char* STARTER_TRIGGER_KEY = "OSSINE_STARTER_TRIGGER";
constexpr const char* STARTER_PRICE_KEY = "OSSINE_STARTER_PRICE_USD";
constexpr const char* STARTER_PACK_PENDING_KEY = "STARTER_PACK_OSSINE_PENDING2";

static const OssineStarterOffers::Pack* StoredOffer()
{
    return OssineStarterOffers::Find(PlayerPrefsManager::GetString(STARTER_OFFER_KEY));
}

/// Whether the player was new at the first start with this feature. Decided only once: players of earlier builds aren't
/// new.
static bool IsNewInstall()
{
    constexpr const char* OSSINE_ELIGIBLE_KEY = "OSSINE_ELIGIBLE";
    if (!PlayerPrefsManager::HasKey(OSSINE_ELIGIBLE_KEY))
        PlayerPrefsManager::SetInt(OSSINE_ELIGIBLE_KEY, GameManager::m_instance->m_bFirstLaunch ? 1 : -1);
    return PlayerPrefsManager::GetInt(OSSINE_ELIGIBLE_KEY) == 1;
}

void QVOssineManager::Initialize(OssineScoringRunner& runner)
{
    const OssineScoringConfig config = OssineScoringConfig::FromSettings();
    if (config.baseUrl.empty() || !IsNewInstall()) return;
    runner.Begin(config);
    const auto tell = [&runner](const auto& what) {
        if (runner.ActivityTracker) what(*runner.ActivityTracker);
    };
    m_listening.Add(LootOpening::OnLootcaseOpened, &runner, [tell](const std::string& type) {
        tell([&](OssineActivityTracker& tracker) { tracker.OnLootcaseOpened(type); });
    });
    m_listening.Add(PlayerWallet::OnCurrencyChangeEvent, &runner, [tell](eCurrency, int64_t, int64_t) {
        tell([](OssineActivityTracker& tracker) { tracker.OnVirtualCurrencyEvent(); });
    });
    m_listening.Add(OssineScoringRunner::OnScoringFinished, &runner, &QVOssineManager::OnScoringFinished);
}

/// Whether the player has ever bought a starter pack.
static bool OwnsAnyStarterPack()
{
    constexpr std::string_view old = "com.quovanegames.kravix.item_bundle.bundle_13";
    const std::string_view owned[] = {old, OssineStarterOffers::small.productId, OssineStarterOffers::large.productId};
    return std::ranges::any_of(
        owned, [](std::string_view id) { return OfferManager::Instance().HasPurchasedProduct(std::string(id)); });
}

/// Chooses the starter pack by the service's answer; without a usable answer, the small one. Each answer shows the pack
/// once more, as long as the player hasn't bought it.
void QVOssineManager::OnScoringFinished(ScoringWindow window, const ScoringResult& result)
{
    const StarterOffer& named = result.Data.Starter;
    const OssineStarterOffers::Pack* chosen = result.Ok ? OssineStarterOffers::Find(named.Offer) : nullptr;
    const OssineStarterOffers::Pack& pack = chosen ? *chosen : OssineStarterOffers::small;
    if (OwnsAnyStarterPack()) return;
    PlayerPrefsManager::SetInt(STARTER_PACK_PENDING_KEY, 1);
    if (StoredOffer()) return;
    PlayerPrefsManager::SetString(STARTER_OFFER_KEY, std::string(pack.name));
    PlayerPrefsManager::SetString(STARTER_ARM_KEY, std::string(chosen ? pack.name : "fallback"));
    PlayerPrefsManager::SetString(STARTER_TRIGGER_KEY,
                                  window == ScoringWindow::TwelveHours ? "scored_12h" : "scored_30m");
    PlayerPrefsManager::SetString(STARTER_PRICE_KEY,
                                  Text::Format("{0}", chosen && named.PriceUsd > 0.0 ? named.PriceUsd : pack.priceUsd));
    GameLog::Info("The starter pack is chosen: " + std::string(pack.name));
    OnPackChosen();
}

std::string QVOssineManager::PriceGroup()
{
    const bool isTested = StoredOffer() && GameVariables::Instance().m_StarterPackOssineScoreAB;
    return isTested ? PlayerPrefsManager::GetString(STARTER_ARM_KEY) : "";
}

bool QVOssineManager::DecidesStarterPack()
{
    const bool isScored = OssineScoringConfig::FromSettings().baseUrl.empty() ? false
                          : OssineScoringRunner::IsPending()                  ? Consent::IsGiven()
                                                                              : StoredOffer() != nullptr;
    return GameVariables::Instance().m_StarterPackOssineScoreAB && isScored && IsNewInstall();
}

bool QVOssineManager::TriggerStarterPack()
{
    const OssineStarterOffers::Pack* pack = StoredOffer();
    if (!DecidesStarterPack() || !pack || PlayerPrefsManager::GetInt(STARTER_PACK_PENDING_KEY) != 1) return false;
    const bool isShown =
        !OwnsAnyStarterPack() && OfferManager::Instance().AttemptOffer({.placement = eIngameOfferPlacement::FTUE_END,
                                                                        .level = PlayerData::Level(),
                                                                        .onlyProduct = std::string(pack->productId)});
    if (isShown || OwnsAnyStarterPack()) PlayerPrefsManager::SetInt(STARTER_PACK_PENDING_KEY, 0);
    return isShown;
}

void QVOssineManager::NotifyStorePopupShown(const StoreDataItem& product)
{
    const std::string group = PriceGroup();
    const auto isIt = [&](const OssineStarterOffers::Pack& each) { return product.m_ItemID == each.productId; };
    if (group.empty() || !(isIt(OssineStarterOffers::small) || isIt(OssineStarterOffers::large))) return;
    OnPackShown({product.m_ItemID, PlayerPrefsManager::GetString(STARTER_PRICE_KEY), group,
                 PlayerPrefsManager::GetString(STARTER_TRIGGER_KEY)});
}
