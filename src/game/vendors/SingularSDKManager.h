// Tells two services how players progress: levels, the first lessons, and purchases. They measure where players come
// from, and exist only in some builds.
#pragma once

namespace SingularSDKManager {

/// Called during the game's start. From then on, everything is reported without further calls.
void Start();

}
