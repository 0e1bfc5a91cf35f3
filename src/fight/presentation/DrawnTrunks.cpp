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

/// How far one trunk is above the other one, which lies on the mat; more than `most` if it is beside it.
float HeightAbove(const Capsules& one, const Capsules& lying, float most)
{
    constexpr float softness = 0.06f;
    float least = 2.0f * most;
    for (const Capsule& part : one)
        for (const Capsule& there : lying)
            for (const float along : {0.0f, 0.5f, 1.0f}) {
                const Vec3 way = there.WayTo(glm::mix(part.from, part.to, along));
                const float thick = part.radius + there.radius - softness, aside = glm::length(Vec2(way.x, way.z));
                if (aside < thick) least = std::min(least, way.y - std::sqrt(thick * thick - aside * aside));
            }
    return least;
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
        const Capsules trunk = bodies[mover].Trunk(), other = bodies[1 - mover].Trunk();
        ways[mover] = Towards(Vec3(0.0f), WayOutOfTrunk(trunk, other), farthest);
        // whoever has dived onto the lower one lies there with the whole weight, however slim the two are
        constexpr float level = 0.45f; // of the trunk's own way up: less than this if it lies
        const SceneObject* chest = bodies[mover].Figure().FindDeep("Chest");
        if (mover == upper && isLyingBelow && chest && std::abs(chest->Up().y) < level) {
            const float height = HeightAbove(trunk, other, farthest);
            ways[mover].y -= std::max(height, 0.0f) * (1.0f - glm::smoothstep(0.7f * farthest, farthest, height));
        }
    }
    for (size_t i = 0; i < bodies.size(); ++i) {
        Move& move = m_moves[i];
        move.way = SmoothDamp(move.way, ways[i], move.speed, lag, seconds);
        if (glm::length(move.way) < still) continue;
        LeanBy(bodies[i].Figure(), move.way);
    }
}
