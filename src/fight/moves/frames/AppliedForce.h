// A push by which a move moves its own fighter on one of its frames.
#pragma once

#include "engine/base/Math.h"

class Fields;

struct AppliedForce
{
    int castingFrame = 0;
    bool resetPreviousVertical = false;
    bool resetPreviousHorizontal = false;
    Vec2 force{0.0f}; // forwards and up
    // Instead of a push, moves the fighter to a point beside the opponent.
    bool customAppliedForceOptions = false;
    Vec2 distanceToOpponent{0.0f};
    float moveTime = 0.0f;
    float distanceToOpponentPadding = 2.0f;
    bool casted = false;

    void Describe(Fields& f);
};
