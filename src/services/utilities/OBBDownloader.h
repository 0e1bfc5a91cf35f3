// Expansion files of large games, which some devices need. This game is shipped in one piece, so there are none to
// download.
// At rest: a shop that wants large games in several files.
#pragma once

namespace OBBDownloader {

inline bool StartOBBDownload() { return false; }
inline bool IsOBBFileNotExist() { return false; }

}
