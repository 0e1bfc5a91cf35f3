// Keys of motion tables: they contain everything on which a table's values depend. Two devices with the same key have
// the same table.
#pragma once

#include <memory>
#include <optional>
#include <string>

class Animator;
class AnimatorController;
class Clip;
struct TableFigure;

namespace TableKeys {

/// Notes from which clip a copy was made: fighters play copies with other names, and a table's key contains the
/// original's name.
void NoteClipSource(const std::shared_ptr<Clip>& copy, const std::shared_ptr<Clip>& source);
int SourcesNoted();

// Returns the key of the table that tells how far a fighter moves during the clip; absent if nobody knows from which
// file the clip comes.
std::optional<std::string> RootKey(const Animator& live, const AnimatorController* baseController,
                                   const std::shared_ptr<Clip>& clip);
/// Returns the key of the table with the bones' positions during the clip; absent if nobody knows from which file the
/// clip comes. TableLibrary::Variant explains `variant`.
std::optional<std::string> BoneKey(const TableFigure& figure, const std::shared_ptr<Clip>& clip, int variant);

std::string ModelKey(const Animator& live);
/// Returns the number that stands for a key in messages to the other device.
uint64_t Fnv(std::string_view key);
/// Returns a text that changes with the version of the game, of all files that affect fights, and of the tables'
/// format.
const std::string& VersionTag();

}
