// A rotation that may go beyond its end and come back, if its easing does. With ordinary tweens, rotations stop at the
// end.
#pragma once

#include "engine/ui/tweens/Tweens.h"

class TweenRotationUnclamped : public TweenRotation
{
protected:
    void Apply(float progress) override;
};
