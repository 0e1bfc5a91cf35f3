// Root motion and bone positions from baked tables, the same on every device.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"

#include <memory>

class AnimationData;
class Animator;
class AnimatorControl;
class AnimatorController;
class Clip;

class DeterminismRootMotionTable
{
public:
    static inline bool Enabled = false;

    /// The copy is read from the table of the clip that it was made from.
    static void NoteClipSource(const std::shared_ptr<Clip>& copy, const std::shared_ptr<Clip>& source);
    /// What a fixed step adds to the figure's position. Without a record its motion jumped: nothing. False when no
    /// table knows, and the animator's own motion counts.
    [[nodiscard]] static bool TryDelta(const AnimatorControl* wrapper, Animator* live,
                                       const std::shared_ptr<AnimatorController>& baseController,
                                       Ptr<AnimationData> data, float secondsBefore, Vec2& delta);
};
