// A start reads some 400 packaged files, one after the other. The next start reads all of them ahead, several at a
// time, so that the system has them in memory, and the title screen doesn't wait for a slow disk with each.
#pragma once

#include <string>

namespace StartFiles {

/// Reads ahead what the last start read, and begins to note what this one reads.
void Begin();
/// Notes that the file was read. Callable from any thread; only the first call for a file counts.
void Note(const std::string& path);
/// Writes the notes for the next start, and waits for the disk. Called once the player can do something.
void Keep();
/// Stops reading ahead; the remaining files are read when they are needed.
void End();

}
