// Finds the motion table of a clip: in memory, on the disk, or by making it from the clip. If that fails, it isn't
// tried again.
#pragma once

#include "determinism/tables/MotionTable.h"

#include <memory>

class Animator;
class AnimatorController;
class Clip;
struct TableFigure;

namespace TableLibrary {

// Returns the table that tells how far the fighter moves during the clip; null if there is none and none can be made.
// The pointer stays valid until Clear is called.
const ClipTable* TableFor(const Animator& live, const std::shared_ptr<AnimatorController>& baseController,
                          const std::shared_ptr<Clip>& clip);
const BoneTable* BoneTableFor(const TableFigure& figure, const std::shared_ptr<Clip>& clip, bool mirror,
                              bool rootMotion);

/// Returns the index of one of a clip's four tables of bones. The bones lie elsewhere when the clip plays mirrored, and
/// when the whole fighter moves instead of the bones.
constexpr int Variant(bool mirror, bool rootMotion) { return (mirror ? 2 : 0) + (rootMotion ? 1 : 0); }

// Returns the clip's table of this kind, so that it can be sent to the other device. `variant` says which of the four
// tables of bones is meant (see Variant). There is only one table of how the whole figure moves.
std::shared_ptr<const MotionTable> Find(TableKind kind, const std::shared_ptr<Clip>& clip, int variant);
void Install(const std::shared_ptr<Clip>& clip, int variant, std::shared_ptr<const MotionTable> table);
/// Whether the table exists, or can't be made.
bool IsSettled(TableKind kind, const std::shared_ptr<Clip>& clip, int variant);

/// While this object exists, tables may be made from clips without being counted as delays of the fight.
class PrebakeScope
{
public:
    PrebakeScope();
    ~PrebakeScope();
    PrebakeScope(const PrebakeScope&) = delete;
    PrebakeScope& operator=(const PrebakeScope&) = delete;
};

void Clear();

}
