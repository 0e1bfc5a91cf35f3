/*
 * Lists children, climbs parent links, and copies objects into the tree.
 */
#include "core/helpers/TransformExtension.h"

#include "engine/scene/SceneObject.h"

std::vector<SceneObject*> TransformExtension::GetChilds(const SceneObject& parent)
{
    std::vector<SceneObject*> children;
    for (int i = 0; i < parent.ChildCount(); ++i) children.push_back(&parent.Child(i));
    return children;
}

int TransformExtension::GetChildIndex(const SceneObject& source, const SceneObject& root)
{
    // Climbs until the parent is the root. The root itself, or an object outside it, climbs past
    // the top to null and gives -1.
    const SceneObject* at = &source;
    while (at && at->Parent() != &root) at = at->Parent();
    return at ? at->SiblingIndex() : -1;
}

SceneObject& TransformExtension::InstantiateChild(SceneObject& source, const SceneObject& original, bool toWorld)
{
    return SceneObject::Copy(original, toWorld ? nullptr : &source, true);
}
