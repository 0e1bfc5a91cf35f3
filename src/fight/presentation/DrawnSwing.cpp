#include "fight/presentation/DrawnSwing.h"

#include "engine/anim/Clip.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <cmath>
#include <utility>

/// Whether the hand on this side strikes soon, or has just struck.
static bool IsStriking(const PlayedClip& own, char side)
{
    constexpr float before = 0.3f, after = 0.06f; // seconds
    const float now = own.place * own.clip.Length();
    return std::ranges::any_of(own.clip.blows, [&](const ClipBlow& blow) {
        const std::string limb = own.OwnSide(blow.limb);
        const bool isArm = !limb.starts_with("Foot") && !limb.starts_with("Shin");
        return isArm && (limb.back() == side || limb == Lunge::chair) && now > blow.time - before &&
               now < blow.time + after;
    });
}

void DrawnSwing::Draw(const PlayedClip& own, float seconds)
{
    if (seconds <= 0.0f) return;
    if (m_figure != &own.figure) {
        m_figure = &own.figure;
        m_arms = {Arm{.limb = Limb(own.figure, "HandL")}, Arm{.limb = Limb(own.figure, "HandR")}};
    }
    const bool isFree = !own.clip.touches && own.HasHipsUp();
    for (Arm& arm : m_arms)
        if (arm.limb) arm.Swing(isFree && !IsStriking(own, arm.limb.end->Name().back()), seconds);
}

void DrawnSwing::Arm::Swing(bool isLoose, float seconds)
{
    // how often the hand would swing in a second, and how soon it stops: 1 is at once; metres by which it swings at
    // most; metres in one frame by which only a figure moves that was put elsewhere
    constexpr float swings = 6.0f, damping = 0.75f, farthest = 0.14f, elsewhere = 0.6f;
    const Vec3 now = limb.end->Position(), way = now - std::exchange(place, now);
    if (glm::length(way) > elsewhere) {
        speed = offset = swing = Vec3(0.0f);
        return;
    }
    const Vec3 gained = way / seconds - std::exchange(speed, way / seconds);
    if (isLoose) swing -= gained;
    offset = SwingTo(offset, Vec3(0.0f), swing, swings, damping, seconds);
    constexpr float least = 0.001f;
    const float size = glm::length(offset);
    if (size > least) limb.Reach(now + offset * (farthest * std::tanh(size / farthest) / size));
}
