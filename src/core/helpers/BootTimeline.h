// How long each step of a cold start takes: kept in memory until the player can do something, then written as one block
// to "boot-timeline.log". Main thread only. Other games of this maker mark more: networks that nobody signs in to here,
// and packs of assets that come later.
#pragma once

#include <string_view>

namespace BootTimeline {

/// Before the first scene: marks that moment, and from then on every scene that was loaded.
void Start();
void Mark(std::string_view milestone);
/// The last one: what comes later is no part of the start.
void Complete(std::string_view milestone);

}
