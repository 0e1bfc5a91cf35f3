// A low stand with a shining edge, on which a wrestler shows himself.
#pragma once

class SceneObject;

namespace ArenaStand {

constexpr float height = 0.1f; // metres

SceneObject& Make(SceneObject& parent);

}
