/*
 * Passes registrations, levels, advert revenue and purchases with real money on to Singular and
 * AppsFlyer. Start connects the handlers once and keeps the connections until the program ends.
 * The end of the game's initialization and each change of the consent both lead to StartVendors,
 * which starts the services as soon as both conditions hold, whichever is met last.
 */
#include "game/vendors/SingularSDKManager.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/vendors/LessonSteps.h"
#include "player/PlayerData.h"
#include "services/ads/AdVendor.h"
#include "services/analytics/Consent.h"
#include "services/remotedata/PluginsManager.h"
#include "services/vendors/QVAppsFlyer.h"
#include "services/vendors/QVSingularSDK.h"
#include "shop/StoreDataItem.h"
#include "shop/Till.h"

namespace {

/// Starts the two services that measure where players come from, once the player is known and has given consent.
void StartVendors()
{
    // Remembers the start between calls, so that a repeated signal doesn't start the services
    // again.
    static bool wasStarted = false;
    if (!Consent::IsGiven()) wasStarted = false; // the player has withdrawn the consent, which stopped the services
    if (wasStarted || !Consent::IsGiven() || !GameManager::IsInitializationComplete()) return;
    wasStarted = true;
    QVSingularSDK::Initialize();
    // This switch turns off only the second service; the first is already running by now.
    if (Text::EqualsIgnoringCase(PluginsManager::GetVariableValue("DISABLE_APPSFLYER_SDK"), "true")) return;
    QVAppsFlyer::Initialize();
    if (QV_AsyncMultiplayer::IsInitialized()) QVAppsFlyer::SendLoginEvent();
}

void PassOnLevel(int, int level)
{
    // Only the first service also gets the experience.
    QVAppsFlyer::LevelAchievedEvent(level, PlayerData::Current().m_XpLevels.m_CurrentXp);
    QVSingularSDK::LevelAchievedEvent(level);
}

/// Reports only purchases with real money.
void TellOfPurchase(const StoreDataItem& product, int)
{
    if (product.GetItemCost().Type != eCurrency::InApp) return;
    // The price is the amount that the player last spent, not one taken from the product, so it
    // must be set before this signal. The order's id keeps its default.
    const PurchaseDetails purchase{.productId = product.m_ItemID,
                                   .currencyCode = "USD",
                                   .price = PlayerData::Current().m_lastAmountSpent,
                                   .isSubscription = product.m_SubscriptionDays > 0};
    QVAppsFlyer::LogPurchaseEvent(purchase.productId, purchase.currencyCode, purchase.price, purchase.orderId);
    QVSingularSDK::InAppPurchaseEvent(purchase);
}

void ReportAdvertRevenue(const AdsImpressionData& advert)
{
    QVAppsFlyer::LogIronsourceAdRevenue(advert);
    QVSingularSDK::AdRevenueIronsource(advert.Revenue);
}

}

void SingularSDKManager::Start()
{
    // Never deleted, so the connections aren't taken apart while the program exits. A filled list
    // also shows that Start has already run.
    static auto& follows = *new std::vector<Connection>;
    if (!follows.empty()) return;
    follows.push_back(GameManager::OnGameInitializationCompleted.Connect(StartVendors));
    follows.push_back(Consent::OnChanged.Connect([](Consent::Answer) { StartVendors(); }));
    follows.push_back(QV_AsyncMultiplayer::OnCreateLoginSuccessEvent.Connect(
        [](const auto&, const auto&) { QVAppsFlyer::SendCompleteRegistrationEvent("Custom"); }));
    follows.push_back(XpLevels::OnLevelsGained.Connect(PassOnLevel));
    follows.push_back(AdVendor::OnEarned.Connect(ReportAdvertRevenue));
    LessonSteps::Start();
    follows.push_back(Till::OnStoreItemPurchaseSuccessEvent.Connect(TellOfPurchase));
}
