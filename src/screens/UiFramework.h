// Starts the game's user interface.
#pragma once

namespace UiFramework {

/// Registers the screens of all folders and makes the popup queue. Call it after the engine has started.
void Start();

}
