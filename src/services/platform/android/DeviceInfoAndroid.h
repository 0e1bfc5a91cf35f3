// The device's properties, as its platform returns them through AndroidNativeManager. Those that can't change while the
// game runs are only requested once.
#pragma once

#include "services/platform/DeviceInformation.h"

#include <map>
#include <mutex>
#include <string_view>

class DeviceInfoAndroid : public DeviceInformation
{
public:
    /// Creates and installs the only instance.
    static DeviceInfoAndroid& Initialize();

    std::string GetDeviceUniqueIdentifier() override;
    std::string GetDeviceModel() override { return Known("getDeviceModel"); }
    std::string GetDeviceMACId() override { return Known("getMACId"); }
    std::string GetDeviceMACIdSHA1() override { return Known("getMACIdSHA1"); }
    std::string GetDeviceODIN1() override { return Known("getODIN1"); }
    std::string GetDeviceManufacturer() override { return Known("getDeviceManufacturer"); }
    std::string GetBuildVersion() override { return Known("getBuildVersion"); }
    std::string GetAdvertiserId() override { return Known("getAdvertiserId"); }
    std::string GetBundleIdentifier() override { return Known("getBundleIdentifier"); }
    std::string GetApplicationName() override { return Known("getApplicationName"); }
    std::string GetDeviceLanguage() { return Known("getDeviceLanguage"); } // At rest: nothing calls this yet
    int GetDeviceAPILevel() override;
    std::string GetCPU_ABI1() override;
    std::string GetCPU_ABI2() override;
    int64_t GetMillsecondsSinceBoot() override;
    bool IsIDFATrackingAllowed() override;

private:
    /// Returns the device's answer to this method. It is stored, and requested again only while it is empty.
    std::string Known(std::string_view method);

    std::mutex m_lock;
    std::map<std::string, std::string, std::less<>> m_known; // the device's answers, by method; guarded by m_lock
};
