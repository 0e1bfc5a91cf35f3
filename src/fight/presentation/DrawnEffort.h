// How a striker puts the whole body into a blow in the drawn picture: winds up, lets hips and shoulders go ahead of the
// limb, goes on a little after the blow, and settles. Each class of wrestlers does so in its own way.
#pragma once

#include "items/kinds/eCharacterColors.h"

struct ClipBlow;
struct PlayedClip;

class DrawnEffort
{
public:
    /// Bends the striker for the nearest blow of the clip. Call once a frame, before the blow is led to the opponent.
    void Draw(const PlayedClip& striker, eCharacterColors kind, float seconds);

private:
    // how far the body is wound up, and how far it has gone into the blow: 0 not at all, 1 completely
    float m_wound = 0.0f, m_thrown = 0.0f;
    float m_side = 0.0f; // how far the left shoulder has gone ahead with the blow; negative for the right one
    float m_kick = 0.0f; // how far the body has gone into a kick
};
