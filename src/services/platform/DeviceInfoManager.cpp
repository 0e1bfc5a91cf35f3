#include "services/platform/DeviceInfoManager.h"

#include "services/platform/DeviceInformation.h"

#include <atomic>
#include <exception>

static std::atomic<DeviceInformation*> s_instance = nullptr;

void DeviceInfoManager::Initialize(DeviceInformation& provider) { s_instance = &provider; }

Plateform DeviceInfoManager::GetPlatform()
{
    DeviceInformation* provider = s_instance;
    try {
        return provider ? provider->GetPlatform() : Plateform::None;
    } catch (const std::exception&) {
        return Plateform::None;
    }
}
