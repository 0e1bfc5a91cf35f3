// A low stand with a shining edge, for showing a wrestler.
#pragma once

class SceneObject;

namespace ArenaStand {

constexpr float height = 0.1f; // metres

SceneObject& Make(SceneObject& parent);

}
