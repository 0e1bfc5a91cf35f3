// How far clips move a figure, and where its hit boxes are, from tables that are the same on every device, while
// animators differ. A run that needs the tables switches them on; otherwise the animator is read.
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

    /// Prepares a new run; both pointers may be null. The settings say whether the run has tables.
    static void Configure(const DeterminismArmFile* arm, DeterminismRunLog* log);
    static void Reset();
    /// A line for the run's log, with a summary of the tables' use.
    static std::string Describe();

    /// Registers a copied clip, which uses the table of its source.
    static void NoteClipSource(const std::shared_ptr<Clip>& copy, const std::shared_ptr<Clip>& source);

    /// Reads from the tables how far a fixed step moves the figure. `data` is the clip that plays; if it is null,
    /// because the animation has jumped to another place, the figure doesn't move. Returns false if no table covers the
    /// motion, so that the animator's own motion is used.
    [[nodiscard]] static bool TryDelta(const AnimatorControl* wrapper, Animator* live,
                                       const std::shared_ptr<AnimatorController>& baseController,
                                       Ptr<AnimationData> data, float secondsBefore, Vec2& delta);
    /// Returns the bone's place in the world: from the tables, if the run has any for it, otherwise from the animated
    /// figure.
    static Vec3 HitBoxPosition(const SceneObject& bone);

    // Makes tables before the round, a few milliseconds at a time, unless the other device sends them.
    static void PrebakeTick();
    static bool PrebakeDone();
    static bool PrebakeHasWork();
    static std::string PrebakeProgress();

    /// Deletes the tables on the disk and returns a text with their number.
    static std::string ClearPhoneCaches();
};
