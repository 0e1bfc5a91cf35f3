// What the machine says of itself. Names and ids only; what the game makes of them is DeviceInfoManager's.
#pragma once

#include <string>

namespace Device {

/// 32 hexadecimal digits, made when first asked for and kept in the data folder.
const std::string& UniqueId();
/// "Android": to the game a desktop is one of those.
std::string PlatformName();
/// "Linux 6.1.0 x86_64".
std::string OperatingSystem();

/// A random id that nobody else has, 32 hexadecimal digits.
std::string NewId();

}
