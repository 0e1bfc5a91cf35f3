// How a fighter announces a super while the picture shows only this fighter's face: with the wrestler's own gesture
// from the entrance. The fight already computes with the first hold, whose arms would reach for an opponent who isn't
// drawn.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/LivingFace.h"

#include <optional>

class ControlsScript;

class DrawnAnnouncement
{
public:
    /// Draws the fighter in the gesture while the picture shows the face. Call once a frame, after everything else that
    /// bends the figure.
    void Draw(const ControlsScript& fighter, float seconds);
    /// The face that goes with the gesture; nothing while there is no announcement.
    std::optional<eFace> Face() const;

private:
    ClipLayer m_layer;
    std::shared_ptr<Clip> m_clip;
    float m_passed = 0.0f; // seconds since the announcement began
};
