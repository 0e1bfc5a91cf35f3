/*
 * Separates what changes in a clip's record while it plays, which goes to MEMBERS, from its fixed
 * setup, which goes to SKIPPED, and names the clip states.
 */
#include "fight/moves/AnimationData.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"

void AnimationData::Describe(Fields& f)
{
    MEMBERS(f, speed, normalizedSpeed, timesPlayed, secondsPlayed, normalizedTime, state);
    SKIPPED(f, clip, clipName, length, originalSpeed, transitionDuration, wrapMode, applyRootMotion);
}

const EnumTable& NamesOf(ClipState)
{
    static const EnumTable names{{"Default", 0}, {"State1", 1}, {"State2", 2}, {"State3", 3}, {"State4", 4}};
    return names;
}
