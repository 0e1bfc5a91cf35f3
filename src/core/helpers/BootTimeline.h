// Measures each step of a cold start: kept in memory until the player can do something, then written as one block to
// "boot-timeline.log". Main thread only.
#pragma once

#include <string_view>

namespace BootTimeline {

/// Called before the first scene: marks that moment, and from then on every loaded scene.
void Start();
void Mark(std::string_view milestone);
/// Marks the last step and ends the measurement.
void Complete(std::string_view milestone);

}
