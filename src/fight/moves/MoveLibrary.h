// The definitions of all moves, each loaded once from its file and then frozen: they are linked to each other, shared
// by all fighters and never changed. A fighter plays a copy.
//
// JSON files name them by their path, or by the file's name alone if the folder is fixed:
//
//     "attackMoves": ["16_MoveAssets/Male/Basic/Tap_1/Tap_1"]
#pragma once

#include "engine/base/Heap.h"

#include <string>
#include <vector>

class MoveInfo;

namespace MoveLibrary {

/// Returns the move; null if there is none at this path. Errors in a file are logged when it is loaded.
Ptr<MoveInfo> Load(const std::string& path);
/// The moves directly in the folder, in order of their names.
std::vector<Ptr<MoveInfo>> LoadAll(const std::string& folder);

/// Makes members that point to moves, hits, links and basic moves readable from JSON.
void RegisterReaders();

}
