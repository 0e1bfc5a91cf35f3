// What the arena lights up while a special lasts: embers over the ring, and glows around the big screen.
#pragma once

class ArenaManager;
class SceneObject;

namespace MomentSet {

/// All of it waits for the manager to show it.
void Add(SceneObject& arena, ArenaManager& manager);

}
