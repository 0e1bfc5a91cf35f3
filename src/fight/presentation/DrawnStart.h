// The first moments of a clip that the fight begins without blending, as when a blow lands. They are drawn on the way
// from the pose before, so that no limb leaps.
#pragma once

#include "fight/presentation/ClipLayer.h"

class ControlsScript;

class DrawnStart
{
public:
    /// Returns true once a new clip has posed the figure. Call once a frame; `isBeginning` is true from the step that
    /// chose the clip to the next one, which poses the figure.
    bool HasCome(bool isBeginning);
    /// Begins to soften a leap. Call when the figure has taken another pose in no time.
    void Begin();
    /// Draws the figure on the way from the pose before the leap to the clip's pose. Call once a frame, before
    /// everything that bends the figure.
    void Soften(const ControlsScript& fighter, float seconds);
    /// Keeps the drawn pose, with which the next clip will begin. Call once a frame, before the pair is bent, since the
    /// kept pose will be bent, too.
    void Settle();

private:
    ClipLayer m_layer;
    bool m_isBeginning = false;
    float m_left = 0.0f; // seconds until the figure is drawn in the clip's own pose
};
