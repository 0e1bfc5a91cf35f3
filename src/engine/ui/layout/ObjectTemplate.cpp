/*
 * Keeps an original object inactive in a scene of its own and makes copies of it. Both ways to
 * instantiate start from CopyAsleep and activate the copy last, so that its components start with
 * everything already set.
 */
#include "engine/ui/layout/ObjectTemplate.h"

#include "engine/scene/Scenes.h"

ObjectTemplate::ObjectTemplate(SceneObject& original)
    : m_shelf(std::make_unique<Scene>("Template of " + original.Name())), m_original(original)
{
    original.SetActive(false);
    original.MoveToRootOf(*m_shelf);
}

// Stands where Scenes.h is included, since deleting the shelf needs the complete Scene type.
ObjectTemplate::~ObjectTemplate() = default;

SceneObject& ObjectTemplate::CopyAsleep(SceneObject* parent, CopyName name) const
{
    return SceneObject::Copy(*m_original, parent, name == CopyName::Kept);
}

SceneObject& ObjectTemplate::Instantiate(SceneObject* parent, CopyName name) const
{
    SceneObject& made = CopyAsleep(parent, name);
    made.SetActive(true);
    return made;
}

SceneObject& ObjectTemplate::InstantiateAt(Vec3 position, Quat rotation, SceneObject* parent) const
{
    SceneObject& made = CopyAsleep(parent);
    made.SetPosition(position);
    made.SetRotation(rotation);
    made.SetActive(true);
    return made;
}
