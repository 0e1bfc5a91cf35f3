/*
 * Keeps the list of active colliders, which changes as they are activated and deactivated, and
 * works out each one's world shape afresh at every call.
 */
#include "engine/physics/Collider.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <glm/common.hpp>

#include <algorithm>

static std::vector<Collider*>& Colliders()
{
    static auto* active = new std::vector<Collider*>;
    return *active;
}
const std::vector<Collider*>& Collider::All() { return Colliders(); }

void Collider::OnActivated() { Colliders().push_back(this); }
void Collider::OnDeactivated() { std::erase(Colliders(), this); }

void Collider::Describe(Fields& f) { MEMBERS(f, kind, center, size, radius, height, bounce, friction); }

Shape Collider::WorldShape() const
{
    Vec3 scale = glm::abs(Object().WorldScale());
    Shape shape{.center = Object().ToWorld(center), .rotation = Object().Rotation()};
    switch (kind) {
    case ColliderKind::Box:
        shape.halfSize = size * scale * 0.5f;
        break;
    case ColliderKind::Sphere:
        shape.rounding = radius * std::max({scale.x, scale.y, scale.z});
        break;
    case ColliderKind::Capsule:
        shape.rounding = radius * std::max(scale.x, scale.z);
        // The round ends are part of the height: at scale 1, height 2 and radius 0.5 leave a line
        // of half length 0.5. A capsule lower than it is wide becomes a sphere.
        shape.halfSize.y = std::max(height * scale.y * 0.5f - shape.rounding, 0.0f);
        break;
    }
    return shape;
}
