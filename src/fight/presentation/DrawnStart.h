// The first moments of a clip that the fight begins at once, as when a blow lands, or within a twentieth of a second,
// as when a fighter raises the guard. The drawn figure follows a little later, so that no limb leaps or flicks.
#pragma once

#include "fight/presentation/ClipLayer.h"

class ControlsScript;

class DrawnStart
{
public:
    /// Returns true in the frame in which a new clip has posed the figure for the first time. The fight chooses a clip
    /// in one step, and the clip poses the figure in the next; `isBeginning` is true between the two. Call once a
    /// frame.
    bool Follow(bool isBeginning);
    /// Begins to smooth a change of the pose. `late`: seconds by which the figure follows the clip at first; there are
    /// values for struck figures, for those that move by themselves, and for those that have time. With 0, the figure
    /// takes the clip's pose at once, as when the camera cuts to another view.
    void Begin(float late)
    {
        m_late = late;
        m_hasBegun = true;
    }
    static constexpr float struck = 0.025f, own = 0.05f, calm = 0.15f;
    /// Draws the figure on the way from its pose in the last frame to the clip's pose. Call once a frame, before
    /// everything that bends the figure.
    void Soften(const ControlsScript& fighter, float seconds);

private:
    ClipLayer m_layer;
    bool m_isBeginning = false;
    float m_late = 0.0f;     // seconds by which the figure follows the clip
    bool m_hasBegun = false; // whether the change begins in this frame
};
