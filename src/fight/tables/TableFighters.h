// The fighters in the ring for the motion tables, and the bones of their hit boxes.
#pragma once

#include "determinism/tables/TableFigure.h"
#include "engine/scene/SceneObject.h"

class AnimatorControl;

struct TableFighter : TableFigure
{
    Ref<AnimatorControl> Mc;
    Ref<SceneObject> Model;              // the object with the animator
    std::vector<Ref<SceneObject>> Bones; // without repetition, in the order of the hit boxes and of the paths
};

struct BoneRef
{
    std::shared_ptr<const TableFighter> Owner;
    int Index = 0;
};

namespace TableFighters {

/// Null if the bone belongs to no fighter in the ring.
const BoneRef* BoneRefFor(const SceneObject& bone);
/// Updates the fighters in the ring; true if they have changed.
bool EnsureFighters();
/// Null if no fighter in the ring has this wrapper.
std::shared_ptr<const TableFighter> FighterOf(const AnimatorControl* mc);
void Clear();

}
