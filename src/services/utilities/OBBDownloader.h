// Expansion files of large games on some devices. This game ships whole, so there is never one to fetch.
// At rest: a shop that wants large games in several files.
#pragma once

namespace OBBDownloader {

inline bool StartOBBDownload() { return false; }
inline bool IsOBBFileNotExist() { return false; }

}
