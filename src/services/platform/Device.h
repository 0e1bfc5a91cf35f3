// What the machine says of itself. What the game makes of it is DeviceInfoManager's. From any thread.
#pragma once

#include <cstdint>
#include <string>

namespace Device {

/// 32 hexadecimal digits, made when first asked for and kept in the data folder. Servers find the player by
/// them, so logs and reports name the device by IdForLogs.
const std::string& UniqueId();
const std::string& IdForLogs();
/// Nobody is told it. The keys by which servers know the device come from it: see ServerKeys. Made and kept like the
/// id.
const std::string& Secret();
/// The key of games from before, which told it to each server. Empty where there has been none.
const std::string& OldestKey();
/// Puts the one in place of the other wherever it stands in the text.
void HideId(std::string& text);
/// A random id that nobody else has, 32 hexadecimal digits.
std::string NewId();

/// "Android": to the game a desktop is one of those.
std::string PlatformName();
/// "Linux 6.1.0 x86_64".
std::string OperatingSystem();
std::string Processor();
/// As the maker wrote them into the machine; "PC" and "Unknown" where he didn't.
std::string Model();
std::string Manufacturer();
/// Two letters in upper case, as the user's language settings have it; empty when they name none.
std::string CountryCode();
/// In English, "Austria"; empty when there is no code.
std::string CountryName();

/// Of the game, by the time of its newest commit: "26.360.0212", and the same as a number that grows with every
/// version.
std::string BuildVersion();
int64_t VersionCode(const std::string& version = BuildVersion());

}
