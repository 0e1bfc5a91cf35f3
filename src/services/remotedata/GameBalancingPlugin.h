// The game's remote variables and data files. A server delivers them while the game starts; what it doesn't deliver
// comes from the last answer kept on the device, and at last from the copies that ship with the game. Main thread only.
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
/// A text or bytes; empty when there is none.
using OnFileData = std::function<void(const std::string& data)>;

/// An initialisation has ended, whether or not a server answered.
[[clang::no_destroy]] inline constinit Event<> OnGameBalancingInitializeComplete;
/// The last of the files that the game waits for has arrived. Not raised when all were there already.
[[clang::no_destroy]] inline constinit Event<> OnAllRequiredFilesDownloadComplete;
/// With the file's name, after each download that succeeded.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnFileDownloadComplete;

/// The callback comes exactly once.
void Initialize(const std::string& language, bool shouldDownloadNewsFeedImages, std::function<void()> callback,
                bool isNewsFeedsEnabled);
bool IsInitialized();
/// Whether the last initialisation was made by another version of the game, or none ever was.
bool IsBuildVersionChanged();

/// Empty when there is no such variable, and before the initialisation has ended. A switch is on when it says "1".
std::string GetVariableValue(std::string_view variableName);
/// The default when there is none, or none that is such a number.
int GetVariableValue(std::string_view variableName, int defaultValue);
int64_t GetVariableValue(std::string_view variableName, int64_t defaultValue);
std::string GetVariableValue(std::string_view variableName, std::string_view defaultValue);

/// By its name with the ending, "GameBalancing/_GameVariables.txt": the downloaded copy, else the packaged one. Empty
/// when there is neither. The flag says whether the packaged copy is encrypted; bytes are never decrypted.
std::string GetFileData(const std::string& fileName, bool isLocalFileEncrypted = false);
std::string GetFileData_Bytes(const std::string& fileName);
/// Reads the downloaded copy in the background. The callback comes at once where there is none.
void GetFileData_Asynchronous(const std::string& fileName, OnFileData callback, bool isLocalFileEncrypted = false);
void GetFileData_Asynchronous_Bytes(const std::string& fileName, OnFileData callback);
/// The packaged copy only.
std::string GetDefaultFileData(const std::string& fileName, bool isLocalFileEncrypted = false);
/// For whoever finds that the downloaded files of a folder don't fit together: from now on the packaged copies count.
void RefuseDownloaded(const std::string& folder);
/// While one lives, the packaged copies of all files count: for what two devices must read alike.
class PackagedOnly
{
public:
    PackagedOnly();
    ~PackagedOnly();
    PackagedOnly(const PackagedOnly&) = delete;
    PackagedOnly& operator=(const PackagedOnly&) = delete;
};
/// Where the downloaded copy is or will be; empty for a file that the server doesn't offer.
std::string GetFilePath(std::string_view fileName);

/// The files that the game waits for at its start.
bool IsAllRequiredFilesDownload();
bool IsAllFilesDownloaded();
/// Whether some are still on their way; those that failed come with the next start.
bool IsDownloading();
/// Whether the server offered another version than this device had.
bool IsFileChangeOnServer(std::string_view fileName);
/// Whether a downloaded copy is there.
bool IsFileExist(std::string_view fileName);
/// Asks the server again, and changes nothing. The callback always comes.
void IsAnyRequiredFileChangeOnServer(OnGameBalancingFilesQueryComplete callback);

void GetNewsFeedList(OnNewsFeedDownload callback, bool shouldLoadImagesInMemory);
void DestroyNewsFeedListImages();

}
