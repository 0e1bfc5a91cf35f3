// Exchange rates, by which prices of all stores can be compared in US dollars. They are requested once a day and stored
// on the device. Main thread only.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace QVCurrencyUtil {

/// Requests the rates if they are missing or a day old. The callback is always called.
void Initialize(std::function<void()> callback = {});
bool isInitialized(); // At rest: nothing calls this yet

/// Returns a price in US dollars; 0 if the currency isn't known.
double GetPriceInUSD(double localPrice, const std::string& currencyCode);
double GetPriceInUSD(std::string_view localPrice, const std::string& currencyCode);

}
