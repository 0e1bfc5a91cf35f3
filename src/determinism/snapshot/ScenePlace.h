// Where an object of the scene was: below whom, how it stood there, and whether it and its components were switched on.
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
    Outcome ReturnToParent(SceneObject& object) const;

    Ref<SceneObject> m_parent; // none for a root
    Pose m_pose;
    bool m_isSetActive = true;
    uint32_t m_disabled = 0; // a bit for each of its first components
};
