// Poses that objects have only in the drawn picture. The fight doesn't see them: afterwards the objects are as the step
// left them.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <vector>

class SceneObject;

class DrawnPoses
{
public:
    /// Call before the object is moved for drawing.
    void Remember(SceneObject& object);
    /// Call once everything stands as it is drawn.
    void Settle();
    /// Puts back all objects, except those that other code has moved since.
    void PutBack();

private:
    struct Moved
    {
        Ref<SceneObject> object;
        Pose step, drawn;
    };
    std::vector<Moved> m_moved;
};
