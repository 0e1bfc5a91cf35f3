// Tells two services how players progress: levels, the first lessons, and purchases. They measure where players come
// from, and exist only in some builds.
#pragma once

namespace SingularSDKManager {

/// Starts the reports to both services. Called during the game's start.
void Start();

}
