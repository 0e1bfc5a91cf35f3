#include "services/remotedata/PluginsManager.h"

#include "engine/scene/Scenes.h"
#include "services/assetpacks/AssetPackBackupManager.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineMainThreadHelper.h"
#include "services/platform/QVEngineManager.h"
#include "services/pricing/PricingTool.h"
#include "services/remotedata/GameVariableAPI.h"
#include "services/remotedata/PluginsCloudPref.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

void PluginsManager::OnCreated()
{
    IsApplicationQuit = false;
    Scenes::KeepAcrossLoads(Object());
    _instance = this;
    if (!launchLink.empty()) onDeepLinkActivated.Raise(launchLink);
    QVCountryUtil::Initialize();
    gameId = ProjectManager::GetInstance().GameId();
    isBuildVersionChanged = CheckIfBuildVersionChanged();
    hasInitilized = true;
}

bool PluginsManager::CheckIfBuildVersionChanged()
{
    constexpr const char* key = "qv_plugin_build_version";
    std::string saved = QVPlayerPref::GetString(key, "-1");
    std::string current = DeviceInfoManager::GetBuildVersion();
    Debug::LogFormat("Saved Version: {0}, Current Version: {1}", saved, current);
    if (saved == current) return false;
    onBuildVersionChanged.Raise();
    QVPlayerPref::SetString(key, current);
    DeleteQVPluginsData();
    return true;
}

void PluginsManager::DeleteQVPluginsData()
{
    // forgets the service's last answer, which would otherwise be used in place of newer packaged files
    GameVariableAPI::ForgetLastAnswer();
    PricingTool::ForgetVersion();
    for (const char* folder : {"/CDN_Files", "/News_Feeds_Images", "/LogFiles"})
        Util::DeleteDirectory(QVEngineManager::GetQVPluginsDataFolderPath() + folder, true);
    PluginsCloudPref::DeleteAll();
}

void PluginsManager::OnPause(bool isPaused)
{
    static const std::string name = "QVPlugins.QVPluginsManager";
    Ref<QVEngineMainThreadHelper> helper = QVEngineMainThreadHelper::Instance();
    helper->OnApplicationPauseStart.Raise(name);
    OnApplicationPaused.Raise(isPaused);
    helper->OnApplicationPauseEnd.Raise(name);
}

void PluginsManager::OnFocus(bool hasFocus) { OnApplicationFocused.Raise(hasFocus); }

void PluginsManager::OnQuit()
{
    IsApplicationQuit = true;
    AssetPackBackupManager::EndTrial();
    OnApplicationPaused.Raise(true);
    OnBeforeApplicationQuit.Raise();
}
