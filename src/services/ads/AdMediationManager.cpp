#include "services/ads/AdMediationManager.h"

#include "engine/data/DateTime.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Time.h"
#include "services/analytics/Consent.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

#include <algorithm>

namespace AdMediationManager {
namespace {

constexpr const char* firstLaunch = "QV_Ad_First_Launch_Date";
constexpr const char* launches = "qv_ad_monetization_user_session_count";
// Preferences with the times at which a video and an interstitial were shown last.
constexpr const char* lastVideo = "qv_ad_monetization_last_rewarded_shown_time";
constexpr const char* lastInterstitial = "qv_ad_monetization_last_interstitial_shown_time";

struct State
{
    std::vector<std::unique_ptr<AdVendor>> vendors;
    AdMediationConfig config;
    int age = -1; // the player's age; -1: not known
    Viewer (*getViewer)() = [] { return Viewer(); };
    double started = 0.0; // when the game was started, in seconds of the clock that never stops
};

State& GetState()
{
    static auto& state = *new State;
    return state;
}

/// Returns the player's country. Developers can set another one for tests.
std::string Country()
{
    const std::string wanted = GameBalancingPlugin::GetVariableValue("QV_AD_COUNTRY_TEMP");
    return wanted.empty() ? QVCountryUtil::GetCountryCode() : wanted;
}

bool HasPassed(const char* shown, int seconds)
{
    return Util::HasPassed(int64_t{1000} * seconds, QVPlayerPref::GetLong(shown, 0));
}

/// Whether enough time has passed for another advert that appears by itself.
bool MayInterrupt()
{
    const AdMonetizationKeys& keys = GetState().config.adMonetizationKeys;
    return QVPlayerPref::GetInt(launches, 0) > keys.interstitialDelayOnConsecutiveLaunch &&
           Time::RealSinceStart() - GetState().started > keys.interstitialDelayAfterLaunchInSec &&
           HasPassed(lastVideo, keys.interstitialDelayOnRewardedAdsInSec) &&
           HasPassed(lastInterstitial, keys.interstitialDelayInSec);
}

double DaysSinceFirstLaunch()
{
    const double now = static_cast<double>(DateTime::UtcNow().UnixSeconds());
    return (now - Text::ToDouble(QVPlayerPref::GetString(firstLaunch, "")).value_or(now)) / 86'400.0;
}

/// Returns the first vendor, in the placement's order, that is allowed to show an advert and has one. Null if there is
/// none.
AdVendor* ChooseVendor(AdType type, const QVAdPlacement& placement, bool mustHaveOne)
{
    for (const std::string& name : placement.sdkOrder)
        for (const std::unique_ptr<AdVendor>& vendor : GetState().vendors)
            if (Text::EqualsIgnoringCase(vendor->Name(), name) &&
                GetState().config.IsSDkEnabled(name, Country(), GetState().age) &&
                (!mustHaveOne || vendor->IsAvailable(type, placement.GetPlacementKeyForSDK(name))))
                return vendor.get();
    return nullptr;
}

AdVendor* Find(AdType type, const QVAdPlacement& placement)
{
    const Viewer viewer = GetState().getViewer();
    const TierWiseAdMonetizationConfig::Player player{Country(), DaysSinceFirstLaunch(), viewer.spent, viewer.level};
    if (!Consent::IsGiven() || placement.IsAdFrequencyReached(player.country) ||
        !GetState().config.tierWiseAdMonetizationConfig.IsTierConditionsSatisfied(type, player) ||
        (type == AdType::AD_INTERSTITIAL && !MayInterrupt()))
        return nullptr;
    return ChooseVendor(type, placement, true);
}

constexpr const char* configFile = "qv_ad_mediation_config.txt";

void ReadConfig()
{
    GetState().config = ParseRecord<AdMediationConfig>(GameBalancingPlugin::GetFileData(configFile)).ValueOr({});
}

}

void RegisterAdSDK(std::unique_ptr<AdVendor> vendor)
{
    Consent::isNeeded = true;
    std::erase_if(GetState().vendors, [&](const auto& known) { return known->Name() == vendor->Name(); });
    GetState().vendors.push_back(std::move(vendor));
}

void Clear() { GetState().vendors.clear(); }
bool HasVendor() { return !GetState().vendors.empty(); }

void Initialize(int age, Viewer (*getViewer)())
{
    if (!HasVendor()) return;
    ReadConfig();
    static const Connection follows = GameBalancingPlugin::OnFileDownloadComplete.Connect([](const std::string& file) {
        if (file == configFile) ReadConfig();
    });
    GetState().age = age;
    GetState().getViewer = getViewer;
    GetState().started = Time::RealSinceStart();
    QVPlayerPref::SetInt(launches, QVPlayerPref::GetInt(launches, 0) + 1);
    if (QVPlayerPref::GetString(firstLaunch, "").empty())
        QVPlayerPref::SetString(firstLaunch, std::to_string(DateTime::UtcNow().UnixSeconds()));
}

bool IsAdAvailable(AdType type, const std::string& placement)
{
    return HasVendor() && Find(type, GetState().config.GetPlacement(placement, type));
}

void Preload(AdType type, const std::string& name)
{
    const QVAdPlacement placement = GetState().config.GetPlacement(name, type);
    AdVendor* vendor = Consent::IsGiven() ? ChooseVendor(type, placement, false) : nullptr;
    if (vendor) vendor->Preload(type, placement.GetPlacementKeyForSDK(vendor->Name()));
}

void Show(AdType type, const std::string& name, std::function<void(bool isSeen)> answer)
{
    const QVAdPlacement placement = GetState().config.GetPlacement(name, type);
    // There is no second attempt if this vendor fails. At rest: several vendors, of which the next one could be used
    // then.
    AdVendor* vendor = Find(type, placement);
    if (!vendor) return MainThread::Post([answer = std::move(answer)] { answer(false); });
    QVPlayerPref::SetLong(type == AdType::AD_INTERSTITIAL ? lastInterstitial : lastVideo,
                          Util::GetMilliSeconds(DateTime::UtcNow()));
    // the handler of the vendor's answer shares it, so that a second answer is ignored
    auto waiting = std::make_shared<std::function<void(bool isSeen)>>(std::move(answer));
    vendor->Show(type, placement.GetPlacementKeyForSDK(vendor->Name()), [=](bool isWhole) {
        MainThread::Post([waiting, placement, isWhole] {
            const auto heard = std::exchange(*waiting, {});
            if (!heard) return;
            if (isWhole) placement.CountShown();
            heard(isWhole);
        });
    });
}

}
