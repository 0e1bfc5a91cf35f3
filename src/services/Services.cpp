#include "services/Services.h"

#include "engine/net/WebRequest.h"
#include "services/assetpacks/AssetPackBackupManager.h"
#include "services/crashreports/QVCrashlytics.h"
#include "services/logging/QVPluginLoggingBootstrap.h"
#include "services/logging/QVRemoteLogger.h"
#include "services/platform/HomeServer.h"
#include "services/platform/PlatformTypes.h"
#include "services/platform/android/DeviceInfoAndroid.h"
#include "services/platform/android/QVAndroidNativeManager.h"
#include "services/utilities/ServiceSettings.h"

void Services::Start()
{
    HomeServer::OnGameStart();
    AssetPackBackupManager::Mount();
    float silence = ServiceSettings::Get().longestSilenceSeconds;
    if (silence > 0.0f) WebRequest::SetLongestSilence(silence);
    QVAndroidNativeManager::Initilize();
    DeviceInfoAndroid::Initialize();
    RegisterPlatformTypes();
    QVPluginLoggingBootstrap::Register();
    QVRemoteLogger::Start();
    QVCrashlytics::Initialize();
}
