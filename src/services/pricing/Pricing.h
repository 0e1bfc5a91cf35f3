// The price list of the newer pricing service. Only PricingPlugin uses this; it chooses between the two services.
#pragma once

#include "services/pricing/PricingItemCollection.h"

#include <functional>
#include <memory>

using OnPrices = std::function<void(std::shared_ptr<PricingItemCollection> prices)>;

namespace Pricing {

/// Calls back in a later frame with the service's price list, or else with the one stored on the device, or else with
/// the packaged one. The list is null if there is none at all.
void RefreshPricingItems(OnPrices callback, int timeoutInSeconds);

}
