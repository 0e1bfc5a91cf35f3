// The player's country, by its code and its English name, both in upper case. A server tells it once; then it is stored
// on the device. Without a server, it comes from the language settings. Main thread only.
#pragma once

#include <functional>
#include <string>

namespace QVCountryUtil {

/// Asks the server where the country isn't known, or has been known for too long.
void Initialize();

/// Empty while the country isn't known; then the server is asked, so that a later call can answer.
std::string GetCountry();
std::string GetCountryCode();

/// The callback is always called, with an empty text if the country isn't known.
void GetCountryName_Callback(std::function<void(const std::string& name)> callback);
void GetCountryCode_Callback(std::function<void(const std::string& code)> callback);
/// Asks the server, whatever is known, and then tells what is.
void UpdateUserLocation(std::function<void(const std::string& name, const std::string& code)> callback = {});

}
