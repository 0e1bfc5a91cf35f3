#include "services/vendors/QVAppsFlyer.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/data/Text.h"
#include "services/ads/AdVendor.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/ServiceSettings.h"
#include "services/vendors/VendorSdk.h"

#include <algorithm>

static VendorSdk& Sdk() { return VendorSdk::Of(eVendor::ATTRIBUTION); }
static void Send(const char* event, const Json::Members& values) { Sdk().Call(eVendorCall::EVENT, event, values); }

void QVAppsFlyer::Initialize()
{
    Sdk().Call(eVendorCall::START, {},
               {{"appsFlyerDevKey", ServiceSettings::Get().attributionKey},
                {"appId", DeviceInfoManager::GetBundleIdentifier()},
                // all three are true: this function is only called if the player has agreed to the use of their data
                {"IsGDPRApplicable", true},
                {"HasConsentForDataUsage", true},
                {"HasConsentForAdsPersonalization", true}});
}

void QVAppsFlyer::SendLoginEvent() { Send("af_login", {{"DeviceID", DeviceInfoManager::GetDeviceUniqueIdentifier()}}); }
void QVAppsFlyer::SendCompleteRegistrationEvent(const std::string& loginType)
{
    Send("af_complete_registration", {{"af_registration_method", loginType}});
}
void QVAppsFlyer::LevelAchievedEvent(int level, int64_t score)
{
    Send("af_level_achieved", {{"af_level", std::to_string(level)}, {"af_score", std::to_string(score)}});
}
void QVAppsFlyer::TutorialCompleteEvent(const std::string& id)
{
    Send("af_tutorial_completion", {{"af_success", "true"}, {"af_tutorial_id", id}, {"af_content", id}});
}

void QVAppsFlyer::LogPurchaseEvent(const std::string& productId, const std::string& currency, double price,
                                   const std::string& orderId)
{
    const std::string amount = Text::Exact(price);
    Send(Engine::isDevelopmentBuild ? "af_purchase_sandbox" : "af_purchase", {{"af_currency", currency},
                                                                              {"af_price", amount},
                                                                              {"af_quantity", "1"},
                                                                              {"af_revenue", amount},
                                                                              {"af_content_id", productId},
                                                                              {"af_content_type", productId},
                                                                              {"af_order_id", orderId}});
}

/// Returns the service's name for the advertising network.
static std::string MediationNetworkOf(const std::string& name)
{
    const std::string known = Text::ToLower(name);
    for (const char* network : {"ironsource", "engineads", "admob", "applovin", "chartboost"})
        if (known == network) return known;
    return "custom";
}

void QVAppsFlyer::LogIronsourceAdRevenue(const AdsImpressionData& impression)
{
    if (impression.AdNetwork.empty()) return;
    Sdk().Call(eVendorCall::AD_REVENUE, "ironsource",
               {{"mediation", MediationNetworkOf(impression.AdNetwork)},
                {"currency", "USD"},
                {"revenue", impression.Revenue},
                {"country", impression.Country},
                {"ad_unit", impression.InstanceId},
                {"ad_type", impression.AdUnit},
                {"placement", impression.Placement}});
}
