// Leads the drawn camera to a new view that is so near the old one that a cut would look like a jerk, and back to the
// ring's view after a landing.
#pragma once

#include "fight/camera/CameraShot.h"

class CameraGlide
{
public:
    /// Call once a picture, when the camera is where it would be drawn without a glide. `last` is how the last picture
    /// was drawn. `leavesLanding`: the camera also glides to a view that is farther away, and takes longer.
    void GlideTowards(Camera& camera, const CameraShot& last, bool leavesLanding);
    /// Call in place of Lead to show the new view at once, however near it is.
    void ShowAtOnce(const Camera& camera);

private:
    CameraShot m_next, m_from; // the view to which the camera glides, and the one from which it comes
    float m_left = 0.0f;       // which part of the way is left, from 1 to 0
    float m_seconds = 1.0f;    // for the whole way
};
