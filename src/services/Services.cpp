#include "services/Services.h"

#include "services/logging/QVPluginLoggingBootstrap.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/DeviceInformation.h"

void Services::Start()
{
    static DeviceInformation desktop;
    DeviceInfoManager::Initialize(desktop);
    QVPluginLoggingBootstrap::Register();
}
