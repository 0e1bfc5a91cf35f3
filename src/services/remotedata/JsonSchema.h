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

    /// Reads the answer; null if the version or the cohort isn't a number.
    static std::unique_ptr<JsonSchema> Read(const Json& reply);

    /// Returns the file's entry; null if the file isn't listed.
    CDNFileInfo* FindFile(std::string_view fileName) const;
    bool AreFilesDownloaded(bool onlyRequired) const;
    bool IsDownloading() const;
    /// Downloads the missing files without which the game can't start. If it has all of these already, downloads the
    /// other missing files.
    void DownloadFiles() const;
    void DownloadNonRequiredFiles() const;

    float gameVariableVersion = 0.0f;
    int cohortId = 0;
    std::map<std::string, std::string, std::less<>> gameVariables;
    std::vector<std::shared_ptr<CDNFileInfo>> files;
    // the news, sorted by position; absent if the answer contained no list of them
    std::optional<NewsFeedList> newsFeedList;

    // Returns a packaged data file: the platform's own version, or else the common one. Empty if there is none. May be
    // called from any thread.
    static std::string GetLocalFileData(const std::string& fileName, bool isLocalFileEncrypted);
    static std::string GetLocalFileData_Byte(const std::string& fileName);
    /// Calls `serves` with each packaged copy of the file until it returns true: first those in downloaded packs, the
    /// latest one first, then the game's own. So a faulty copy in a pack does no harm. Returns false if no copy is
    /// accepted.
    static bool AnyLocalCopy(const std::string& fileName, const std::function<bool(const std::string& text)>& serves);

private:
    void StartFilesDownload(bool areRequired) const;
};
