// Which vendors may show adverts to this player, in which countries, and how often. Read from
// "qv_ad_mediation_config.txt", which a server may replace. Countries are given as codes, in upper or lower case.
#pragma once

#include "services/ads/AdVendor.h"

#include <map>
#include <vector>

class Fields;

struct QVAdPlacement
{
    std::string name;
    /// How many adverts a player may see each day, by country; "others" for all countries that aren't named. 0: no
    /// limit.
    std::map<std::string, int> frequencyPerDay;
    /// The vendors in the order in which they are asked; empty: the usual ones.
    std::vector<std::string> sdkOrder;
    // the name that each vendor has for the placement, by the vendor's name
    std::map<std::string, std::string> sdkPlacementKeys;

    /// Whether the player has seen as many adverts today as the country's limit allows.
    bool IsAdFrequencyReached(const std::string& country) const;
    void CountShown() const;
    std::string GetPlacementKeyForSDK(const std::string& vendor) const;
    void Describe(Fields& f);
};

/// How long players are left alone between adverts that appear by themselves.
struct AdMonetizationKeys
{
    // number of times that the game must have been started before the first advert appears by itself
    int interstitialDelayOnConsecutiveLaunch = 0;
    int interstitialDelayInSec = 0; // seconds between two adverts that appear by themselves
    int interstitialDelayOnRewardedAdsInSec = 0;
    int interstitialDelayAfterLaunchInSec = 0;

    void Describe(Fields& f);
};

/// Countries are divided into tiers: "TIER_1" and so on, and "OTHERS" for all that aren't listed.
struct TierWiseAdMonetizationConfig
{
    using Countries = std::map<std::string, std::vector<std::string>>;
    using Numbers = std::map<std::string, int>;
    Countries countriesTierForRewardedAds, countriesTierForInterstitialAds;
    // days after the first start until adverts between screens, and videos with a reward, are shown, by the tier of the
    // player's country
    Numbers minDaysToShowInterstitialAds, minDaysToShowRewardedAds;
    Numbers minUserXPToShowInterstitialAds, minUserXPToShowRewardedAds;
    /// Players who have spent real money between "min" and "max" only see videos; those who have spent more see no
    /// adverts.
    std::map<std::string, Numbers> paidUserRangeToShowAds;

    struct Player
    {
        std::string country;
        double days = 0.0;
        int spent = 0, level = 0;
    };
    bool IsTierConditionsSatisfied(AdType type, const Player& player) const;
    void Describe(Fields& f);
};

struct AdMediationConfig
{
    bool shouldDisableAdSdksForAllCountries = false;
    int safeAgeForChildren = 13;
    std::vector<std::string> sdkNotAllowedForChildrenList, enabledCountryList, disabledCountryList, enabledAdSdk;
    std::vector<std::string> defaultSdkOrderForVideoRewardAds, defaultSdkOrderForInterstitialAds;
    AdMonetizationKeys adMonetizationKeys;
    std::map<std::string, std::vector<std::string>> enableAdSdkForCountry, disableAdSdkForCountry;
    std::vector<QVAdPlacement> placements;
    TierWiseAdMonetizationConfig tierWiseAdMonetizationConfig;

    /// Returns the placement with its vendors. If it isn't listed, or has no vendors, it gets the usual ones.
    QVAdPlacement GetPlacement(const std::string& name, AdType type) const;
    bool IsSDkEnabled(const std::string& vendor, const std::string& country, int age) const;
    void Describe(Fields& f);
};
