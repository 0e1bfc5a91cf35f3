// Starts everything besides the game itself: logs, device and utilities. Called once, after the engine's start.
#pragma once

namespace Services {

void Start();

}
