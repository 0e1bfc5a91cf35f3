#include "fight/presentation/Swivel.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace {

/// The parts of a body that a limb of this length can touch. The hand or foot always touches what it holds, so that
/// part is left out.
Capsules PartsNear(const Limb& limb, float reach, const Capsules& body, bool withLimbs)
{
    constexpr float touching = 0.06f; // metres from the end of the limb to what it holds
    const Vec3 root = limb.upper->Position(), end = limb.end->Position();
    Capsules near;
    for (const Capsule& part : body) {
        if (part.DepthOf(root) + reach <= 0.0f) continue;
        if (!part.isLimb || (withLimbs && part.DepthOf(end) < -touching)) near.push_back(part);
    }
    return near;
}

}

/// How bad it is that this point of the limb is inside the body: the square of its depth in metres, 0 outside. The
/// joint is turned so that the sum over the limb is smallest.
float Swivel::CostOf(Vec3 point, const Capsules& body) const
{
    float deepest = 0.0f;
    for (const Capsule& part : body) {
        const Vec3 way = part.WayTo(point);
        const float reach = part.radius + m_thickness, distance = glm::dot(way, way);
        if (distance < reach * reach) deepest = std::max(deepest, reach - std::sqrt(distance));
    }
    return deepest * deepest;
}

float Swivel::AngleOutOf(const Limb& limb, const Capsules& own, const Capsules& opponent) const
{
    const Vec3 root = limb.upper->Position(), middle = limb.lower->Position(), end = limb.end->Position();
    const Vec3 axis = glm::normalize(end - root);
    const float reach = limb.Length() + m_thickness;
    const Capsules trunk = PartsNear(limb, reach, own, false), other = PartsNear(limb, reach, opponent, true);
    const auto inside = [&](float angle) {
        const Vec3 turned = root + glm::angleAxis(angle, axis) * (middle - root);
        // only the opponent's body counts, since the shoulder is always inside the fighter's own
        float cost = CostOf(glm::mix(root, turned, 0.6f), other);
        for (const float along : {0.0f, 0.35f, 0.7f})
            cost += CostOf(glm::mix(turned, end, along), trunk) + CostOf(glm::mix(turned, end, along), other);
        return cost;
    };
    float least = inside(0.0f), best = 0.0f;
    if (least == 0.0f) return 0.0f;
    constexpr float step = 0.25f; // radians: turns are tried in these steps
    // What it costs to turn the joint, and to change that turn, for each squared radian. In square metres, since it is
    // added to the squared depths of CostOf.
    constexpr float turning = 0.00025f, changing = 0.000125f;
    least += changing * m_angle * m_angle;
    for (float angle = -m_widest; angle <= m_widest; angle += step) {
        const float change = angle - m_angle;
        const float cost = inside(angle) + turning * angle * angle + changing * change * change;
        if (cost >= least) continue;
        least = cost;
        best = angle;
    }
    return best;
}

void Swivel::Bend(const Limb& limb, const Capsules& own, const Capsules& opponent, float seconds)
{
    // seconds by which the joint follows later, so that it doesn't jump; radians that are too few to be drawn
    constexpr float lag = 0.05f, least = 0.001f;
    m_angle = SmoothDamp(m_angle, AngleOutOf(limb, own, opponent), m_speed, lag, seconds);
    if (std::abs(m_angle) < least) return;
    const Quat facing = limb.end->Rotation();
    TurnAbout(*limb.upper, glm::normalize(limb.end->Position() - limb.upper->Position()), m_angle);
    limb.end->SetRotation(facing);
}
