// The part of Util for folders: searching, deleting and copying.
#include "services/utilities/Util.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/data/Wildcards.h"
#include "services/logging/Debug.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

/// Returns the content of a folder, sorted. Links to folders aren't followed.
static std::vector<fs::directory_entry> EntriesOf(const std::string& folder, Util::SearchOption option)
{
    std::vector<fs::directory_entry> entries;
    std::error_code error;
    fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error), end;
    for (; !error && entry != end; entry.increment(error)) {
        entries.push_back(*entry);
        if (option == Util::SearchOption::TopDirectoryOnly) entry.disable_recursion_pending();
    }
    std::sort(entries.begin(), entries.end());
    return entries;
}

static std::vector<std::string> Search(const std::string& path, std::string_view pattern, Util::SearchOption option,
                                       bool wantsFolders)
{
    std::vector<std::string> found;
    for (const fs::directory_entry& entry : EntriesOf(path, option)) {
        std::error_code ignored;
        bool isWanted = wantsFolders ? entry.is_directory(ignored) : entry.is_regular_file(ignored);
        if (isWanted && !pattern.empty() && Wildcards::Match(entry.path().filename().string(), pattern))
            found.push_back(entry.path().string());
    }
    return found;
}

static std::string FirstOf(std::vector<std::string> found) { return found.empty() ? "" : std::move(found.front()); }

void Util::CreateDirectory(const std::string& filePath)
{
    fs::path folder = fs::path(filePath).parent_path();
    std::error_code error;
    if (!folder.empty() && fs::create_directories(folder, error))
        Debug::Log("Created Directory, filePath: " + filePath);
    if (error) Debug::LogException(error.message());
}

void Util::CreateAllDirectoriesInPath(const std::string& dirPath)
{
    std::error_code error;
    fs::create_directories(dirPath, error);
    if (error) Debug::LogException(error.message());
}

bool Util::IsDirectoryExist(const std::string& dirPath)
{
    std::error_code ignored;
    return fs::is_directory(dirPath, ignored);
}

std::vector<std::string> Util::SearchFilesAtPath(const std::string& path, std::string_view pattern, SearchOption option)
{
    return Search(path, pattern, option, false);
}
std::vector<std::string> Util::SearchDirectoriesAtPath(const std::string& path, std::string_view pattern,
                                                       SearchOption option)
{
    return Search(path, pattern, option, true);
}
std::string Util::SearchFileAtPath(const std::string& path, std::string_view pattern, SearchOption option)
{
    return FirstOf(SearchFilesAtPath(path, pattern, option));
}
std::string Util::SearchDirectoryAtPath(const std::string& path, std::string_view pattern, SearchOption option)
{
    return FirstOf(SearchDirectoriesAtPath(path, pattern, option));
}

bool Util::DeleteFile(const std::string& filePath) { return Files::Delete(filePath); }

void Util::DeleteFileRegex(const std::string& parentDir, std::string_view pattern, SearchOption option)
{
    for (const std::string& file : SearchFilesAtPath(parentDir, pattern, option)) DeleteFile(file);
}

bool Util::DeleteFileRegex(const std::string& fileRegex)
{
    size_t slash = fileRegex.rfind('/');
    if (slash == std::string::npos || !IsDirectoryExist(fileRegex.substr(0, slash))) {
        Debug::LogImportant("there is no folder in {0}", fileRegex);
        return false;
    }
    for (const std::string& file : SearchFilesAtPath(fileRegex.substr(0, slash), "*", SearchOption::TopDirectoryOnly))
        if (Text::Contains(Text::Replace(file, "\\", "/"), fileRegex)) DeleteFile(file);
    return true;
}

bool Util::DeleteDirectory(const std::string& directoryPath, bool)
{
    std::error_code error;
    uintmax_t count = fs::remove_all(directoryPath, error);
    if (!error && count > 0) return true;
    std::string reason = error ? error.message() : "there is no such folder";
    Debug::LogFormat("Problem in Deleting Directory:{0}, Error:{1}", directoryPath, reason);
    return false;
}

bool Util::DeleteLongNameDirectory(const std::string& directoryPath) { return DeleteDirectory(directoryPath, false); }

void Util::DeleteDirectory(const std::string& path) { DeleteFileRegex(path, "*", SearchOption::AllDirectories); }

void Util::DeleteDirectoriesRegex(const std::string& parentDir, std::string_view pattern, SearchOption option)
{
    for (const std::string& folder : SearchDirectoriesAtPath(parentDir, pattern, option)) DeleteDirectory(folder);
}

bool Util::DeleteFolderContent(const std::string& dirPath)
{
    std::error_code error;
    std::vector<fs::directory_entry> entries = EntriesOf(dirPath, SearchOption::TopDirectoryOnly);
    std::ranges::stable_partition(entries, [&](const fs::directory_entry& each) { return !each.is_directory(error); });
    for (const fs::directory_entry& entry : entries) {
        fs::remove(entry.path(), error);
        if (!error) continue;
        Log::Error(entry.path().string() + " can't be deleted: " + error.message());
        return false;
    }
    return IsDirectoryExist(dirPath);
}

void Util::CopyDirectory(const std::string& source, const std::string& destination, bool copySubDirs,
                         std::string_view ignoreExtension, const std::vector<std::string>& foldersToIgnore)
{
    std::vector<fs::directory_entry> entries = EntriesOf(source, SearchOption::TopDirectoryOnly);
    CreateAllDirectoriesInPath(destination);
    for (const fs::directory_entry& entry : entries) {
        std::string path = entry.path().string(), name = entry.path().filename().string();
        std::error_code error;
        if (entry.is_directory(error)) {
            if (copySubDirs) CopyDirectory(path, destination + "/" + name, true);
            continue;
        }
        bool isIgnored = std::any_of(foldersToIgnore.begin(), foldersToIgnore.end(),
                                     [&](const std::string& ignored) { return Text::Contains(path, ignored); });
        if (isIgnored) Log::Info("Ignoring and not copying File or folder:" + path);
        if (isIgnored || (!ignoreExtension.empty() && name.ends_with(ignoreExtension))) continue;
        fs::copy_file(path, destination + "/" + name, fs::copy_options::overwrite_existing, error);
        if (error) Log::Error(path + " can't be copied: " + error.message());
    }
}
