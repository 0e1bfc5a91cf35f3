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
void Keep();
/// Keeps a copy of the server's save, which is about to be replaced.
void Keep(const Json& save);
/// Deletes files in the folder whose names start with `beginning` and end with their time. The newest few stay, and so
/// does the largest one, in case a fault empties the save repeatedly and all newer files are small.
void LeaveFew(const std::string& folder, const std::string& beginning = {});

/// Of the kept saves of the same account, returns the newest one that had much more progress than `than`, reduced to
/// these sections; null if there is none. Saves from before the last HasAsked don't count.
Json FindBetter(const Json& than, const std::vector<std::string>& sections,
                const std::function<SavedProgress(const Json& save)>& progressOf);
void HasAsked();

}
