// For what mustn't be forgotten, whatever ends the game the next moment: it goes on once the save lies on the disk.
#pragma once

#include "player/save/eSave.h"

#include <functional>

class Component;

namespace KeptSave {

/// The callback hears whether it could be written; not at all once the owner is gone.
void Write(Component& owner, eSave changed, std::function<void(bool isKept)> callback);

}
