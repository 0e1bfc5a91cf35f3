// Hides the mouse's arrow where it would only be in the way: while the player uses keys or a gamepad, and in a fight in
// which the mouse rests. The arrow comes back when the mouse is used.
#pragma once

namespace MouseArrow {

/// Begins to watch the player's devices. Called once, when the game starts.
void Start();
bool IsShown(); // for tests

}
