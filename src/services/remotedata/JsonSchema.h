// What the game-variables service answered, or the copy of it that the device or the package keeps: remote variables,
// data files and news.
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

    /// Null when its version or cohort is no number.
    static std::unique_ptr<JsonSchema> Read(const Json& reply);

    /// Null when it isn't listed.
    CDNFileInfo* FindFile(std::string_view fileName) const;
    bool AreFilesDownloaded(bool onlyRequired) const;
    bool IsDownloading() const;
    /// Loads the files that the game waits for first; the others follow once these are there.
    void DownloadFiles() const;
    void DownloadNonRequiredFiles() const;

    float gameVariableVersion = 0.0f;
    int cohortId = 0;
    std::map<std::string, std::string, std::less<>> gameVariables;
    std::vector<std::shared_ptr<CDNFileInfo>> files;
    std::optional<NewsFeedList> newsFeedList; // by position; absent when nothing was said about news

    // The packaged copies of data files: one made for the platform, else the common one. Empty when there is none. From
    // any thread.
    static std::string GetLocalFileData(const std::string& fileName, bool isLocalFileEncrypted);
    static std::string GetLocalFileData_Byte(const std::string& fileName);
    /// That of each package, the latest first, until one serves: what a pack gets wrong, the game still has. False
    /// where none does.
    static bool AnyLocalCopy(const std::string& fileName, const std::function<bool(const std::string& text)>& serves);

private:
    void StartFilesDownload(bool areRequired) const;
};
