#include "player/ads/AdMonetizationVariables.h"

#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/ads/QVAdSupportManager.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>

static int NumberOf(const std::string& variable)
{
    return Text::ToInt(Text::Trim(PluginsManager::GetVariableValue(variable))).value_or(0);
}

/// Returns the end that a variable's name has for the player's country, for example "_TIER2"; empty if no list contains
/// the country.
static std::string CountryTierSuffix(const std::string& lists)
{
    const std::string country = GameManager::m_instance ? GameManager::m_instance->m_countryCode : "";
    for (const char* tier : {"1", "2", "3"}) {
        const std::vector<std::string> countries = Text::Split(PluginsManager::GetVariableValue(lists + tier), ",");
        const auto isPlayers = [&](const std::string& each) {
            return !country.empty() && Text::EqualsIgnoringCase(Text::Trim(each), country);
        };
        if (std::ranges::any_of(countries, isPlayers)) return std::string("_TIER") + tier;
    }
    return {};
}

AdMonetizationVariables::AdMonetizationVariables()
{
    const std::string tier = CountryTierSuffix("COUNTRY_TIER"),
                      pageTier = CountryTierSuffix("INTERSTITIAL_COUNTRY_TIER");
    m_reqInstallDays = NumberOf("AD_MONETIZATION_MIN_DAYS" + tier);
    m_reqXP = NumberOf("AD_MONETIZATION_MIN_XP" + tier);
    m_reqInstallDays_Interstitial = NumberOf("INTERSTITIAL_MIN_DAYS" + pageTier);
    m_launchDelayMins = NumberOf("INTERSTITIAL_LAUNCH_DELAY");
    m_interstitialDelayOnAdRewardMins = NumberOf("DELAY_INTERSTITIAL_ON_REWARDED_ADS");
    std::vector<std::string> limits =
        Text::Split(PluginsManager::GetVariableValue("AD_INTERSTITIAL_REWARDED_THRESHOLD" + pageTier), "&");
    limits.resize(2);
    dolphin_min_value = Text::ToInt(Text::Trim(limits[0])).value_or(0);
    dolphin_max_value = Text::ToInt(Text::Trim(limits[1])).value_or(0);
}

static bool HasPaid(int limit) { return limit >= 0 && PlayerData::Current().m_totalAmountSpent >= limit; }

bool AdMonetizationVariables::IsForRewardedVideo() const
{
    return GameManager::GetInstallDays() >= m_reqInstallDays && PlayerData::Level() >= m_reqXP &&
           !HasPaid(dolphin_max_value);
}

bool AdMonetizationVariables::IsForInterstitial() const
{
    constexpr int minute = 60;
    const int64_t rested = QVAdSupportManager::LastVideo() + int64_t{m_interstitialDelayOnAdRewardMins} * minute;
    return GameManager::GetInstallDays() >= m_reqInstallDays_Interstitial && PlayerData::Level() >= m_reqXP &&
           Time::RealSinceStart() >= m_launchDelayMins * minute && GameManager::TimeInSeconds() >= rested &&
           !HasPaid(dolphin_min_value);
}

bool AdMonetizationVariables::IsValidOfferWallInstallDays()
{
    return GameManager::GetInstallDays() >= NumberOf("OFFER_WALL_INSTALL_DAYS");
}

float AdMonetizationVariables::GetAdMonetizationItem(const std::string& placement)
{
    return static_cast<float>(Text::ToDouble(PluginsManager::GetVariableValue(placement)).value_or(0.0));
}
