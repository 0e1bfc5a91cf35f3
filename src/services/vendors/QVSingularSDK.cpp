#include "services/vendors/QVSingularSDK.h"

#include "services/utilities/ServiceSettings.h"
#include "services/vendors/VendorSdk.h"

static VendorSdk& SecondSdk() { return VendorSdk::Of(eVendor::SECOND_ATTRIBUTION); }

void QVSingularSDK::Initialize()
{
    const ServiceSettings& settings = ServiceSettings::Get();
    SecondSdk().Call(eVendorCall::START, {},
                     {{"apiKey", settings.secondAttributionKey}, {"apiSecret", settings.secondAttributionSecret}});
    SecondSdk().Call(eVendorCall::EVENT, "sng_login", {});
}

void QVSingularSDK::AdRevenueIronsource(double revenue)
{
    if (revenue > 0.0)
        SecondSdk().Call(eVendorCall::AD_REVENUE, "IronSource", {{"currency", "USD"}, {"revenue", revenue}});
}

void QVSingularSDK::InAppPurchaseEvent(const PurchaseDetails& purchase)
{
    SecondSdk().Call(eVendorCall::EVENT, purchase.isSubscription ? "sng_subscribe" : "__inapp__",
                     {{"pk", purchase.productId},
                      {"r", purchase.price},
                      {"pcc", purchase.currencyCode},
                      {"is_revenue_event", true}});
}

void QVSingularSDK::TutorialCompleteEvent(int step)
{
    SecondSdk().Call(eVendorCall::EVENT, "sng_tutorial_complete", {{"sng_attr_tutorial_id", step}});
}

void QVSingularSDK::LevelAchievedEvent(int level)
{
    SecondSdk().Call(eVendorCall::EVENT, "sng_level_achieved", {{"sng_attr_level", level}});
}
