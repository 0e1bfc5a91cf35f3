// Reads ahead, several at a time, the packaged files that the game's last start has read: some 400. Otherwise, the
// title screen would wait for a slow disk with each.
#pragma once

#include <string>

namespace StartFiles {

/// Begins to read the files that the last start has read, and to note those that this start reads.
void Begin();
/// Notes that the file was read. Callable from any thread; only the first call for a file counts.
void AddFile(const std::string& path);
/// Saves the list of files that this start has read, so that the next start can read them ahead. Waits for the disk, so
/// it is called only when the start is over and the player can use the game.
void SaveList();
/// Stops reading ahead; the remaining files are read when they are needed.
void End();

}
