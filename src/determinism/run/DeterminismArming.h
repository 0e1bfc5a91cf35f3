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
/// Players may only arm matches between two devices; development builds may arm any fight.
bool ArmFileAllowed(bool isLocalMpMatch, bool developmentBuild);
/// Fails without a text if there is no file.
Result<DeterminismArmFile> TryLoad();
[[nodiscard]] bool Save(const DeterminismArmFile& arm);
void Delete();

}
