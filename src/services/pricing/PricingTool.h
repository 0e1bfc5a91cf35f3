// The price list of the older pricing service, which tells the list's version first. For PricingPlugin, which decides
// where prices come from.
#pragma once

#include "services/pricing/Pricing.h"

namespace PricingTool {

/// Calls back in a later frame: with the service's list, else the one kept on the device, else the packaged one. Null
/// when there is none at all.
void RefreshPricingData(OnPrices callback);
/// The packaged list, also for the newer service where a build ships none in its form. Null when there is none.
std::shared_ptr<PricingItemCollection> ReadPackaged();
/// The next list comes whole, whatever this device has.
void ForgetVersion();

}
