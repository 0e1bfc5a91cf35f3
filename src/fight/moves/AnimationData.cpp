#include "fight/moves/AnimationData.h"

#include "engine/base/Fields.h"

void AnimationData::Describe(Fields& f)
{
    MEMBERS(f, clip, clipName, speed, transitionDuration, wrapMode, applyRootMotion, timesPlayed, secondsPlayed, length,
            originalSpeed, normalizedSpeed, normalizedTime, stateHash, stateName);
}
