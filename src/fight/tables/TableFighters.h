// The fighters in the ring for the motion tables, and the bones of their hit boxes.
#pragma once

#include "determinism/tables/TableFigure.h"
#include "engine/scene/SceneObject.h"

class AnimatorControl;

struct TableFighter : TableFigure
{
    Ref<AnimatorControl> Mc;
    Ref<SceneObject> Model; // the object with the fighter's animator
    // the bones of the hit boxes, each of them once; their paths have the same order
    std::vector<Ref<SceneObject>> Bones;
};

struct BoneRef
{
    std::shared_ptr<const TableFighter> Owner;
    int Index = 0;
};

namespace TableFighters {

/// Returns the fighter's record of the bone; null if the bone belongs to no fighter in the ring.
const BoneRef* BoneRefFor(const SceneObject& bone);
/// Updates the fighters in the ring; true if they have changed.
bool EnsureFighters();
/// Returns the fighter whose clips this component plays; null if that fighter isn't in the ring.
std::shared_ptr<const TableFighter> FighterOf(const AnimatorControl* mc);
void Clear();

}
