// The price list of the pricing service. For PricingPlugin, which decides where prices come from.
#pragma once

#include "services/pricing/PricingItemCollection.h"

#include <functional>
#include <memory>

using OnPrices = std::function<void(std::shared_ptr<PricingItemCollection> prices)>;

namespace Pricing {

/// Calls back in a later frame: with the service's list, else the one kept on the device, else the packaged one. Null
/// when there is none at all.
void RefreshPricingItems(OnPrices callback, int timeoutInSeconds);

}
