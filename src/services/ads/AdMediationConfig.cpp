#include "services/ads/AdMediationConfig.h"

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "services/utilities/QVPlayerPref.h"

#include <algorithm>

void QVAdPlacement::Describe(Fields& f) { MEMBERS(f, name, frequencyPerDay, sdkOrder, sdkPlacementKeys); }
void AdMonetizationKeys::Describe(Fields& f)
{
    MEMBERS(f, interstitialDelayOnConsecutiveLaunch, interstitialDelayInSec, interstitialDelayOnRewardedAdsInSec,
            interstitialDelayAfterLaunchInSec);
}
void TierWiseAdMonetizationConfig::Describe(Fields& f)
{
    MEMBERS(f, countriesTierForRewardedAds, countriesTierForInterstitialAds, minDaysToShowInterstitialAds,
            minDaysToShowRewardedAds, minUserXPToShowInterstitialAds, minUserXPToShowRewardedAds,
            paidUserRangeToShowAds);
}
void AdMediationConfig::Describe(Fields& f)
{
    MEMBERS(f, shouldDisableAdSdksForAllCountries, safeAgeForChildren, sdkNotAllowedForChildrenList, enabledCountryList,
            disabledCountryList, enabledAdSdk, defaultSdkOrderForVideoRewardAds, defaultSdkOrderForInterstitialAds,
            adMonetizationKeys, enableAdSdkForCountry, disableAdSdkForCountry, placements,
            tierWiseAdMonetizationConfig);
}

static bool ContainsName(const std::vector<std::string>& names, const std::string& name)
{
    return std::ranges::any_of(names, [&](const std::string& each) { return Text::EqualsIgnoringCase(each, name); });
}

/// Returns the entry with that name, whether it is written in upper or lower case; null if there is none.
template <class Map> static auto FindIgnoringCase(const Map& map, const std::string& name)
{
    const auto found =
        std::ranges::find_if(map, [&](const auto& each) { return Text::EqualsIgnoringCase(each.first, name); });
    return found == map.end() ? nullptr : &found->second;
}

// --- How often

static std::string Today() { return std::to_string(DateTime::Now().Date().UnixSeconds()); }
static std::string DateKey(const std::string& placement) { return "QV_AD_FREQUENCY_COUNT_DATE_" + placement; }
static std::string CountKey(const std::string& placement) { return "QV_AD_FREQUENCY_COUNT_FOR_DAYS_" + placement; }
static int ShownToday(const std::string& placement)
{
    return QVPlayerPref::GetString(DateKey(placement), "") == Today() ? QVPlayerPref::GetInt(CountKey(placement), 0)
                                                                      : 0;
}

bool QVAdPlacement::IsAdFrequencyReached(const std::string& country) const
{
    const int* most = FindIgnoringCase(frequencyPerDay, country);
    if (!most) most = FindIgnoringCase(frequencyPerDay, "others");
    return most && *most > 0 && ShownToday(name) >= *most;
}

void QVAdPlacement::CountShown() const
{
    QVPlayerPref::SetInt(CountKey(name), ShownToday(name) + 1);
    QVPlayerPref::SetString(DateKey(name), Today());
}

std::string QVAdPlacement::GetPlacementKeyForSDK(const std::string& vendor) const
{
    const std::string* key = FindIgnoringCase(sdkPlacementKeys, vendor);
    return key ? *key : name;
}

// --- To whom

/// Returns the entry of the player's tier, or else the one for all other tiers; absent if neither exists.
template <class Map> static auto EntryForTier(const Map& map, const std::string& tier)
{
    const auto* value = FindIgnoringCase(map, tier);
    return value ? value : FindIgnoringCase(map, "OTHERS");
}

static bool ShowsToSpender(const TierWiseAdMonetizationConfig::Numbers* range, AdType type, int spent)
{
    const int* least = range ? FindIgnoringCase(*range, "min") : nullptr;
    const int* most = range ? FindIgnoringCase(*range, "max") : nullptr;
    if (!least || !most) return true;
    return *least <= spent && spent <= *most ? type == AdType::AD_REWARD_VIDEO : spent < *most;
}

bool TierWiseAdMonetizationConfig::IsTierConditionsSatisfied(AdType type, const Player& player) const
{
    const bool isBetween = type == AdType::AD_INTERSTITIAL;
    const Countries& tiers = isBetween ? countriesTierForInterstitialAds : countriesTierForRewardedAds;
    const auto found =
        std::ranges::find_if(tiers, [&](const auto& tier) { return ContainsName(tier.second, player.country); });
    const std::string tier = found == tiers.end() ? "OTHERS" : found->first;
    const int* days = EntryForTier(isBetween ? minDaysToShowInterstitialAds : minDaysToShowRewardedAds, tier);
    const int* level = EntryForTier(isBetween ? minUserXPToShowInterstitialAds : minUserXPToShowRewardedAds, tier);
    return player.days >= (days ? *days : 0) && player.level >= (level ? *level : 0) &&
           ShowsToSpender(EntryForTier(paidUserRangeToShowAds, tier), type, player.spent);
}

// --- By whom

QVAdPlacement AdMediationConfig::GetPlacement(const std::string& name, AdType type) const
{
    const auto known = std::ranges::find_if(
        placements, [&](const QVAdPlacement& each) { return Text::EqualsIgnoringCase(each.name, name); });
    QVAdPlacement placement = known == placements.end() ? QVAdPlacement{.name = name} : *known;
    if (placement.sdkOrder.empty())
        placement.sdkOrder =
            type == AdType::AD_INTERSTITIAL ? defaultSdkOrderForInterstitialAds : defaultSdkOrderForVideoRewardAds;
    return placement;
}

/// Returns whether the vendor may show adverts in this country and at this age. Both the vendor's own lists of
/// countries and the general ones must allow the country. If the player's country isn't known, no vendor may show
/// anything.
bool AdMediationConfig::IsSDkEnabled(const std::string& vendor, const std::string& country, int age) const
{
    const bool isChild = 0 <= age && age < (safeAgeForChildren < 1 ? 13 : safeAgeForChildren);
    if (!ContainsName(enabledAdSdk, vendor) || country.empty() || shouldDisableAdSdksForAllCountries ||
        (isChild && ContainsName(sdkNotAllowedForChildrenList, vendor)))
        return false;
    const auto* only = FindIgnoringCase(enableAdSdkForCountry, vendor);
    const auto* never = FindIgnoringCase(disableAdSdkForCountry, vendor);
    const bool isHere =
        only && !only->empty() ? ContainsName(*only, country) : !never || !ContainsName(*never, country);
    return isHere && (ContainsName(enabledCountryList, country) || !ContainsName(disabledCountryList, country));
}
