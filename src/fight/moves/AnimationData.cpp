#include "fight/moves/AnimationData.h"

#include "engine/base/Fields.h"

void AnimationData::Describe(Fields& f)
{
    f("clip", clip);
    f("clipName", clipName);
    f("speed", speed);
    f("transitionDuration", transitionDuration);
    f("wrapMode", wrapMode);
    f("applyRootMotion", applyRootMotion);
    f("timesPlayed", timesPlayed);
    f("secondsPlayed", secondsPlayed);
    f("length", length);
    f("originalSpeed", originalSpeed);
    f("normalizedSpeed", normalizedSpeed);
    f("normalizedTime", normalizedTime);
    f("stateHash", stateHash);
    f("stateName", stateName);
}
