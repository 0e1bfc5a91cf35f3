/*
 * Reports a fixed platform, Android, so SetPlatform returns the operating system's name without
 * the prefix for platforms that aren't phones.
 */
#include "services/platform/RuntimePlatform.h"

#include "services/platform/Device.h"
#include "services/platform/DeviceInfoManager.h"

Plateform Util::GetRuntimePlatform() { return Plateform::Android; }
bool Util::IsEditor() { return DeviceInfoManager::isEditor; }

std::string Util::SetPlatform()
{
    Plateform platform = GetRuntimePlatform();
    bool isPhone = platform == Plateform::Android || platform == Plateform::IOS;
    return (isPhone ? "" : "Other-") + Device::OperatingSystem();
}
