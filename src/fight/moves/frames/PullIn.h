// Pulls a fighter to a place, or one body part to another if a hit names both.
#pragma once

#include "engine/base/Math.h"
#include "fight/kinds/hits/BodyPart.h"

class Fields;

struct PullIn
{
    int speed = 50;
    bool forceStand = true;
    BodyPart characterBodyPart = BodyPart::none;
    BodyPart enemyBodyPart = BodyPart::none;
    Vec3 position{0.0f}; // the place to which the fighter is pulled; set when the pull begins

    void Describe(Fields& f);
};
