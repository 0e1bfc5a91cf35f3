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
/// Receives a file's content as text or bytes; empty if there is no such file.
using OnFileData = std::function<void(const std::string& data)>;

/// Raised when the variables and the list of files can be read, even if no server has answered.
[[clang::no_destroy]] inline constinit Event<> OnGameBalancingInitializeComplete;
/// Raised when the last of the files for which the game's start waits has arrived. Not raised if all were there
/// already.
[[clang::no_destroy]] inline constinit Event<> OnAllRequiredFilesDownloadComplete;
/// Raised with the file's name after each successful download.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnFileDownloadComplete;

/// Requests the variables and the list of files. The callback is called exactly once.
void Initialize(const std::string& language, bool shouldDownloadNewsFeedImages, std::function<void()> callback,
                bool isNewsFeedsEnabled);
bool IsInitialized();
/// Returns whether another version of the game ran on this device when Initialize was last called; also true if there
/// was no earlier call.
bool IsBuildVersionChanged();

/// Returns a remote variable; empty if there is none with that name, and before the initialisation has ended. A switch
/// is on if its value is "1".
std::string GetVariableValue(std::string_view variableName);
/// Returns a remote variable as a number; the default if there is none with that name, or it isn't a valid number.
int GetVariableValue(std::string_view variableName, int defaultValue);
int64_t GetVariableValue(std::string_view variableName, int64_t defaultValue);
std::string GetVariableValue(std::string_view variableName, std::string_view defaultValue);

/// Returns the downloaded file, or else the packaged one; empty if there is neither. The name includes the extension:
/// "GameBalancing/_GameVariables.txt". `isLocalFileEncrypted` says whether the packaged file is encrypted.
std::string GetFileData(const std::string& fileName, bool isLocalFileEncrypted = false);
std::string GetFileData_Bytes(const std::string& fileName);
/// Reads the downloaded file in the background. If there is none, the callback gets the packaged file at once.
void GetFileData_Asynchronous(const std::string& fileName, OnFileData callback, bool isLocalFileEncrypted = false);
// At rest: nothing calls this yet
void GetFileData_Asynchronous_Bytes(const std::string& fileName, OnFileData callback);
/// Returns the packaged file, even if another one was downloaded.
std::string GetDefaultFileData(const std::string& fileName, bool isLocalFileEncrypted = false);
/// Uses the packaged files of a folder from now on, because its downloaded ones don't fit together.
void RefuseDownloaded(const std::string& folder);
/// While such an object exists, the game only uses the packaged files. For data that must be equal on two devices.
class PackagedOnly
{
public:
    PackagedOnly();
    ~PackagedOnly();
    PackagedOnly(const PackagedOnly&) = delete;
    PackagedOnly& operator=(const PackagedOnly&) = delete;
};
/// Returns the path that the downloaded file has or will have; empty if the server doesn't offer the file.
std::string GetFilePath(std::string_view fileName); // At rest: nothing calls this yet

/// Returns whether all files for which the game's start waits have arrived.
bool IsAllRequiredFilesDownload();
bool IsAllFilesDownloaded();
/// Whether files are still being downloaded. Failed ones are tried again at the next start.
bool IsDownloading();
/// Whether the server has offered another version than the one on this device.
bool IsFileChangeOnServer(std::string_view fileName);
/// Returns whether the file was downloaded.
bool IsFileExist(std::string_view fileName);
/// Asks the server whether it has other versions of the files for which the game's start waits, without changing
/// anything. The callback is always called.
void IsAnyRequiredFileChangeOnServer(OnGameBalancingFilesQueryComplete callback);

void GetNewsFeedList(OnNewsFeedDownload callback, bool shouldLoadImagesInMemory);
void DestroyNewsFeedListImages();

}
