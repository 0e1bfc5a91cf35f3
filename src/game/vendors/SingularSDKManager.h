// Both services that measure where players come from hear of levels, the first lessons and purchases, where a build
// brings them.
#pragma once

namespace SingularSDKManager {

/// While the game starts, after which it follows the game by itself.
void Start();

}
