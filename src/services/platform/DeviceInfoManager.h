// What the services know about the device, as the installed provider answers it. If the provider fails, the failure is
// logged and the answer is empty. May be used from any thread.
#pragma once

#include "services/platform/Plateform.h"

#include <cstdint>
#include <string>
#include <string_view>

class DeviceInformation;

namespace DeviceInfoManager {

/// Whether the game runs inside an editor, where some services are switched off.
inline bool isEditor = false;
/// The game's language, by its English name. Main thread only.
inline std::string language;

/// Called on the main thread while the game starts. The provider must live as long as the program.
void Initialize(DeviceInformation& provider);
/// Null if none is installed.
DeviceInformation* GetInstance();

/// Identifies the player's device to the servers, with at most 60 characters. Nobody can sign in with it, since logins
/// need one of ServerKeys. It isn't logged, since older games read their inbox with it.
std::string GetDeviceUniqueIdentifier();
std::string GetVendorId();
/// Empty if the device has none, or the player doesn't allow it.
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
/// 0 if the device has none, such as a desktop.
int GetDeviceAPILevel();
int64_t GetMillsecondsSinceBoot();
bool IsIDFATrackingAllowed();
/// None if no provider is installed, or if it fails.
Plateform GetPlatform();
/// "English" until a language has been set.
std::string GetLanguage();

}
