// What people write for the games: a folder with a file for each message, piece of news and the like. They are read
// anew whenever a game asks.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace Servers {

struct WrittenFile
{
    std::string name;
    Json content;     // an object
    int64_t time = 0; // since when it is so, in milliseconds since 1970

    /// It is known by its name: its words may still change.
    int64_t Id(int bytes) const;
};

/// In the order of their names. What can't be read is told and left out.
std::vector<WrittenFile> WrittenFilesIn(const std::string& folder);
/// Of one that is named like "/pictures/Ring.png". Games keep what they have from an address, so a picture that has
/// changed gets another.
std::string AddressOfPicture(const std::string& serversFolder, const std::string& named);
/// As games can read it; empty for any other.
std::string TypeOfPicture(const std::string& name);
/// Empty where it can be shown, or lies elsewhere.
std::string ProblemOfPicture(const std::string& serversFolder, const std::string& named);
/// Whoever writes a time since 1970 may take one unit for the other: in seconds, this would be after the year 5138.
inline bool IsInMilliseconds(int64_t time) { return time >= 100'000'000'000; }
/// What is wrong with a file, once. From any thread.
void TellWhoeverWrote(const std::string& path, const std::string& problem);

}
