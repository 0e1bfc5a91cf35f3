#include "services/Services.h"

#include "services/crashreports/QVCrashlytics.h"
#include "services/logging/QVPluginLoggingBootstrap.h"
#include "services/logging/QVRemoteLogger.h"
#include "services/platform/DeviceInfoAndroid.h"
#include "services/platform/PlatformTypes.h"
#include "services/platform/QVAndroidNativeManager.h"

void Services::Start()
{
    QVAndroidNativeManager::Initilize();
    DeviceInfoAndroid::Initialize();
    RegisterPlatformTypes();
    QVPluginLoggingBootstrap::Register();
    QVRemoteLogger::Start();
    QVCrashlytics::Initialize();
}
