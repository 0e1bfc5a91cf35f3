// Finds, reads and writes the files of the determinism layer, which lie in one folder.
#pragma once

#include "determinism/run/DeterminismArmFile.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace DeterminismArming {

inline constexpr const char* ArmFileName = "determinism-arm.json";

std::string PathFor(std::string_view fileName);
/// Returns the path of a run's file. Throws InvalidOperation if the name, which may contain values from an arm file,
/// leads out of the folder.
std::string PathForRun(const std::string& fileName);

std::string ArmFilePath();
bool Exists();
/// True if the program was started with --match: then an arm file, which says how to run the fight, counts in every
/// build.
inline bool isComputersMatch = false;
/// Whether an arm file counts for this match: players may only arm matches between two devices, development builds any
/// fight.
bool ArmFileAllowed(bool isLocalMpMatch, bool developmentBuild);
/// Reads the arm file. Fails without a text if there is none.
Result<DeterminismArmFile> TryLoad();
[[nodiscard]] bool Save(const DeterminismArmFile& arm);
void Delete();

}
