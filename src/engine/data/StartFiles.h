// Reads ahead, several at a time, the packaged files that the game's last start has read: some 400. Otherwise, the
// title screen would wait for a slow disk with each.
#pragma once

#include <string>

namespace StartFiles {

/// Begins to read the files that the last start has read, and to note those that this start reads.
void Begin();
/// Notes that the file was read. Callable from any thread; only the first call for a file counts.
void Note(const std::string& path);
/// Writes down for the next start which files this one has read, and waits for the disk. Called once the player can do
/// something.
void Keep();
/// Stops reading ahead; the remaining files are read when they are needed.
void End();

}
