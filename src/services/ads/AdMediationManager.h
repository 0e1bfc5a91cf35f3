// Shows adverts, from any vendor that is allowed to and has one. Players only see adverts after they have agreed. Main
// thread only.
#pragma once

#include "services/ads/AdMediationConfig.h"

namespace AdMediationManager {

/// Adds a vendor of adverts, or replaces the one with the same name. Once there is a vendor, the game asks the player
/// to agree to adverts.
void RegisterAdSDK(std::unique_ptr<AdVendor> vendor);
/// Removes all vendors.
void Clear();
bool HasVendor();
/// What the configuration needs to know about the player: the real money spent, and the level.
struct Viewer
{
    int spent = 0, level = 0;
};
/// Called when the game has started. `age` is the one from which players in this country may agree without their
/// parents.
void Initialize(int age, Viewer (*getViewer)());

/// Whether an advert can be shown now.
bool IsAdAvailable(AdType type, const std::string& placement);
void Preload(AdType type, const std::string& placement);
/// Shows an advert. The answer arrives once, in a later frame: true if the player has seen the advert to its end, false
/// if not, or if none can be shown.
void Show(AdType type, const std::string& placement, std::function<void(bool isSeen)> answer);

}
