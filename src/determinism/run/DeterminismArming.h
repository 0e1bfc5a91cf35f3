// Finds, reads and writes the files of the determinism layer, which lie in one folder.
#pragma once

#include "determinism/run/DeterminismArmFile.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace DeterminismArming {

inline constexpr const char* ArmFileName = "determinism-arm.json";

std::string PathFor(std::string_view fileName);
/// For names that contain values from an arm file: throws InvalidOperation if the path leads out of the folder.
std::string PathForRun(const std::string& fileName);

std::string ArmFilePath();
bool Exists();
/// Set if the program was started with --match: such matches are armed in every build.
inline bool isComputersMatch = false;
/// Otherwise players arm nothing but matches between two devices.
bool ArmFileAllowed(bool isLocalMpMatch, bool developmentBuild);
/// Without a file, the failure says nothing.
Result<DeterminismArmFile> TryLoad();
[[nodiscard]] bool Save(const DeterminismArmFile& arm);
void Delete();

}
