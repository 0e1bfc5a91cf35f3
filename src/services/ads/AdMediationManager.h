// Shows adverts, by whichever vendor may and has one. Nobody sees any before he has agreed to it. Main thread only.
#pragma once

#include "services/ads/AdMediationConfig.h"

namespace AdMediationManager {

/// In place of the one of that name. The player is asked whether he agrees as soon as there is any.
void RegisterAdSDK(std::unique_ptr<AdVendor> vendor);
/// None again.
void Clear();
bool HasVendor();
/// What the configuration asks about the player: the real money that he has spent, and his level.
struct Viewer
{
    int spent = 0, level = 0;
};
/// When the game has started, with the age that a player must have here to agree by himself.
void Initialize(int age, Viewer (*getViewer)());

/// Whether one can be shown now.
bool IsAdAvailable(AdType type, const std::string& placement);
void Preload(AdType type, const std::string& placement);
/// The answer comes once, in a later frame: whether he has seen it to its end. False too where none can be shown.
void Show(AdType type, const std::string& placement, std::function<void(bool isSeen)> answer);

}
