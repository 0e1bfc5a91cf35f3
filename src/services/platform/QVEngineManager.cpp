/*
 * Builds the paths of the services' folders without creating them. On Android-like platforms the
 * device is asked through AndroidNativeManager; an empty answer, or another platform, leads to
 * Storage::Folder().
 */
#include "services/platform/QVEngineManager.h"

#include "engine/data/Storage.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/HomeServer.h"
#include "services/platform/android/AndroidNativeManager.h"

static bool IsAndroid(Plateform platform)
{
    return platform == Plateform::Android || platform == Plateform::Amazon || platform == Plateform::TIZEN;
}

std::string QVEngineManager::GetStoragePathForPluginData()
{
    std::string path;
    if (IsAndroid(DeviceInfoManager::GetPlatform())) path = AndroidNativeManager::GetAppDataDir();
    return path.empty() ? Storage::Folder() : path;
}

std::string QVEngineManager::GetQVPluginsDataFolderPath()
{
    // The editor skips the device's folder altogether. The part from HomeServer is appended in
    // both cases.
    std::string base = DeviceInfoManager::isEditor ? Storage::Folder() : GetStoragePathForPluginData();
    return base + "/" + HomeServer::PathOf(FOLDER_DATA);
}

std::string QVEngineManager::GetExternalQVPluginsDataFolder()
{
    std::string path;
    if (IsAndroid(DeviceInfoManager::GetPlatform())) path = AndroidNativeManager::GetExternalStoragePath();
    Debug::LogImportant("Native QVPluginsBaseFolder: {0}", path.empty() ? "Null" : path);
    // The subfolder is also appended to the fallback; "Null" appears only in the log.
    return (path.empty() ? Storage::Folder() : path) + "/QuovaneGames";
}
