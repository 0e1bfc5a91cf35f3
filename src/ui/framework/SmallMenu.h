// Small menus over a screen or a popup, such as the buttons beside a player in a list. The back key closes an open one
// before it does anything else.
#pragma once

#include "engine/base/Event.h"

namespace SmallMenu {

/// Raised when the player presses the back key. A small menu that is open closes itself, and sets the argument.
[[clang::no_destroy]] inline constinit Event<bool&> OnBackEvent;

}
