// The country that the player is in, by its code and its English name, both in upper case. A server tells it once; it
// is then kept on the device. Without a server it comes from the language settings. Main thread only.
#pragma once

#include <functional>
#include <string>

namespace QVCountryUtil {

/// Asks the server where the country isn't known, or has been known for too long.
void Initialize();

/// Empty while it isn't known; the server is then asked for the next time.
std::string GetCountry();
std::string GetCountryCode();

/// These always call back, with an empty text when nobody knows.
void GetCountryName_Callback(std::function<void(const std::string& name)> callback);
void GetCountryCode_Callback(std::function<void(const std::string& code)> callback);
/// Asks the server, whatever is known, and then tells what is.
void UpdateUserLocation(std::function<void(const std::string& name, const std::string& code)> callback = {});

}
