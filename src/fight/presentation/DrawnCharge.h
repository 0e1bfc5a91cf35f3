// How a charged blow grows in the drawn picture. While the fighter holds it back, the body is wound up as for that
// blow, and sinks, coils and trembles more and more. It stays coiled until just before the blow, although the blow's
// own clip begins upright.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/Limb.h"
#include "items/kinds/eCharacterColors.h"

class ControlsScript;
struct PlayedClip;

class DrawnCharge
{
public:
    /// Draws a fighter who charges a blow. Call once a frame, after the guard is drawn.
    void Draw(const ControlsScript& fighter, const PlayedClip& own, eCharacterColors kind, float seconds);
    /// How near the charged blow is: 0 if there is none, 1 when it is let go.
    float Growth() const { return m_growth; }

private:
    void LetGo(float untilBlow, eCharacterColors kind, bool isMirrored);
    void Coil(eCharacterColors kind, float share, bool isMirrored) const;

    static constexpr float held = 0.8f; // how far a blow grows while it is held back
    ClipLayer m_layer;
    std::shared_ptr<Clip> m_clip; // the clip in which the blow will be struck
    BodyJoints m_body;
    float m_held = 0.0f; // seconds for which the fighter has held the blow back
    float m_growth = 0.0f;
};
