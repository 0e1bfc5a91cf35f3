// Finds, reads and writes the files of the determinism layer, which lie in one folder.
#pragma once

#include "determinism/run/DeterminismArmFile.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace DeterminismArming {

inline constexpr const char* ArmFileName = "determinism-arm.json";

std::string PathFor(std::string_view fileName);
/// Returns the path of a file that a run reads or writes. Throws InvalidOperation if the name leads out of the folder:
/// it may contain values from an arm file, the file that says how to run the next fight.
std::string PathForRun(const std::string& fileName);

std::string ArmFilePath();
bool Exists();
/// True if the program was started with --match: then an arm file, which says how to run the fight, counts in every
/// build.
inline bool isComputersMatch = false;
/// Whether this match follows an arm file: in players' builds, only matches between two devices do; in development
/// builds, any fight does.
bool ArmFileAllowed(bool isLocalMpMatch, bool developmentBuild);
/// Reads the arm file, which says how to run the fight. If there is none, the failure has no text.
Result<DeterminismArmFile> TryLoad();
[[nodiscard]] bool Save(const DeterminismArmFile& arm);
void Delete();

}
