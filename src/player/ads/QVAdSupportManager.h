// Adverts for the game's screens: videos that give the player a reward, full-screen adverts between screens, and a
// partner's tasks. If none are available, nothing is shown.
//
//     QVAdSupportManager::ShowVideoRewardAd("RewardDoubler", [](bool isEarned) { if (isEarned) ... });
#pragma once

#include "engine/scene/Routine.h"

#include <cstdint>
#include <functional>
#include <string>

namespace QVAdSupportManager {

/// Whether an advert can be shown now for which the player gets a reward.
bool IsVideoAvailable(const std::string& placement);
/// Shows a video that brings a reward. `answer` is called once, in a later frame, and tells whether the player has
/// watched the video to its end. A second press of the button is ignored.
void ShowVideoRewardAd(const std::string& placement, std::function<void(bool isEarned)> answer);
/// Returns when the last video was shown, by the game's clock; 0 if there was none since the game's start.
int64_t LastVideo();

/// Shows a full-screen advert if the moment is suitable, since the player hasn't asked for it.
void ShowInterstitialAd(const std::string& placement);
Routine ShowInterstitialAd_Delay(std::string placement, float seconds);

bool IsOfferwallEnabled();
void ShowOfferWall();

/// Allows adverts from now on. Called once the player is known.
void Initialize();

}
