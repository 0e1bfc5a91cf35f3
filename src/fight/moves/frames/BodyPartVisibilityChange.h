// A body part that appears or disappears on a frame of a move.
#pragma once

#include "fight/kinds/hits/BodyPart.h"

class Fields;

struct BodyPartVisibilityChange
{
    int castingFrame = 0;
    BodyPart bodyPart = BodyPart::none;
    bool visible = false;
    bool casted = false;

    void Describe(Fields& f);
};
