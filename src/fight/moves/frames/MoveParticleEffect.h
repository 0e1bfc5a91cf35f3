// An effect that a move makes on one of its frames.
#pragma once

#include "fight/moves/frames/ParticleInfo.h"

class Fields;

struct MoveParticleEffect
{
    int castingFrame = 0;
    ParticleInfo particleEffect;
    bool casted = false;

    void Describe(Fields& f);
};
