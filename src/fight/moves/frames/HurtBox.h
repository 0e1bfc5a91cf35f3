// The place on an attacker's body that strikes the opponent. It is attached to a body part.
#pragma once

#include "engine/render/Camera.h"
#include "fight/kinds/hits/BodyPart.h"
#include "fight/kinds/hits/HitBoxShape.h"

class Fields;

struct HurtBox
{
    BodyPart bodyPart = BodyPart::none;
    HitBoxShape shape = HitBoxShape::circle;
    Rect rect{0.0f, 0.0f, 4.0f, 4.0f};
    bool followXBounds = false;
    bool followYBounds = false;
    float radius = 0.5f;
    Vec2 offSet{0.0f};
    bool isBlock = false;
    Vec3 position{0.0f}; // current place of the body part

    void Describe(Fields& f);
};
