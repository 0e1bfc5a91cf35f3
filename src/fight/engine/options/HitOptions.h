// What hits look, sound and feel like, by their strength.
#pragma once

#include "fight/moves/frames/HitTypeOptions.h"

#include <vector>

struct HitOptions
{
    bool resetAnimationOnHit = true;
    bool useHitStunDeceleration = true;
    HitTypeOptions weakHit;
    HitTypeOptions mediumHit;
    HitTypeOptions heavyHit;
    HitTypeOptions crumpleHit;
    std::vector<HitTypeOptions> hitArrayCustom; // effects of all other strengths of hits, beginning with Slap

    void Describe(Fields& f);
};
