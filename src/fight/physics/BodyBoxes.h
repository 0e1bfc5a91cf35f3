// Hangs the boxes of a wrestler's body on the bones of his model.
#pragma once

#include "engine/base/Heap.h"

#include <vector>

class HitBox;
class SceneObject;

namespace BodyBoxes {

/// Bones that the model lacks get no box. The boxes are a fight's own.
std::vector<Ptr<HitBox>> Of(SceneObject& model);

}
