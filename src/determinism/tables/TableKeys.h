// Names for motion tables: all that a table's values depend on, spelled out. Two devices with the same key have the
// same table.
#pragma once

#include <memory>
#include <optional>
#include <string>

class Animator;
class AnimatorController;
class Clip;
struct TableFigure;

namespace TableKeys {

/// Fighters play copies of clips, under names of their own. A table is named after the clip that was copied.
void NoteClipSource(const std::shared_ptr<Clip>& copy, const std::shared_ptr<Clip>& source);
int SourcesNoted();

// Absent for a clip whose source nobody noted.
std::optional<std::string> RootKey(const Animator& live, const AnimatorController* baseController,
                                   const std::shared_ptr<Clip>& clip);
/// The variant is that of the bone table.
std::optional<std::string> BoneKey(const TableFigure& figure, const std::shared_ptr<Clip>& clip, int variant);

std::string ModelKey(const Animator& live);
/// A key's number in the exchange with the other device.
uint64_t Fnv(std::string_view key);
/// Of the game, of all that fights read, and of the format of the files.
const std::string& VersionTag();

}
