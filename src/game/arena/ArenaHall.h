// The place in which the ring stands: its stage, spectators and lamps, and where the big screen hangs. The models are
// made by tools/art/halls.py.
#pragma once

#include <string>

class SceneObject;

namespace ArenaHall {

/// Builds this hall around the arena's ring, in place of the one that is there.
void Build(SceneObject& arena, const std::string& name);

}
