// Effects of the arena during a special: embers over the ring, and glows around the big screen.
#pragma once

class ArenaManager;
class SceneObject;

namespace MomentSet {

/// Adds the effects, which stay hidden until the manager shows them.
void Add(SceneObject& arena, ArenaManager& manager);

}
