// The first moments of a clip that the fight begins without blending, as when a blow lands. They are drawn on the way
// from the pose before, so that no limb leaps.
#pragma once

#include "fight/presentation/ClipLayer.h"

class ControlsScript;

class DrawnStart
{
public:
    /// Returns true in the frame in which a new clip has posed the figure for the first time. The fight chooses a clip
    /// in one step, and the clip poses the figure in the next; `isBeginning` is true between the two. Call once a
    /// frame.
    bool HasCome(bool isBeginning);
    /// Begins to smooth a sudden change of the pose. Call when the figure has taken another pose from one frame to the
    /// next.
    void Begin();
    /// Shows the clip's own pose at once, as when the camera cuts to another view.
    void End() { m_left = 0.0f; }
    /// Draws the figure on the way from its pose before the sudden change to the clip's pose. Call once a frame, before
    /// everything that bends the figure.
    void Soften(const ControlsScript& fighter, float seconds);
    /// Keeps the drawn pose, from which the figure will go over to the next clip. Call once a frame, before the two
    /// fighters are bent to fit each other, since the kept pose will be bent in the same way when it is drawn.
    void Settle();

private:
    ClipLayer m_layer;
    bool m_isBeginning = false;
    float m_left = 0.0f; // seconds until the figure is drawn in the clip's own pose
};
