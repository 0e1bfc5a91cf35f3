// Adverts, as the game's screens ask for them: videos that are worth something to the player, pages between screens,
// and a partner's tasks. Where nobody has any, nothing of them shows.
//
//     QVAdSupportManager::ShowVideoRewardAd("RewardDoubler", [](bool isEarned) { if (isEarned) ... });
#pragma once

#include "engine/scene/Routine.h"

#include <cstdint>
#include <functional>
#include <string>

namespace QVAdSupportManager {

/// One can be shown now, and it is worth something.
bool IsVideoAvailable(const std::string& placement);
/// The answer comes once, in a later frame: whether he has seen it to its end. One that is pressed twice is one.
void ShowVideoRewardAd(const std::string& placement, std::function<void(bool isEarned)> answer);
/// By the game's clock; 0 where he has seen none since its start.
int64_t LastVideo();

/// Nobody has asked for it, so it only comes where that suits.
void ShowInterstitialAd(const std::string& placement);
Routine ShowInterstitialAd_Delay(std::string placement, float seconds);

bool IsOfferwallEnabled();
void ShowOfferWall();

/// The player is known. From now on adverts may show.
void Initialize();

}
