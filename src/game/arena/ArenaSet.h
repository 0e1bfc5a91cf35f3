// The hall around the fighters: ring with ropes that swing, show lights, crowd.
#pragma once

#include "core/helpers/eScene.h"

class SceneObject;

namespace ArenaSet {

/// In the scene that is being built, as that arena looks. The mat's surface lies at height 0, its middle at the origin.
SceneObject& Build(eScene look = eScene::ARENA_3);

}
