/*
 * Gives the game its variables, data files and news from what GameVariableAPI holds. Initialize
 * starts that API; as long as there is no schema, lookups return empty or default values. A file
 * is read from its downloaded copy if the server lists it, it exists and neither a PackagedOnly
 * object nor a refused folder excludes it. Otherwise, or if reading yields nothing, the packaged
 * copy is used.
 */
#include "services/remotedata/GameBalancingPlugin.h"

#include "engine/data/Files.h"
#include "engine/data/OwnContent.h"
#include "engine/net/ThreadPool.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/CDNFileInfo.h"
#include "services/remotedata/GameVariableAPI.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/Util.h"

#include <algorithm>
#include <atomic>
#include <optional>

constexpr const char* KEY_BUILD_VERSION = "qv_plugin_game_balancing_build_version";

static bool s_isInitialized = false;
// number of objects of the class PackagedOnly; while there are any, neither downloaded files nor packs are used
static int s_packagedOnly = 0;
// Has a value exactly while s_packagedOnly is above 0. The attribute omits its destruction at
// program exit.
[[clang::no_destroy]] static std::optional<Resources::OwnContent> s_ownContent;
static std::vector<std::string>& RefusedFolders()
{
    // The list is never deleted, so it stays usable while other static objects are destroyed at
    // program exit.
    static auto& folders = *new std::vector<std::string>;
    return folders;
}

void GameBalancingPlugin::Initialize(const std::string& language, bool shouldDownloadNewsFeedImages,
                                     std::function<void()> callback, bool isNewsFeedsEnabled)
{
    DeviceInfoManager::language = language;
    auto finish = [callback = std::move(callback)] {
        // Set before the event and the callback, so that listeners already see IsInitialized
        // return true.
        s_isInitialized = true;
        OnGameBalancingInitializeComplete.Raise();
        if (callback) callback();
    };
    GameVariableAPI::Initialize(shouldDownloadNewsFeedImages, finish, isNewsFeedsEnabled);
    // From here on, IsBuildVersionChanged returns false, even if the initialization is still
    // running. Whoever needs its answer must ask before calling Initialize.
    QVPlayerPref::SetString(KEY_BUILD_VERSION, DeviceInfoManager::GetBuildVersion());
}

bool GameBalancingPlugin::IsInitialized() { return s_isInitialized; }
bool GameBalancingPlugin::IsBuildVersionChanged()
{
    // Without a stored version, as on the first start, "-1" makes the build count as changed.
    return QVPlayerPref::GetString(KEY_BUILD_VERSION, "-1") != DeviceInfoManager::GetBuildVersion();
}

