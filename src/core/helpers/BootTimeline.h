// Measures each part of the game's start. The times are kept in memory until the player can do something, and then
// written to "boot-timeline.log". Main thread only.
#pragma once

#include <string_view>

namespace BootTimeline {

/// Called before the first scene. Notes this moment, and from then on when each scene is loaded.
void Start();
void Mark(std::string_view milestone);
/// Notes the end of the start's last part, and ends the measurement.
void Complete(std::string_view milestone);

}
