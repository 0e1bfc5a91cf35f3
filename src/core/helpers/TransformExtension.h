// Finds and creates children of scene objects.
// At rest: a screen that keeps its rows by hand; Rows and Templates do it for all.
#pragma once

#include <vector>

class SceneObject;

namespace TransformExtension {

std::vector<SceneObject*> GetChilds(const SceneObject& parent);
/// Returns the index of the root's child that is the object, or contains it; -1 if there is none.
int GetChildIndex(const SceneObject& source, const SceneObject& root);
/// Creates a copy of `original` with its name, below `source` or at the root of the scene.
SceneObject& InstantiateChild(SceneObject& source, const SceneObject& original, bool toWorld);

}
