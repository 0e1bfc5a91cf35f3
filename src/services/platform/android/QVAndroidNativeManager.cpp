#include "services/platform/android/QVAndroidNativeManager.h"

#include "engine/data/Storage.h"
#include "engine/data/Texts.h"
#include "services/logging/Debug.h"
#include "services/platform/Device.h"
#include "services/platform/android/AndroidNativeManager.h"
#include "services/platform/android/AndroidPermissionUtil.h"

#include <atomic>

static std::atomic<bool> s_isDebugging = true;

static void PrintLog(const std::string& tag, const std::string& message)
{
    if (s_isDebugging) Debug::PrintLogs(tag + message);
}

static void AddDevice()
{
    // An empty text stands for everything that a desktop doesn't have or doesn't tell, such as the network card's
    // address and an id for adverts.
    auto none = [] { return std::string(); };
    AndroidNativeManager::Add(AndroidNativeManager::CLASS_DEVICE_UTILITIES,
                              {{"getVendorId", Device::UniqueId},
                               {"getAndroidId", Device::UniqueId},
                               {"getDeviceModel", Device::Model},
                               {"getDeviceManufacturer", Device::Manufacturer},
                               {"getDeviceLanguage", Texts::DeviceLanguage},
                               {"getBuildVersion", Device::BuildVersion},
                               {"getBundleIdentifier", [] { return std::string("com.quovanegames.kravix"); }},
                               {"getApplicationName", [] { return std::string("Kravix"); }},
                               {"getCPU_ABI1", Device::Processor},
                               {"getCPU_ABI2", none},
                               {"getMACId", none},
                               {"getMACIdSHA1", none},
                               {"getODIN1", none},
                               {"getAdvertiserId", none},
                               {"getDeviceAPILevel", [] { return 0; }},
                               {"isIDFATrackingAllowed", [] { return false; }}});
}

static void AddUtilities()
{
    AndroidNativeManager::Add(AndroidNativeManager::CLASS_UTIL,
                              {{"getAppDataDir", Storage::Folder},
                               {"getExternalStoragePath", [] { return Storage::PathOf("external"); }},
                               {"printLog", PrintLog},
                               {"setDebugFlag", [](bool isOn) { s_isDebugging = isOn; }},
                               {"isAppInPinnedMode", [] { return false; }}});
}

static bool IsGranted(const std::string& permission)
{
    using namespace AndroidPermissionUtil;
    return permission != PERMISSION_CAMERA && permission != PERMISSION_RECORD_AUDIO &&
           permission != PERMISSION_COARSE_LOCATION && permission != PERMISSION_FINE_LOCATION;
}

static void AddPermissions()
{
    AndroidNativeManager::Add(AndroidNativeManager::CLASS_UTIL, {{"isPermissionGranted", IsGranted}});
    AndroidNativeManager::Add(AndroidNativeManager::CLASS_PERMISSION_MANAGER,
                              {{"isAllRequiredPermissionsGranted", [] { return true; }},
                               {"askPermissions", [] { return true; }},
                               {"askOnlyOptionalPermissions", [] { return true; }},
                               {"askSelectivePermission",
                                [](const std::string&, const std::string&, const std::string& permission) {
                                    return std::vector{PermissionData{.name = permission, .hasAskedAlready = true}};
                                }},
                               {"isPermissionExistInManifest", IsGranted},
                               {"canAskPermission", [] { return false; }}});
}

void QVAndroidNativeManager::Initilize()
{
    AddPermissions();
    AddDevice();
    AddUtilities();
}
