// Attaches the boxes of a wrestler's body to the bones of the model.
#pragma once

#include "engine/base/Heap.h"

#include <vector>

class HitBox;
class SceneObject;

namespace BodyBoxes {

/// Makes the boxes of a model, which belong to the fight's objects. Bones that the model lacks get none.
std::vector<Ptr<HitBox>> Of(SceneObject& model);

}
