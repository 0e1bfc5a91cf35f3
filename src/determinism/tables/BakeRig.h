// A copy of a fighter's joints, on which clips are played step by step to fill motion tables. It lies below the ring,
// out of sight, and is destroyed with its owner.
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
    /// Copies the figure below the animator's object.
    explicit BakeRig(const Animator& live);
    ~BakeRig();
    BakeRig(const BakeRig&) = delete;
    BakeRig& operator=(const BakeRig&) = delete;

    /// Whether the copy still exists, which is destroyed with its scene.
    bool HasFigure() const { return m_animator != nullptr; }

    // Plays the clip, and fills its table with how far the figure moves. Throws Missing if there is no figure or clip.
    void Bake(ClipTable& table, const AnimatorController* baseController, const std::shared_ptr<Clip>& clip);
    /// Plays the clip, and fills a table with the positions of the figure's bones. With root motion, they don't contain
    /// how far the whole figure has moved.
    void BakeBones(BoneTable& table, const AnimatorController* baseController, const std::shared_ptr<Clip>& clip,
                   bool mirror, bool rootMotion, const std::vector<std::string>& bonePaths);

private:
    void Begin(const AnimatorController* baseController, const char* state, const std::shared_ptr<Clip>& clip);

    Ref<SceneObject> m_root;
    Ref<Animator> m_animator;
};
