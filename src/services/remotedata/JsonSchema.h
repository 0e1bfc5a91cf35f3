// The answer of the game-variables service, or the copy of it that is stored on the device or in the package: remote
// variables, data files and news.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class CDNFileInfo;
class Json;
class NewsFeed;

class JsonSchema
{
public:
    using NewsFeedList = std::vector<std::shared_ptr<NewsFeed>>;

    /// Null if the version or the cohort isn't a number.
    static std::unique_ptr<JsonSchema> Read(const Json& reply);

    /// Null if the file isn't listed.
    CDNFileInfo* FindFile(std::string_view fileName) const;
    bool AreFilesDownloaded(bool onlyRequired) const;
    bool IsDownloading() const;
    /// First downloads the files that the game waits for, and then the others.
    void DownloadFiles() const;
    void DownloadNonRequiredFiles() const;

    float gameVariableVersion = 0.0f;
    int cohortId = 0;
    std::map<std::string, std::string, std::less<>> gameVariables;
    std::vector<std::shared_ptr<CDNFileInfo>> files;
    std::optional<NewsFeedList> newsFeedList; // sorted by position; absent if the answer contained no list of news

    // The packaged data files: the platform's own version, or else the common one. Empty if there is none. May be
    // called from any thread.
    static std::string GetLocalFileData(const std::string& fileName, bool isLocalFileEncrypted);
    static std::string GetLocalFileData_Byte(const std::string& fileName);
    /// Calls `serves` with the file of each package, the latest first, until it returns true. So a faulty file in a
    /// pack is replaced by the game's own. False if no file is accepted.
    static bool AnyLocalCopy(const std::string& fileName, const std::function<bool(const std::string& text)>& serves);

private:
    void StartFilesDownload(bool areRequired) const;
};
