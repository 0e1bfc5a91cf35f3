#include "fight/presentation/SteadyLimbs.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

void SteadyLimbs::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    m_figure = &figure;
    constexpr std::array ends{"HandL", "HandR", "FootL", "FootR"};
    for (size_t i = 0; i < ends.size(); ++i) m_limbs[i] = {.limb = Limb(figure, ends[i])};
}

void SteadyLimbs::Bend(float seconds)
{
    for (Steady& steady : m_limbs)
        if (steady.limb) steady.Bend(seconds);
}

void SteadyLimbs::Steady::Bend(float seconds)
{
    // radians a second; and metres from the straight line between the limb's ends, nearer to which the middle joint has
    // no clear side
    constexpr float fastest = 22.0f, clear = 0.03f;
    const Vec3 root = limb.upper->Position(), axis = glm::normalize(limb.end->Position() - root);
    const Quat trunk = limb.upper->Parent()->Rotation();
    const auto aside = [&](Vec3 point) { return point - axis * glm::dot(point, axis); };
    const Vec3 now = aside(limb.lower->Position() - root), before = aside(trunk * middle);
    if (std::min(glm::length(now), glm::length(before)) > clear) {
        const float angle = std::atan2(glm::dot(glm::cross(before, now), axis), glm::dot(before, now));
        const Quat facing = limb.end->Rotation();
        TurnAbout(*limb.upper, axis, Towards(0.0f, angle, fastest * seconds) - angle);
        limb.end->SetRotation(facing);
    }
    middle = glm::inverse(trunk) * (limb.lower->Position() - root);
}
