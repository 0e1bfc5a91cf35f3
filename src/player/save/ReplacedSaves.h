// Saves that another one has replaced on this device. The last few are kept, so that a player who has lost something by
// that can have it back.
#pragma once

#include "engine/data/Json.h"
#include "player/save/SavedProgress.h"

#include <functional>
#include <string>
#include <vector>

namespace ReplacedSaves {

/// Keeps the current save with everything that this device knows of the player.
void StoreCopy();
/// Keeps a copy of the server's save, which is about to be replaced.
void StoreCopy(const Json& save);
/// Deletes files in the folder whose names start with `beginning` and end with their time. The newest few stay, and so
/// does the largest one, in case a fault empties the save repeatedly and all newer files are small.
void DeleteOldCopies(const std::string& folder, const std::string& beginning = {});

/// Returns the newest kept save of the same account that had much more progress than `than`; null if there is none.
/// `sections` are the keys that this version of the game knows. `progressOf` measures a save's progress. Leaves out
/// saves that were kept before the last call of MarkAsAsked, since the player has been asked about them.
Json FindBetter(const Json& than, const std::vector<std::string>& sections,
                const std::function<SavedProgress(const Json& save)>& progressOf);
/// Notes that the player has been asked about all saves that are kept now.
void MarkAsAsked();
}
