// The price list of the older pricing service, which first sends the list's version. Only PricingPlugin uses this; it
// chooses between the two services.
#pragma once

#include "services/pricing/Pricing.h"

namespace PricingTool {

/// Calls back in a later frame with the service's list, or else the one stored on the device, or else the packaged one.
/// Null if there is none at all.
void RefreshPricingData(OnPrices callback);
/// Returns the packaged list; null if there is none. The newer service uses it, too, if a build contains no list in
/// that service's format.
std::shared_ptr<PricingItemCollection> ReadPackaged();
/// Forgets which version of the list this device has, so that the next answer contains the complete list.
void ForgetVersion();

}
