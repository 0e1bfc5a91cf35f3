// Exchange rates, so that prices of any store can be compared in US dollars. Fetched once a day and kept on the device.
// Main thread only.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace QVCurrencyUtil {

/// Fetches the rates where they are a day old or missing. The callback always comes.
void Initialize(std::function<void()> callback = {});
bool isInitialized();

/// 0 for a currency that isn't known.
double GetPriceInUSD(double localPrice, const std::string& currencyCode);
double GetPriceInUSD(std::string_view localPrice, const std::string& currencyCode);

}
