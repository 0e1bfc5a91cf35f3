// The definitions of all moves, each loaded once from its file and then frozen: they are linked to each other, shared
// by all fighters and never changed. Who plays a move copies it.
//
// In JSON they are named by their path, or by the file's name alone among those of one folder:
//
//     "attackMoves": ["16_MoveAssets/Male/Basic/Tap_1/Tap_1"]
#pragma once

#include "engine/base/Heap.h"

#include <string>
#include <vector>

class MoveInfo;

namespace MoveLibrary {

/// Absent when there is no such move. What is wrong with a file is logged when it is loaded.
Ptr<MoveInfo> Load(const std::string& path);
/// The moves directly in the folder, in order of their names.
std::vector<Ptr<MoveInfo>> LoadAll(const std::string& folder);

/// From now on, members that point to moves, hits, links and basic moves can be read from JSON.
void RegisterReaders();

}
