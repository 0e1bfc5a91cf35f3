// A turn that may go too far and return, where its easing does. Other turns stop at their end.
#pragma once

#include "engine/ui/tweens/Tweens.h"

class TweenRotationUnclamped : public TweenRotation
{
protected:
    void Apply(float progress) override;
};
