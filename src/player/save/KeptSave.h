// For what mustn't be forgotten, even if the game ends the next moment or the player changes to another device: the
// callback comes once the save lies on the disk and, where the server has a copy, there, too.
#pragma once

#include "player/save/eSave.h"

#include <functional>

class Component;

namespace KeptSave {

/// The callback hears whether it is kept; not at all once the owner is gone.
void Write(Component& owner, eSave changed, std::function<void(bool isKept)> callback);

}
