// What everything in the store costs, by the item's name. The list comes from a server at the start, else from the last
// one kept on the device, else from the package. Main thread only.
#pragma once

#include <functional>
#include <memory>
#include <string>

class PricingItem;

namespace PricingPlugin {

/// The callback always comes, in a later frame.
void RefreshPricingItems(std::function<void()> callback, int timeoutInSeconds);
bool IsInitialized();
/// Null when there is none. The record stays valid after a refresh.
std::shared_ptr<PricingItem> GetItem(const std::string& itemName);

}
