// Root motion and hit boxes from baked tables, the same on every device: animators aren't. A run that needs it switches
// the tables on; while they are off, everybody reads the live animator.
#pragma once

#include "determinism/run/MotionTablePlan.h"
#include "engine/base/Heap.h"
#include "engine/base/Math.h"

#include <memory>
#include <string>

class AnimationData;
class Animator;
class AnimatorControl;
class AnimatorController;
class Clip;
class DeterminismRunLog;
class SceneObject;
struct DeterminismArmFile;

class DeterminismRootMotionTable
{
public:
    static inline bool Enabled = false;
    static inline MotionTablePlan Plan = MotionTablePlan::DeviceOnly;

    /// For a new run; both may be null. The settings say whether it has tables.
    static void Configure(const DeterminismArmFile* arm, DeterminismRunLog* log);
    static void Reset();
    /// One line on how the run went, for its log.
    static std::string Describe();

    /// The copy is read from the table of the clip that it was made from.
    static void NoteClipSource(const std::shared_ptr<Clip>& copy, const std::shared_ptr<Clip>& source);

    /// What a fixed step adds to the figure's position. Without a record its motion jumped: nothing. False when no
    /// table knows, and the animator's own motion counts.
    [[nodiscard]] static bool TryDelta(const AnimatorControl* wrapper, Animator* live,
                                       const std::shared_ptr<AnimatorController>& baseController,
                                       Ptr<AnimationData> data, float secondsBefore, Vec2& delta);
    /// Where the bone is in the world.
    static Vec3 HitBoxPosition(const SceneObject& bone);

    // All tables are made before the round, a few milliseconds at a time, or come from the other device.
    static void PrebakeTick();
    static bool PrebakeDone();
    static bool PrebakeHasWork();
    static std::string PrebakeProgress();

    /// Deletes the tables on the disk and tells how many there were.
    static std::string ClearPhoneCaches();
};
