// The fighters in the ring as the motion tables know them, and the bones that their hit boxes hang on.
#pragma once

#include "determinism/tables/TableFigure.h"
#include "engine/scene/SceneObject.h"

class AnimatorControl;

struct TableFighter : TableFigure
{
    Ref<AnimatorControl> Mc;
    Ref<SceneObject> Model;              // what the animator sits on
    std::vector<Ref<SceneObject>> Bones; // each once, in the order of the hit boxes and of the paths
};

struct BoneRef
{
    std::shared_ptr<const TableFighter> Owner;
    int Index = 0;
};

namespace TableFighters {

/// Null when the bone belongs to no fighter in the ring.
const BoneRef* BoneRefFor(const SceneObject& bone);
/// Looks who is in the ring; true when that has changed.
bool EnsureFighters();
/// Null when no fighter in the ring has this wrapper.
std::shared_ptr<const TableFighter> FighterOf(const AnimatorControl* mc);
void Clear();

}
