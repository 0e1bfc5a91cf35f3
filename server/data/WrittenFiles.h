// Files that people write for the games: a folder with a file for each message or piece of news. They are read again
// whenever a game asks.
#pragma once

#include "engine/data/Json.h"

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

/// Returns the folder's files, sorted by name. Files that can't be read are reported to their author and left out.
std::vector<WrittenFile> WrittenFilesIn(const std::string& folder);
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
