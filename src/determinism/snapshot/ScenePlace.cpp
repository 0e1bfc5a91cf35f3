#include "determinism/snapshot/ScenePlace.h"

#include "engine/scene/SceneObject.h"

/// Calls the function with each of the object's first 32 components and a bit of its own. With these bits, one number
/// says which components are disabled.
template <class Function> static void ForEachBit(SceneObject& object, Function function)
{
    uint32_t bit = 1;
    for (const auto& component : object.Components()) {
        if (bit == 0) return;
        function(*component, bit);
        bit <<= 1;
    }
}

ScenePlace::ScenePlace(SceneObject& object)
    : m_parent(object.Parent()), m_pose(object.LocalPose()), m_isSetActive(object.IsSetActive())
{
    ForEachBit(object, [this](const Component& component, uint32_t bit) {
        if (!component.IsEnabled()) m_disabled |= bit;
    });
}

ScenePlace::Outcome ScenePlace::Restore(SceneObject& object) const
{
    const Outcome outcome = ReturnToParent(object);
    if (outcome != Outcome::Gone) object.SetLocalPose(m_pose);
    object.SetActive(m_isSetActive);
    ForEachBit(object, [this](Component& component, uint32_t bit) { component.SetEnabled(!(m_disabled & bit)); });
    return outcome;
}

ScenePlace::Outcome ScenePlace::ReturnToParent(SceneObject& object) const
{
    if (m_parent.IsDestroyed()) return Outcome::Gone;
    if (object.Parent() == m_parent.Get()) return Outcome::Returned;
    object.SetParent(m_parent.Get(), false);
    return Outcome::Reparented;
}
