// The prices of everything in the store, by the item's name. The list comes from a server when the game starts, or else
// from the copy stored on the device, or else from the package. Main thread only.
#pragma once

#include <functional>
#include <memory>
#include <string>

class PricingItem;

namespace PricingPlugin {

/// Updates the prices. The callback is always called, in a later frame.
void RefreshPricingItems(std::function<void()> callback, int timeoutInSeconds);
bool IsInitialized();
/// Returns the item with this name; null if there is none. It stays valid after a refresh.
std::shared_ptr<PricingItem> GetItem(const std::string& itemName);

}
