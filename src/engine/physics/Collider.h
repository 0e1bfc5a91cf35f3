// The solid part of an object, for ray casts, overlaps and loose props. An object may have several.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/physics/Shape.h"
#include "engine/scene/Component.h"

#include <vector>

NAMED_ENUM(ColliderKind, Box, Sphere,
           Capsule // upright along the object's y
)

class Collider : public Component
{
public:
    ColliderKind kind = ColliderKind::Box;
    // The collider's centre in the object's space, scaled with the object.
    Vec3 center{0.0f};
    Vec3 size{1.0f};     // edge lengths of a box; other shapes don't use it
    float radius = 0.5f; // radius of a sphere or capsule
    float height = 2.0f; // height of a capsule, with its round ends
    // How strongly bodies bounce off; of two colliders that touch, the larger value counts.
    float bounce = 0.2f;
    float friction = 0.5f;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    Shape WorldShape() const;
    /// All active colliders, in the order in which they became active.
    static const std::vector<Collider*>& All();
};
