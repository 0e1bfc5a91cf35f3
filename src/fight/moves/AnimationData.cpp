#include "fight/moves/AnimationData.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"

void AnimationData::Describe(Fields& f)
{
    MEMBERS(f, clip, clipName, speed, transitionDuration, wrapMode, applyRootMotion, timesPlayed, secondsPlayed, length,
            originalSpeed, normalizedSpeed, normalizedTime, state);
}

const EnumTable& NamesOf(ClipState)
{
    static const EnumTable names{{"Default", 0}, {"State1", 1}, {"State2", 2}, {"State3", 3}, {"State4", 4}};
    return names;
}
