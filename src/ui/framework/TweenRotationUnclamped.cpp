#include "ui/framework/TweenRotationUnclamped.h"

#include "engine/scene/ListedComponent.h"

LISTED_COMPONENT(TweenRotationUnclamped);

void TweenRotationUnclamped::Apply(float progress)
{
    Object().SetLocalRotation(quaternionLerp ? glm::slerp(FromEuler(from), FromEuler(to), progress)
                                             : FromEuler(from + (to - from) * progress));
}
