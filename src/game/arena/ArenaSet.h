// The hall around the fighters: ring with ropes that swing, show lights, crowd.
#pragma once

class SceneObject;

namespace ArenaSet {

/// In the scene that is being built. The mat's surface lies at height 0, its middle at the origin.
SceneObject& Build();

}
