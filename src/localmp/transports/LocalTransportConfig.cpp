#include "localmp/transports/LocalTransportConfig.h"

#include "services/platform/Device.h"

LocalTransportConfig LocalTransportConfig::CreateDefault()
{
    LocalTransportConfig config;
    config.DeviceName = Device::Model();
    config.SessionId = Device::NewId();
    config.AppVersion = Device::BuildVersion();
    config.OsFamily = LocalOsFamily::Android; // this is what other devices are told, even if the game runs on a desktop
    return config;
}
