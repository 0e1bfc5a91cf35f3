// A start reads some 400 packaged files, one when it needs another. The next start asks for all of them at once, side
// by side: the system keeps in memory what was read, and the title doesn't wait for a slow disk with each of them.
#pragma once

#include <string>

namespace StartFiles {

/// Asks for what the last start read, in its order, and notes from now on what this one reads.
void Begin();
/// The file was read. From any thread; only the first time counts.
void Note(const std::string& path);
/// The player can do something: the next start will want what was noted until now. It waits for the disk.
void Keep();
/// What wasn't read yet stays unread.
void End();

}
