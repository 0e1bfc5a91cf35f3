// Finds, reads and writes the files of the determinism layer, which all lie in one folder.
#pragma once

#include "determinism/run/DeterminismArmFile.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace DeterminismArming {

inline constexpr const char* ArmFileName = "determinism-arm.json";

std::string PathFor(std::string_view fileName);
/// For names that are made of what an arm file says: throws InvalidOperation when one leads out of the folder.
std::string PathForRun(const std::string& fileName);

std::string ArmFilePath();
bool Exists();
/// The computer fights itself, as whoever started the program has asked: such a match is armed in every build.
inline bool isComputersMatch = false;
/// Otherwise players arm nothing but matches between two devices.
bool ArmFileAllowed(bool isLocalMpMatch, bool developmentBuild);
/// Without a file, the failure says nothing.
Result<DeterminismArmFile> TryLoad();
[[nodiscard]] bool Save(const DeterminismArmFile& arm);
void Delete();

}
