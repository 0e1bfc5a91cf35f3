// For changes that must not get lost, even if the game ends at once or the player changes to another device: calls back
// once the save is on the disk and, if the server has a copy, there as well.
#pragma once

#include "player/save/eSave.h"

#include <functional>

class Component;

namespace KeptSave {

/// `callback` gets whether the save was written. It isn't called if `owner` is gone.
void Write(Component& owner, eSave changed, std::function<void(bool isKept)> callback);

}
