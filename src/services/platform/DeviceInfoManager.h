// What the services know of the device they run on: the installed provider's answers. A failure of his is logged, and
// the answer is then empty. From any thread.
#pragma once

#include "services/platform/Plateform.h"

#include <cstdint>
#include <string>
#include <string_view>

class DeviceInformation;

namespace DeviceInfoManager {

/// Whether the game runs inside an editor. Some services then keep to themselves.
inline bool isEditor = false;
/// The game's, in English words. For the main thread.
inline std::string language;

/// On the main thread, while the game starts. The provider lives as long as the program.
void Initialize(DeviceInformation& provider);
/// Null while none is installed.
DeviceInformation* GetInstance();

/// By which the servers know the player's device, at most 60 characters. It proves who he is: it belongs in no log.
std::string GetDeviceUniqueIdentifier();
std::string GetVendorId();
/// Empty where the device has none, or the player wants none told.
std::string GetAdvertiserId();
bool IsValidAdvertiserId(std::string_view id);

// "null" while no provider is installed, as the servers expect it.
std::string GetDeviceModel();
std::string GetDeviceMACId();
std::string GetDeviceMACIdSHA1();
std::string GetDeviceODIN1();
std::string GetDeviceManufacturer();
std::string GetBuildVersion();
std::string GetBundleIdentifier();
std::string GetApplicationName();
std::string GetDeviceCurrentCountry();

std::string GetDeviceOSVersion();
std::string getCPU_ABI1();
std::string getCPU_ABI2();
/// 0 where there is none, as on a desktop.
int GetDeviceAPILevel();
int64_t GetMillsecondsSinceBoot();
bool IsIDFATrackingAllowed();
/// None while no provider is installed, and when it fails.
Plateform GetPlatform();
/// "English" until somebody has set the language.
std::string GetLanguage();

}
