// The price list of the older pricing service, which first sends the list's version. For PricingPlugin, which chooses
// between the services.
#pragma once

#include "services/pricing/Pricing.h"

namespace PricingTool {

/// Calls back in a later frame with the service's list, or else the one stored on the device, or else the packaged one.
/// Null if there is none at all.
void RefreshPricingData(OnPrices callback);
/// The packaged list, which the newer service also uses if a build contains none in its format. Null if there is none.
std::shared_ptr<PricingItemCollection> ReadPackaged();
/// The next answer contains the complete list, whatever this device has.
void ForgetVersion();

}
