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

/// Installs the provider, which must live as long as the program. Called on the main thread while the game starts.
void Initialize(DeviceInformation& provider);
/// Returns the installed provider; null if there is none.
DeviceInformation* GetInstance();

/// Returns the id that identifies the player's device to the servers, with at most 60 characters. Nobody can sign in
/// with it alone, since logins also need one of ServerKeys. It isn't logged, since older games read their inbox with
/// it.
std::string GetDeviceUniqueIdentifier();
std::string GetVendorId();
/// Returns the device's id for adverts; empty if there is none, or the player doesn't allow it.
std::string GetAdvertiserId();
bool IsValidAdvertiserId(std::string_view id);

// Returns the device's model; "null" while no provider is installed, as the servers expect it.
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
/// Returns the version of the device's Android interface; 0 if there is none, as on a desktop.
int GetDeviceAPILevel();
int64_t GetMillsecondsSinceBoot();
bool IsIDFATrackingAllowed();
/// Returns the kind of device; None if no provider is installed, or if it fails.
Plateform GetPlatform();
/// Returns the game's language; "English" until one has been set.
std::string GetLanguage();

}
