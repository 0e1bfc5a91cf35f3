// What the system says about the device. DeviceInfoManager is the game's interface to it. May be used from any thread.
#pragma once

#include <cstdint>
#include <string>

namespace Device {

/// Returns the device's id: 32 hexadecimal digits, created at the first call and stored in the data folder. Servers
/// identify the player by it, so logs and reports use IdForLogs instead.
const std::string& UniqueId();
const std::string& IdForLogs();
/// Returns a secret that is never sent anywhere. The keys by which servers recognise the device are derived from it:
/// see ServerKeys. Created and stored like the device's id.
const std::string& Secret();
/// Returns the key that older versions of the game sent to every server; empty if there was none.
const std::string& OldestKey();
/// Replaces the device's id by the one for logs, everywhere in the text.
void HideId(std::string& text);
/// Returns a new random id of 32 hexadecimal digits.
std::string NewId();

/// Returns "Android", since the game treats a desktop like an Android device.
std::string PlatformName();
/// Returns the operating system, such as "Linux 6.1.0 x86_64".
std::string OperatingSystem();
std::string Processor();
/// Returns the device's model as its maker has stored it; "PC" and "Unknown" if nothing is stored.
std::string Model();
std::string Manufacturer();
/// Returns the country from the user's language settings as two upper-case letters; empty if these contain none.
std::string CountryCode();
/// Returns the country's English name, such as "Austria"; empty if there is no country code.
std::string CountryName();

/// Returns the version of the game, from the time of its newest commit: "26.360.0212". VersionCode returns it as a
/// number that grows with every version.
std::string BuildVersion();
int64_t VersionCode(const std::string& version = BuildVersion());

}
