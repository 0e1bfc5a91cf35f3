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
    /// Notes the object's pose, which PutBack restores. Call before the object is moved for drawing.
    void Remember(SceneObject& object);
    /// Notes how the objects are drawn, so that PutBack finds out which of them other code has moved since. Call once
    /// everything stands as it is drawn.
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
