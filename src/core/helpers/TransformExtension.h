// Children of scene objects, by template and by their place.
// At rest: a screen that keeps its rows by hand; Rows and Templates do it for all.
#pragma once

#include <vector>

class SceneObject;

namespace TransformExtension {

std::vector<SceneObject*> GetChilds(const SceneObject& parent);
/// The place among the root's children of the one that holds the object, or is it; -1 when none does.
int GetChildIndex(const SceneObject& source, const SceneObject& root);
/// A copy under the template's own name; in the world it stands by itself.
SceneObject& InstantiateChild(SceneObject& source, const SceneObject& original, bool toWorld);

}
