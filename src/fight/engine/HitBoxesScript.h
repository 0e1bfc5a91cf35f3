// The hit boxes of one fighter, each hung on a bone. Sits on the fighter's model beside its animator.
#pragma once

#include "engine/scene/Component.h"

#include <vector>

class HitBox : public HeapObject
{
public:
    Ref<SceneObject> position; // the bone

    void Describe(Fields& f) override;
};

// At rest: collisions.
class HitBoxesScript : public Component
{
public:
    std::vector<Ptr<HitBox>> hitBoxes;

    void Describe(Fields& f) override;
};
