#include "services/platform/DeviceInfoManager.h"

#include "engine/data/Text.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInformation.h"
#include "services/utilities/Util.h"

#include <atomic>
#include <exception>

static std::atomic<DeviceInformation*> s_instance = nullptr;

void DeviceInfoManager::Initialize(DeviceInformation& provider) { s_instance = &provider; }
DeviceInformation* DeviceInfoManager::GetInstance() { return s_instance; }

template <class T> static T Ask(T (DeviceInformation::*question)(), T withoutProvider)
{
    DeviceInformation* provider = s_instance;
    if (!provider) return withoutProvider;
    try {
        return (provider->*question)();
    } catch (const std::exception& failure) {
        Debug::LogException(failure);
        return {};
    }
}
static std::string AskText(std::string (DeviceInformation::*question)()) { return Ask<std::string>(question, "null"); }

std::string DeviceInfoManager::GetDeviceUniqueIdentifier()
{
    std::string id = Ask<std::string>(&DeviceInformation::GetDeviceUniqueIdentifier, {});
    // An id of more than 60 letters is cut to 59. It must stay so, although 60 would be allowed: the servers know
    // existing devices by these ids.
    return id.size() > 60 ? id.substr(0, 59) : id;
}

std::string DeviceInfoManager::GetVendorId() { return Ask(&DeviceInformation::GetVendorId, Util::GetEngineDeviceID()); }

std::string DeviceInfoManager::GetAdvertiserId()
{
    if (!GetInstance()) return "null";
    std::string id = AskText(&DeviceInformation::GetAdvertiserId);
    return IsValidAdvertiserId(id) ? id : "";
}

bool DeviceInfoManager::IsValidAdvertiserId(std::string_view id)
{
    std::string text = Text::Trim(id);
    return Text::ToLower(text) != "null" && text.find_first_not_of("0-") != std::string::npos;
}

std::string DeviceInfoManager::GetDeviceModel() { return AskText(&DeviceInformation::GetDeviceModel); }
std::string DeviceInfoManager::GetDeviceMACId() { return AskText(&DeviceInformation::GetDeviceMACId); }
std::string DeviceInfoManager::GetDeviceMACIdSHA1() { return AskText(&DeviceInformation::GetDeviceMACIdSHA1); }
std::string DeviceInfoManager::GetDeviceODIN1() { return AskText(&DeviceInformation::GetDeviceODIN1); }
std::string DeviceInfoManager::GetDeviceManufacturer() { return AskText(&DeviceInformation::GetDeviceManufacturer); }
std::string DeviceInfoManager::GetBuildVersion() { return AskText(&DeviceInformation::GetBuildVersion); }
std::string DeviceInfoManager::GetBundleIdentifier() { return AskText(&DeviceInformation::GetBundleIdentifier); }
std::string DeviceInfoManager::GetApplicationName() { return AskText(&DeviceInformation::GetApplicationName); }
std::string DeviceInfoManager::GetDeviceCurrentCountry()
{
    return AskText(&DeviceInformation::GetDeviceCurrentCountry);
}

std::string DeviceInfoManager::GetDeviceOSVersion()
{
    return Ask<std::string>(&DeviceInformation::GetDeviceOSVersion, "1.0.0");
}
std::string DeviceInfoManager::getCPU_ABI1() { return Ask<std::string>(&DeviceInformation::GetCPU_ABI1, {}); }
std::string DeviceInfoManager::getCPU_ABI2() { return Ask<std::string>(&DeviceInformation::GetCPU_ABI2, {}); }
int DeviceInfoManager::GetDeviceAPILevel() { return Ask(&DeviceInformation::GetDeviceAPILevel, 0); }
int64_t DeviceInfoManager::GetMillsecondsSinceBoot()
{
    return Ask(&DeviceInformation::GetMillsecondsSinceBoot, int64_t{0});
}
bool DeviceInfoManager::IsIDFATrackingAllowed() { return Ask(&DeviceInformation::IsIDFATrackingAllowed, false); }
Plateform DeviceInfoManager::GetPlatform() { return Ask(&DeviceInformation::GetPlatform, Plateform::None); }
std::string DeviceInfoManager::GetLanguage() { return language.empty() ? "English" : language; }
