// The game's own rules for adverts, from remote variables: for whom they are, from when on, and what each place of them
// is worth.
#pragma once

#include <string>

struct AdMonetizationVariables
{
    /// As they are now, for this player's country.
    AdMonetizationVariables();

    bool IsForRewardedVideo() const;
    bool IsForInterstitial() const;
    static bool IsValidOfferWallInstallDays();
    /// The number that belongs to a place: minutes, pieces or times. Nothing above 0: there are no videos.
    static float GetAdMonetizationItem(const std::string& placement);

private:
    int m_reqInstallDays = 0, m_reqInstallDays_Interstitial = 0, m_reqXP = 0;
    int m_launchDelayMins = 0, m_interstitialDelayOnAdRewardMins = 0;
    int dolphin_min_value = 0, dolphin_max_value = 0; // whoever has paid so much sees no pages, or no videos; -1: any
};
