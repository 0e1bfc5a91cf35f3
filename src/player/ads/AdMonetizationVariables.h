// The game's own rules for adverts, from remote variables: which players see them, from when on, and the reward at each
// placement.
#pragma once

#include <string>

struct AdMonetizationVariables
{
    /// Reads the current values for the player's country.
    AdMonetizationVariables();

    bool IsForRewardedVideo() const;
    bool IsForInterstitial() const;
    static bool IsValidOfferWallInstallDays();
    /// Returns the number that a remote variable sets for the videos at this placement: minutes, items or repetitions,
    /// depending on the placement. If it is 0 or less, the placement has no videos.
    static float GetAdMonetizationItem(const std::string& placement);

private:
    int m_reqInstallDays = 0, m_reqInstallDays_Interstitial = 0, m_reqXP = 0;
    int m_launchDelayMins = 0, m_interstitialDelayOnAdRewardMins = 0;
    // Players who have spent at least the first amount of real money see no full-screen adverts; those who have spent
    // the second one aren't offered videos, either. -1: no limit.
    int dolphin_min_value = 0, dolphin_max_value = 0;
};
