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
    // effects of the other strengths of hits, in the order of HitStrengh from Slap on
    std::vector<HitTypeOptions> hitArrayCustom;

    void Describe(Fields& f);
};
