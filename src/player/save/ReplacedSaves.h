// Saves whose place another one has taken on this device. The last few are kept, and a player who has lost something by
// that can have it back.
#pragma once

#include "engine/data/Json.h"
#include "player/save/SavedProgress.h"

#include <functional>
#include <string>
#include <vector>

namespace ReplacedSaves {

/// Keeps the save that lies here by now, with all that this device remembers of the player.
void Keep();
/// Keeps a save that the server had, and that another one will replace there.
void Keep(const Json& save);
/// Of the files in a folder whose names begin so, and end with when they were written, only the newest few stay, and
/// the largest: whatever empties a save again and again leaves nothing but small ones behind.
void LeaveFew(const std::string& folder, const std::string& beginning = {});

/// The newest of the same account that had come much further than that one, with those sections; null where there is
/// none. Saves from before the last HasAsked don't count.
Json FindBetter(const Json& than, const std::vector<std::string>& sections,
                const std::function<SavedProgress(const Json& save)>& progressOf);
void HasAsked();

}
