// Frames of a move in which the fighter, or a part of the body, can't be hit.
#pragma once

#include "fight/kinds/hits/BodyPart.h"

#include <vector>

class Fields;

struct InvincibleBodyParts
{
    std::vector<BodyPart> bodyParts; // the parts that can't be hit; without effect if the whole body is invincible
    bool completelyInvincible = true;
    bool ignoreBodyColliders = false; // other fighters can walk through this one
    int activeFramesBegin = 0;
    int activeFramesEnds = 0; // the first frame in which the fighter can be hit again

    void Describe(Fields& f);
};
