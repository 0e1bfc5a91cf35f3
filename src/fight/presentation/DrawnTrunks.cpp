#include "fight/presentation/DrawnTrunks.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"

#include <algorithm>
#include <cmath>

namespace {

/// How far one trunk must move so that it is inside the other one only as far as soft bodies give way.
Vec3 WayOutOfTrunk(const Capsules& one, const Capsules& other)
{
    // metres: how far soft bodies give way, and how deep one may be in the other without being noticed
    constexpr float softness = 0.06f, shortest = 0.01f;
    Vec3 moved(0.0f);
    for (const Capsule& part : one)
        for (const Capsule& there : other)
            for (const float along : {0.0f, 0.5f, 1.0f}) {
                const Vec3 way = there.WayTo(glm::mix(part.from, part.to, along) + moved);
                const float length = std::max(glm::length(way), shortest);
                const float depth = part.radius + there.radius - softness - length;
                if (depth > 0.0f) moved += way * (depth / length);
            }
    return moved;
}

}

void DrawnTrunks::KeepApart(const std::array<BodyVolume, 2>& bodies, std::optional<size_t> attacker, float seconds)
{
    // A fighter whose hips are lower than `lying` lies on the mat; two of them lie side by side if their hips are at
    // nearly the same height. A trunk moves by `farthest` at most, and not at all by less than `still`. These are
    // metres; `lag` is the seconds by which a trunk follows later.
    constexpr float lying = 0.4f, nearly = 0.1f, farthest = 0.25f, lag = 0.06f, still = 0.001f;
    std::array<SceneObject*, 2> hips{};
    std::array<Vec3, 2> ways{Vec3(0.0f), Vec3(0.0f)};
    for (size_t i = 0; i < bodies.size(); ++i) hips[i] = bodies[i].Figure().FindDeep("Hips");
    if (!hips[0] || !hips[1]) return;
    if (attacker) {
        // Only one of the trunks moves. It is the upper fighter's if the lower one lies on the mat or the upper one
        // flies, otherwise the lower fighter's. Of two who lie side by side, it is the attacker's.
        const float above = hips[0]->Position().y - hips[1]->Position().y;
        const size_t higher = above > 0.0f ? 0 : 1;
        const bool areSideBySide = hips[higher]->Position().y < lying && std::abs(above) < nearly;
        const size_t upper = areSideBySide ? *attacker : higher;
        const bool isLyingBelow = hips[1 - upper]->Position().y < lying;
        const size_t mover = isLyingBelow || Footing(bodies[upper].Figure()).legs.empty() ? upper : 1 - upper;
        ways[mover] = Towards(Vec3(0.0f), WayOutOfTrunk(bodies[mover].Trunk(), bodies[1 - mover].Trunk()), farthest);
    }
    for (size_t i = 0; i < bodies.size(); ++i) {
        Move& move = m_moves[i];
        move.way = SmoothDamp(move.way, ways[i], move.speed, lag, seconds);
        if (glm::length(move.way) < still) continue;
        LeanBy(bodies[i].Figure(), move.way);
    }
}
