#include "determinism/snapshot/ScenePlace.h"

#include "engine/scene/SceneObject.h"

ScenePlace::ScenePlace(SceneObject& object) : m_parent(object.Parent()), m_pose(object.LocalPose()) {}

ScenePlace::Outcome ScenePlace::Restore(SceneObject& object) const
{
    if (m_parent.IsDestroyed()) return Outcome::Gone;
    bool wasMoved = object.Parent() != m_parent.Get();
    if (wasMoved) object.SetParent(m_parent.Get(), false);
    object.SetLocalPose(m_pose);
    return wasMoved ? Outcome::Reparented : Outcome::Returned;
}
