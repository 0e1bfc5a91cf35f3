// Files that people write for the games: a folder with a file for each message or piece of news. Changes are found when
// a game asks.
#pragma once

#include "engine/data/Json.h"

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Servers {

struct WrittenFile
{
    std::string name;
    Json content;     // what the file contains: a JSON object
    int64_t time = 0; // time of the last change, in milliseconds since 1970

    /// Returns a number that identifies the file and fits into this many bytes. It is made from the file's name, so it
    /// stays the same when the content changes.
    int64_t Id(int bytes) const;
};

/// Tells versions of a file apart: each change of the file makes another one.
struct FileVersion
{
    std::filesystem::file_time_type time = {};
    uintmax_t size = 0;
    bool canBeRead = false;

    static FileVersion Of(const std::string& path);
    bool operator==(const FileVersion&) const = default;
};

/// Returns the folder's files, sorted by name. Files that can't be read are reported to their author and left out.
std::vector<WrittenFile> WrittenFilesIn(const std::string& folder);

/// A folder that may have thousands of such files. Each is only read again once it has changed.
class WrittenFolder
{
public:
    explicit WrittenFolder(std::string path) : m_path(std::move(path)) {}

    /// Returns the names of the files that were written or deleted since the last call. If somebody has written to an
    /// old file in place, this may take some more calls: each looks at a few old files only.
    std::vector<std::string> Changes();
    /// Returns the file as it was read last; null if it is gone or can't be read.
    const WrittenFile* Find(const std::string& name) const;

private:
    struct File
    {
        FileVersion read;
        std::optional<WrittenFile> written;
    };

    /// Reads the file if it has changed, and returns whether it has.
    bool ReadAgain(const std::string& name);

    std::string m_path;
    std::map<std::string, File> m_files;
    std::string m_lastSeen;                         // the old file that was looked at last
    std::filesystem::file_time_type m_changed = {}; // the folder's time when all its files were looked at
    bool m_mayHaveMissed = false; // whether files may have been added since without changing the folder's time
};
/// Returns the address from which games load a picture that is named like "/pictures/Ring.png". The address changes
/// with the picture, since games load each address only once.
std::string AddressOfPicture(const std::string& serversFolder, const std::string& named);
/// Returns the picture's type; empty if games can't read it.
std::string TypeOfPicture(const std::string& name);
/// Returns what is wrong with a picture; empty if it can be shown or is on another server.
std::string ProblemOfPicture(const std::string& serversFolder, const std::string& named);
/// Whether a time is in milliseconds, not in seconds by mistake. As seconds, the smallest accepted number would be
/// after the year 5138.
inline bool IsInMilliseconds(int64_t time) { return time >= 100'000'000'000; }
/// Reports a problem with a file to its author, once. May be called from any thread.
void TellAuthor(const std::string& path, const std::string& problem);

}
