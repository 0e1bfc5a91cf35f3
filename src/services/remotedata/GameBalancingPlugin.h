// The game's remote variables and data files. A server sends them while the game starts; what it doesn't send comes
// from its last answer, which is stored on the device, or else from the files that are shipped with the game. Main
// thread only.
#pragma once

#include "engine/base/Event.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class NewsFeed;

namespace GameBalancingPlugin {

using NewsFeedList = std::vector<std::shared_ptr<NewsFeed>>;
using OnNewsFeedDownload = std::function<void(const NewsFeedList& newsFeeds, bool isSuccess)>;
using OnGameBalancingFilesQueryComplete = std::function<void(bool isAnyFileChanged)>;
/// A text or bytes; empty if there is no such file.
using OnFileData = std::function<void(const std::string& data)>;

/// Raised when an initialisation has ended, even if no server has answered.
[[clang::no_destroy]] inline constinit Event<> OnGameBalancingInitializeComplete;
/// Raised when the last of the files that the game waits for has arrived. Not raised if all were there already.
[[clang::no_destroy]] inline constinit Event<> OnAllRequiredFilesDownloadComplete;
/// Raised with the file's name after each successful download.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnFileDownloadComplete;

/// The callback is called exactly once.
void Initialize(const std::string& language, bool shouldDownloadNewsFeedImages, std::function<void()> callback,
                bool isNewsFeedsEnabled);
bool IsInitialized();
/// Whether the last initialisation was made by another version of the game, or there was none yet.
bool IsBuildVersionChanged();

/// Empty if there is no such variable, and before the initialisation has ended. A switch is on if its value is "1".
std::string GetVariableValue(std::string_view variableName);
/// The default if there is no such variable, or it isn't a valid number.
int GetVariableValue(std::string_view variableName, int defaultValue);
int64_t GetVariableValue(std::string_view variableName, int64_t defaultValue);
std::string GetVariableValue(std::string_view variableName, std::string_view defaultValue);

/// The name includes the extension: "GameBalancing/_GameVariables.txt". Returns the downloaded file, or else the
/// packaged one; empty if there is neither. The flag says whether the packaged file is encrypted; bytes are never
/// decrypted.
std::string GetFileData(const std::string& fileName, bool isLocalFileEncrypted = false);
std::string GetFileData_Bytes(const std::string& fileName);
/// Reads the downloaded file in the background. If there is none, the callback is called at once.
void GetFileData_Asynchronous(const std::string& fileName, OnFileData callback, bool isLocalFileEncrypted = false);
void GetFileData_Asynchronous_Bytes(const std::string& fileName, OnFileData callback); // At rest: a caller
/// Returns the packaged file, even if another one was downloaded.
std::string GetDefaultFileData(const std::string& fileName, bool isLocalFileEncrypted = false);
/// To be called if a folder's downloaded files don't fit together: from now on, the packaged ones are used.
void RefuseDownloaded(const std::string& folder);
/// While an object exists, the packaged files are used. For data that must be the same on two devices.
class PackagedOnly
{
public:
    PackagedOnly();
    ~PackagedOnly();
    PackagedOnly(const PackagedOnly&) = delete;
    PackagedOnly& operator=(const PackagedOnly&) = delete;
};
/// The path that the downloaded file has or will have; empty if the server doesn't offer the file.
std::string GetFilePath(std::string_view fileName); // At rest: a caller

/// Whether the files that the game waits for at its start are there.
bool IsAllRequiredFilesDownload();
bool IsAllFilesDownloaded();
/// Whether files are still being downloaded. Failed ones are tried again at the next start.
bool IsDownloading();
/// Whether the server has offered another version than the one on this device.
bool IsFileChangeOnServer(std::string_view fileName);
/// Whether a downloaded file exists.
bool IsFileExist(std::string_view fileName);
/// Asks the server again, without changing anything. The callback is always called.
void IsAnyRequiredFileChangeOnServer(OnGameBalancingFilesQueryComplete callback);

void GetNewsFeedList(OnNewsFeedDownload callback, bool shouldLoadImagesInMemory);
void DestroyNewsFeedListImages();

}
