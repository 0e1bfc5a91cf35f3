// Where an object of the scene was: below whom, and how it stood there.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

class SceneObject;

class ScenePlace
{
public:
    ScenePlace() = default;
    explicit ScenePlace(SceneObject& object);

    enum class Outcome
    {
        Returned,
        Reparented, // it had been moved below another one
        Gone        // its place was destroyed: it stays where it is
    };
    Outcome Restore(SceneObject& object) const;

private:
    Ref<SceneObject> m_parent; // none for a root
    Pose m_pose;
};
