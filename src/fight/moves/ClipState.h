// The states in which a fighter's controller plays a clip. Their names are those of "MC_Controller".
#pragma once

#include "engine/base/Enum.h"

enum class ClipState : int
{
    Default, // the clip that was played before, while the figure blends from it to the next one
    Forwards,
    Backwards,
    Mirrored,
    MirroredBackwards
};
const EnumTable& NamesOf(ClipState);

inline ClipState ClipStateFor(bool isBackwards, bool isMirrored)
{
    if (isMirrored) return isBackwards ? ClipState::MirroredBackwards : ClipState::Mirrored;
    return isBackwards ? ClipState::Backwards : ClipState::Forwards;
}
inline bool IsReversed(ClipState state)
{
    return state == ClipState::Backwards || state == ClipState::MirroredBackwards;
}
inline bool IsMirrored(ClipState state)
{
    return state == ClipState::Mirrored || state == ClipState::MirroredBackwards;
}
