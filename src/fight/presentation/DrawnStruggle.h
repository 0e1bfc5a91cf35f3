// A seized fighter in the drawn picture. In the clips, the victim of a throw waits with hanging arms and goes up
// straight. Here, the victim holds on to the attacker and is hard to lift, and the attacker goes down to do it.
#pragma once

#include "engine/base/Ref.h"
#include "fight/presentation/Limb.h"

#include <array>

class SceneObject;
struct PlayedClip;

class DrawnStruggle
{
public:
    /// Finds the limbs if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Lets a seized fighter resist, and both bend their knees before a lift. Call once a frame, after the two fighters
    /// have been brought in touch.
    void Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds);

private:
    bool IsUpright(float hipHeight) const;
    void Dip(float depth) const;
    void DrawUpLegs(const PlayedClip& own, const PlayedClip& lifter) const;
    void Resist(const PlayedClip& own, const PlayedClip& attacker, bool isSeized, float step);

    BodyJoints m_body;
    std::array<float, 2> m_holding{}; // how firmly each hand holds the attacker: from 0 (not at all) to 1
    float m_drawnUp = 0.0f;           // how far the legs of a lifted fighter are drawn up: from 0 (not at all) to 1
};
