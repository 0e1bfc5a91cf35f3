// What the system says about the device. DeviceInfoManager is the game's interface to it. May be used from any thread.
#pragma once

#include <cstdint>
#include <string>

namespace Device {

/// 32 hexadecimal digits, created at the first call and stored in the data folder. Servers identify the player by this
/// id, so logs and reports use IdForLogs instead.
const std::string& UniqueId();
const std::string& IdForLogs();
/// Never sent anywhere. The keys by which servers recognise the device are derived from it: see ServerKeys. Created and
/// stored like the id.
const std::string& Secret();
/// The key of older versions of the game, which was sent to each server. Empty if there was none.
const std::string& OldestKey();
/// Replaces the id by that for logs everywhere in the text.
void HideId(std::string& text);
/// A new random id of 32 hexadecimal digits.
std::string NewId();

/// "Android": the game treats a desktop like an Android device.
std::string PlatformName();
/// "Linux 6.1.0 x86_64".
std::string OperatingSystem();
std::string Processor();
/// As the maker has stored them in the device; "PC" and "Unknown" if nothing is stored.
std::string Model();
std::string Manufacturer();
/// Two upper-case letters from the user's language settings; empty if these contain no country.
std::string CountryCode();
/// In English, "Austria"; empty if there is no country code.
std::string CountryName();

/// The version of the game, from the time of its newest commit: "26.360.0212". VersionCode returns it as a number that
/// grows with every version.
std::string BuildVersion();
int64_t VersionCode(const std::string& version = BuildVersion());

}
