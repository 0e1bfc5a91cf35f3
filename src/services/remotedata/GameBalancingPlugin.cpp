#include "services/remotedata/GameBalancingPlugin.h"

#include "engine/base/Guarded.h"
#include "engine/data/Files.h"
#include "engine/net/ThreadPool.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/CDNFileInfo.h"
#include "services/remotedata/GameVariableAPI.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

constexpr const char* KEY_BUILD_VERSION = "qv_plugin_game_balancing_build_version";

static bool s_isInitialized = false;

void GameBalancingPlugin::Initialize(const std::string& language, bool shouldDownloadNewsFeedImages,
                                     std::function<void()> callback, bool isNewsFeedsEnabled)
{
    DeviceInfoManager::language = language;
    auto finish = [callback = std::move(callback)] {
        s_isInitialized = true;
        // The start waits for the callback, whatever becomes of a listener.
        Guarded([] { OnGameBalancingInitializeComplete.Raise(); }, [] { return "when the remote variables came"; });
        if (callback) callback();
    };
    GameVariableAPI::Initialize(shouldDownloadNewsFeedImages, finish, isNewsFeedsEnabled);
    QVPlayerPref::SetString(KEY_BUILD_VERSION, DeviceInfoManager::GetBuildVersion());
}

bool GameBalancingPlugin::IsInitialized() { return s_isInitialized; }
bool GameBalancingPlugin::IsBuildVersionChanged()
{
    return QVPlayerPref::GetString(KEY_BUILD_VERSION, "-1") != DeviceInfoManager::GetBuildVersion();
}

std::string GameBalancingPlugin::GetVariableValue(std::string_view variableName)
{
    const JsonSchema* schema = GameVariableAPI::Schema();
    if (!schema) {
        Debug::LogFormat("GameBalancing->GetVariableValue->>Game Variable API has been not Initialized");
        return {};
    }
    auto variable = schema->gameVariables.find(variableName);
    return variable == schema->gameVariables.end() ? std::string() : variable->second;
}

int GameBalancingPlugin::GetVariableValue(std::string_view variableName, int defaultValue)
{
    return Util::ConvertStringToInt(GetVariableValue(variableName), defaultValue);
}
int64_t GameBalancingPlugin::GetVariableValue(std::string_view variableName, int64_t defaultValue)
{
    return Util::ConvertStringToLong(GetVariableValue(variableName), defaultValue);
}
std::string GameBalancingPlugin::GetVariableValue(std::string_view variableName, std::string_view defaultValue)
{
    std::string value = GetVariableValue(variableName);
    return value.empty() ? std::string(defaultValue) : value;
}

/// Null when the server doesn't offer it.
static const CDNFileInfo* Listed(std::string_view fileName)
{
    const JsonSchema* schema = GameVariableAPI::Schema();
    return schema ? schema->FindFile(fileName) : nullptr;
}

static bool HasEnding(const std::string& fileName)
{
    if (fileName.find('.') != std::string::npos) return true;
    Debug::LogFormat("GameBalancing->GetFileData->>File extension is missing in filename: {0}", fileName);
    return false;
}

/// Empty when there is none.
static std::string ReadDownloaded(std::string_view fileName)
{
    const CDNFileInfo* file = Listed(fileName);
    return file && file->IsFileExist() ? Files::Read(file->GenerateLocalPath()).ValueOr({}) : std::string();
}

static void ReadInBackground(const std::string& fileName, std::function<std::string()> readPackaged,
                             GameBalancingPlugin::OnFileData callback)
{
    if (!callback) return;
    if (!HasEnding(fileName)) return callback({});
    const CDNFileInfo* file = Listed(fileName);
    if (!file || !file->IsFileExist()) return callback(readPackaged());
    auto done = [=](const std::string& data) { callback(data.empty() ? readPackaged() : data); };
    ThreadPool::Run({}, [path = file->GenerateLocalPath()] { return Files::Read(path).ValueOr({}); }, done);
}

std::string GameBalancingPlugin::GetFileData(const std::string& fileName, bool isLocalFileEncrypted)
{
    if (!HasEnding(fileName)) return {};
    std::string text = Text::FromFile(ReadDownloaded(fileName));
    return text.empty() ? GetDefaultFileData(fileName, isLocalFileEncrypted) : text;
}
std::string GameBalancingPlugin::GetFileData_Bytes(const std::string& fileName)
{
    if (!HasEnding(fileName)) return {};
    std::string bytes = ReadDownloaded(fileName);
    return bytes.empty() ? JsonSchema::GetLocalFileData_Byte(fileName) : bytes;
}
void GameBalancingPlugin::GetFileData_Asynchronous(const std::string& fileName, OnFileData callback,
                                                   bool isLocalFileEncrypted)
{
    if (!callback) return;
    auto readPackaged = [=] { return GetDefaultFileData(fileName, isLocalFileEncrypted); };
    ReadInBackground(fileName, readPackaged, [=](const std::string& data) { callback(Text::FromFile(data)); });
}
void GameBalancingPlugin::GetFileData_Asynchronous_Bytes(const std::string& fileName, OnFileData callback)
{
    ReadInBackground(fileName, [=] { return JsonSchema::GetLocalFileData_Byte(fileName); }, callback);
}
std::string GameBalancingPlugin::GetDefaultFileData(const std::string& fileName, bool isLocalFileEncrypted)
{
    return JsonSchema::GetLocalFileData(fileName, isLocalFileEncrypted);
}
std::string GameBalancingPlugin::GetFilePath(std::string_view fileName)
{
    const CDNFileInfo* file = Listed(fileName);
    return file ? file->GenerateLocalPath() : std::string();
}

bool GameBalancingPlugin::IsAllRequiredFilesDownload() { return GameVariableAPI::IsAllRequiredFilesDownload(); }
bool GameBalancingPlugin::IsAllFilesDownloaded()
{
    const JsonSchema* schema = GameVariableAPI::Schema();
    return !schema || schema->AreFilesDownloaded(false);
}
bool GameBalancingPlugin::IsFileChangeOnServer(std::string_view fileName)
{
    const CDNFileInfo* file = Listed(fileName);
    return file && file->isFileChangedOnServer;
}
bool GameBalancingPlugin::IsFileExist(std::string_view fileName)
{
    const CDNFileInfo* file = Listed(fileName);
    return file && file->IsFileExist();
}
void GameBalancingPlugin::IsAnyRequiredFileChangeOnServer(OnGameBalancingFilesQueryComplete callback)
{
    if (!callback) return;
    if (IsAllFilesDownloaded()) return GameVariableAPI::IsAnyRequiredFileChangeOnServer(std::move(callback));
    Debug::LogFormat("GameBalancing->IsAnyRequiredFileChangeOnServer->>Returning False");
    callback(false);
}

void GameBalancingPlugin::GetNewsFeedList(OnNewsFeedDownload callback, bool shouldLoadImagesInMemory)
{
    GameVariableAPI::GetNewsFeedList(std::move(callback), shouldLoadImagesInMemory);
}
void GameBalancingPlugin::DestroyNewsFeedListImages() { GameVariableAPI::DestroyNewsFeedListImages(); }
