#include "determinism/DeterminismRootMotionTable.h"

// At rest: the tables. Only the answer that needs none is given.
void DeterminismRootMotionTable::NoteClipSource(const std::shared_ptr<Clip>&, const std::shared_ptr<Clip>&) {}

bool DeterminismRootMotionTable::TryDelta(const AnimatorControl*, Animator* live,
                                          const std::shared_ptr<AnimatorController>&, Ptr<AnimationData> data, float,
                                          Vec2& delta)
{
    delta = Vec2(0.0f);
    return Enabled && live && !data;
}
