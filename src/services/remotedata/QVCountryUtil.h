// The player's country, by its code and its English name, both in upper case. A server tells it once; then it is stored
// on the device. Without a server, it comes from the language settings. Main thread only.
#pragma once

#include <functional>
#include <string>

namespace QVCountryUtil {

/// Reads the stored country. Asks the server if there is none, or if it is too old.
void Initialize();

/// Returns the country's name; empty while it isn't known: then the server is asked, so that a later call can answer.
std::string GetCountry();
std::string GetCountryCode();

/// Calls back with the country's name; with an empty text if it isn't known.
// At rest: a screen that waits for the country's name
void GetCountryName_Callback(std::function<void(const std::string& name)> callback);
void GetCountryCode_Callback(std::function<void(const std::string& code)> callback);
/// Asks the server again, and then calls back with the country, as far as it is known.
void UpdateUserLocation(std::function<void(const std::string& name, const std::string& code)> callback = {});

}