std::string GameBalancingPlugin::GetVariableValue(std::string_view variableName)
{
    static std::atomic<bool> hasTold = false; // until the variables are there, the game asks for them all the time
    const JsonSchema* schema = GameVariableAPI::Schema();
    if (!schema) {
        // exchange returns the previous value, so only one caller writes the message, even if
        // several threads ask at once.
        if (!hasTold.exchange(true))
            Debug::LogFormat("GameBalancing->GetVariableValue->>Game Variable API has been not Initialized");
        return {};
    }
    // Allows the message again if the schema should be absent later.
    hasTold = false;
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
// A variable that exists but is empty also gives the default value.
std::string GameBalancingPlugin::GetVariableValue(std::string_view variableName, std::string_view defaultValue)
{
    std::string value = GetVariableValue(variableName);
    return value.empty() ? std::string(defaultValue) : value;
}

/// Returns the file's entry in the server's list; null if the server doesn't offer the file.
static const CDNFileInfo* Listed(std::string_view fileName)
{
    const JsonSchema* schema = GameVariableAPI::Schema();
    return schema ? schema->FindFile(fileName) : nullptr;
}

// Callers return empty data for a name without a dot, and don't try the packaged copy either.
static bool HasEnding(const std::string& fileName)
{
    if (fileName.find('.') != std::string::npos) return true;
    Debug::LogFormat("GameBalancing->GetFileData->>File extension is missing in filename: {0}", fileName);
    return false;
}

/// Returns the path of the downloaded file; empty if the packaged one is to be used.
static std::string PathOfDownloaded(std::string_view fileName)
{
    const CDNFileInfo* file = s_packagedOnly ? nullptr : Listed(fileName);
    // The added slash makes the folder "maps" match "maps/a.json" but not "maps2/a.json".
    auto holds = [&](const std::string& folder) { return fileName.starts_with(folder + "/"); };
    // Only asks whether the file exists, not whether it is current, so an older download is used
    // until the new one replaces it.
    bool isUsed = file && file->IsFileExist() && std::ranges::none_of(RefusedFolders(), holds);
    return isUsed ? file->GenerateLocalPath() : std::string();
}

static std::string ReadDownloaded(std::string_view fileName)
{
    const std::string path = PathOfDownloaded(fileName);
    // A failed read gives an empty text, too, which tells callers to use the packaged copy.
    return path.empty() ? path : Files::Read(path).ValueOr({});
}

// Calls back before it returns if the name has no dot or the packaged copy is used, but later if a
// downloaded file is read. Callers must cope with both.
static void ReadInBackground(const std::string& fileName, std::function<std::string()> readPackaged,
                             GameBalancingPlugin::OnFileData callback)
{
    if (!callback) return;
    if (!HasEnding(fileName)) return callback({});
    // Chosen before the background read begins, so a folder refused in the meantime doesn't affect
    // this read.
    const std::string path = PathOfDownloaded(fileName);
    if (path.empty()) return callback(readPackaged());
    auto done = [=](const std::string& data) { callback(data.empty() ? readPackaged() : data); };
    ThreadPool::Run({}, [path] { return Files::Read(path).ValueOr({}); }, done);
}

std::string GameBalancingPlugin::GetFileData(const std::string& fileName, bool isLocalFileEncrypted)
{
    if (!HasEnding(fileName)) return {};
    // isLocalFileEncrypted concerns only the packaged copy, because downloaded files are decrypted
    // before they are stored.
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
    // Must be checked here: the lambda passed on below is never null, so the check in
    // ReadInBackground wouldn't notice a missing callback.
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
// Expects the folder without a slash at its end, since PathOfDownloaded adds one.
void GameBalancingPlugin::RefuseDownloaded(const std::string& folder) { RefusedFolders().push_back(folder); }
GameBalancingPlugin::PackagedOnly::PackagedOnly()
{
    // Counting lets these objects overlap: with two of them, the first creates the content, and it
    // goes only when the count falls from 1 to 0.
    if (s_packagedOnly++ == 0) s_ownContent.emplace();
}
GameBalancingPlugin::PackagedOnly::~PackagedOnly()
{
    if (--s_packagedOnly == 0) s_ownContent.reset();
}
// Returns the path even if the file hasn't been downloaded or its folder is refused; empty only if
// the server doesn't list it.
std::string GameBalancingPlugin::GetFilePath(std::string_view fileName)
{
    const CDNFileInfo* file = Listed(fileName);
    return file ? file->GenerateLocalPath() : std::string();
}

bool GameBalancingPlugin::IsAllRequiredFilesDownload() { return GameVariableAPI::IsAllRequiredFilesDownload(); }
bool GameBalancingPlugin::IsAllFilesDownloaded()
{
    const JsonSchema* schema = GameVariableAPI::Schema();
    // Without a schema no file is known to be missing, so this is true, whereas IsDownloading is
    // false in that case.
    return !schema || schema->AreFilesDownloaded(false);
}
bool GameBalancingPlugin::IsDownloading()
{
    const JsonSchema* schema = GameVariableAPI::Schema();
    return schema && schema->IsDownloading();
}
bool GameBalancingPlugin::IsFileChangeOnServer(std::string_view fileName)
{
    const CDNFileInfo* file = Listed(fileName);
    // False can also mean that the server doesn't list the file.
    return file && file->isFileChangedOnServer;
}
// Concerns the downloaded copy only; a file that exists just in the package gives false.
bool GameBalancingPlugin::IsFileExist(std::string_view fileName)
{
    const CDNFileInfo* file = Listed(fileName);
    return file && file->IsFileExist();
}
void GameBalancingPlugin::IsAnyRequiredFileChangeOnServer(OnGameBalancingFilesQueryComplete callback)
{
    if (!callback) return;
    // Passes the question on only once the known files are there. Until then, the callback
    // receives false at once, which doesn't mean that nothing has changed.
    if (IsAllFilesDownloaded()) return GameVariableAPI::IsAnyRequiredFileChangeOnServer(std::move(callback));
    Debug::LogFormat("GameBalancing->IsAnyRequiredFileChangeOnServer->>Returning False");
    callback(false);
}

void GameBalancingPlugin::GetNewsFeedList(OnNewsFeedDownload callback, bool shouldLoadImagesInMemory)
{
    GameVariableAPI::GetNewsFeedList(std::move(callback), shouldLoadImagesInMemory);
}
void GameBalancingPlugin::DestroyNewsFeedListImages() { GameVariableAPI::DestroyNewsFeedListImages(); }
