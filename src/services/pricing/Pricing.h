// The price list of the newer pricing service. Only PricingPlugin uses this; it chooses between the two services.
#pragma once

#include "services/pricing/PricingItemCollection.h"

#include <functional>
#include <memory>

using OnPrices = std::function<void(std::shared_ptr<PricingItemCollection> prices)>;

namespace Pricing {

/// Calls back in a later frame with the service's list, or else the one stored on the device, or else the packaged one.
/// Null if there is none at all.
void RefreshPricingItems(OnPrices callback, int timeoutInSeconds);

}
