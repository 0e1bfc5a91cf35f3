// A low stand with a shining edge, for showing a wrestler.
#pragma once

class SceneObject;

namespace ArenaStand {

constexpr float height = 0.1f; // height of the stand in metres

SceneObject& Make(SceneObject& parent);

}
