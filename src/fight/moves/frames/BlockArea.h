// The area in which the opponent can block a move before it hits.
#pragma once

#include "engine/render/Camera.h"
#include "fight/kinds/hits/BodyPart.h"
#include "fight/kinds/hits/HitBoxShape.h"

class Fields;

struct BlockArea
{
    int activeFramesBegin = 0;
    int activeFramesEnds = 0;
    BodyPart bodyPart = BodyPart::none; // the body part to which the area is attached; none: the area is disabled
    HitBoxShape shape = HitBoxShape::circle;
    Rect rect{0.0f, 0.0f, 4.0f, 4.0f};
    bool followXBounds = false;
    bool followYBounds = false;
    float radius = 0.5f;
    Vec2 offSet{0.0f};
    Vec3 position{0.0f}; // place of the body part in the ring while the area is active

    void Describe(Fields& f);
};
