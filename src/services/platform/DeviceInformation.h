// Answers what the services ask about the device. Each kind of device has a class of its own; one is installed in
// DeviceInfoManager.
#pragma once

#include "services/platform/RuntimePlatform.h"

// At rest: the device's ids, versions, model and maker.
class DeviceInformation
{
public:
    virtual ~DeviceInformation() = default;
    virtual Plateform GetPlatform() { return Util::GetRuntimePlatform(); }
};
