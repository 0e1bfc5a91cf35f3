// Sends levels, the first lessons and purchases to both services that measure where players come from, in builds that
// contain them.
#pragma once

namespace SingularSDKManager {

/// Called during the game's start; afterwards it reports by itself.
void Start();

}
