// The saved place of a scene object: its parent, its pose, and whether it and its components were active.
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
        Reparented, // the object had another parent by now, and got its old one back
        Gone        // the object's old parent was destroyed, so the object stays where it is
    };
    Outcome Restore(SceneObject& object) const;

private:
    Outcome ReturnToParent(SceneObject& object) const;

    Ref<SceneObject> m_parent; // the object's parent when its place was saved; empty if it had none
    Pose m_pose;
    bool m_isSetActive = true;
    uint32_t m_disabled = 0; // a bit for each of the object's first components, set if the component was inactive
};
