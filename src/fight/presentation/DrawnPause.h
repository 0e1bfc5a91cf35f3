// The greatest falls are held for a moment: both figures stay as they are when a body hits the mat, and then catch up
// with the fight, which goes on meanwhile.
#pragma once

#include "fight/presentation/ClipLayer.h"

class ControlsScript;

class DrawnPause
{
public:
    /// Holds the next pose for so many seconds.
    void Begin(float seconds);
    /// Call for each picture, after everything that bends the figure.
    void Draw(const ControlsScript& fighter, float seconds);

private:
    ClipLayer m_layer;
    float m_left = 0.0f; // seconds until the figure has caught up
    bool m_isNew = false;
};
