// The hall around the fighters: ring with ropes that swing, show lights, crowd.
#pragma once

#include "core/helpers/eScene.h"

class SceneObject;

namespace ArenaSet {

/// Builds the arena in the scene that is being built, with the look of the given arena. The mat's surface is at height
/// 0, with its middle at the origin.
SceneObject& Build(eScene look = eScene::ARENA_3);

}
