// How a striker puts the whole body into a blow in the drawn picture: winds up, lets hips and shoulders go ahead of the
// limb, goes on a little after the blow, and settles. Each class of wrestlers does so in its own way.
#pragma once

#include "items/kinds/eCharacterColors.h"

struct ClipBlow;
struct PlayedClip;

class DrawnEffort
{
public:
    /// Bends the striker for the nearest blow of the clip. If it hasn't counted in time, it draws the body on. Call
    /// once a frame, before the blow is led to the opponent.
    void Draw(const PlayedClip& striker, eCharacterColors kind, bool hasCounted, float seconds);

private:
    void GoAstray(const PlayedClip& striker, bool hitsAir, float side, float seconds);

    // how far the body is wound up, and how far it has gone into the blow: 0 not at all, 1 completely
    float m_wound = 0.0f, m_thrown = 0.0f;
    float m_side = 0.0f; // how far the left shoulder has gone ahead with the blow; negative for the right one
    float m_kick = 0.0f; // how far the body has gone into a kick
    // seconds since a blow has hit air, at first so many that the body stands firmly again; how far that blow draws
    // the left shoulder ahead; and how much of this is drawn
    float m_astray = 9.0f, m_turning = 0.0f, m_share = 1.0f;
};
