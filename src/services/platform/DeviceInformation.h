// Answers the services' questions about the device. Each kind of device has its own class; one is installed in
// DeviceInfoManager. The game's servers expect "null" for missing values.
#pragma once

#include "services/platform/RuntimePlatform.h"

#include <cstdint>
#include <string>

class DeviceInformation
{
public:
    virtual ~DeviceInformation() = default;
    virtual std::string GetDeviceUniqueIdentifier() { return "null"; }
    virtual std::string GetVendorId() { return "null"; }
    virtual std::string GetDeviceOSVersion() { return "null"; }
    virtual std::string GetDeviceModel() { return "null"; }
    virtual std::string GetDeviceMACId() { return "null"; }
    virtual std::string GetDeviceMACIdSHA1() { return "null"; }
    virtual std::string GetDeviceODIN1() { return "null"; }
    virtual std::string GetDeviceManufacturer() { return "null"; }
    virtual std::string GetBuildVersion() { return "null"; }
    virtual std::string GetAdvertiserId() { return "null"; }
    virtual std::string GetBundleIdentifier() { return "null"; }
    virtual std::string GetApplicationName() { return "null"; }
    virtual std::string GetDeviceCurrentCountry() { return "null"; }
    virtual int GetDeviceAPILevel() { return -1; }
    virtual std::string GetCPU_ABI1() { return {}; }
    virtual std::string GetCPU_ABI2() { return {}; }
    virtual int64_t GetMillsecondsSinceBoot() { return 0; }
    virtual bool IsIDFATrackingAllowed() { return false; }
    virtual Plateform GetPlatform() { return Util::GetRuntimePlatform(); }
};
