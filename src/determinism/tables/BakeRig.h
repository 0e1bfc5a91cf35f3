// A fighter's joints without the fighter: clips are played on them, step by step, and noted in tables. It lies below
// the ring, out of sight, and is gone with its owner.
#pragma once

#include "determinism/tables/MotionTable.h"
#include "engine/scene/SceneObject.h"

#include <memory>

class Animator;
class AnimatorController;
class Clip;

class BakeRig
{
public:
    /// Of the figure that the animator sits on.
    explicit BakeRig(const Animator& live);
    ~BakeRig();
    BakeRig(const BakeRig&) = delete;
    BakeRig& operator=(const BakeRig&) = delete;

    /// False when its scene has been left.
    bool IsThere() const { return m_animator != nullptr; }

    // Fills a table made for the clip. Missing is thrown when there is nothing to play on or to look at.
    void Bake(ClipTable& table, const AnimatorController* baseController, const std::shared_ptr<Clip>& clip);
    /// With root motion, the figure's travel is left out of the bones' places.
    void BakeBones(BoneTable& table, const AnimatorController* baseController, const std::shared_ptr<Clip>& clip,
                   bool mirror, bool rootMotion, const std::vector<std::string>& bonePaths);

private:
    void Begin(const AnimatorController* baseController, const char* state, const std::shared_ptr<Clip>& clip);

    Ref<SceneObject> m_root;
    Ref<Animator> m_animator;
};
