// Everything beside the game itself: logs, the device, utilities. Started once, after the engine.
#pragma once

namespace Services {

void Start();

}
