// A start reads some 400 packaged files, one after the other. The next start reads all of them ahead, several at a
// time, so that the system has them in memory, and the title screen doesn't wait for a slow disk with each.
#pragma once

#include <string>

namespace StartFiles {

/// Reads ahead what the last start read, and begins to note what this one reads.
void Begin();
/// The file was read. From any thread; only the first time counts.
void Note(const std::string& path);
/// Keeps the notes for the next start, now that the player can do something. Waits for the disk.
void Keep();
/// Stops reading ahead; the remaining files are read when they are needed.
void End();

}
