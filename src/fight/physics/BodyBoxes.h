// Attaches the boxes of a wrestler's body to the bones of the model.
#pragma once

#include "engine/base/Heap.h"

#include <vector>

class HitBox;
class SceneObject;

namespace BodyBoxes {

/// Bones that the model lacks get no box. The boxes belong to the fight's objects.
std::vector<Ptr<HitBox>> Of(SceneObject& model);

}
