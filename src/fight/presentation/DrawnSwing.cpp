#include "fight/presentation/DrawnSwing.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Holds.h"

#include <cmath>
#include <utility>

void DrawnSwing::Draw(const PlayedClip& own, float seconds)
{
    if (seconds <= 0.0f) return;
    if (m_figure != &own.figure) {
        m_figure = &own.figure;
        m_arms = {Arm{.limb = Limb(own.figure, "HandL")}, Arm{.limb = Limb(own.figure, "HandR")}};
    }
    const bool isFree = !own.clip.touches && own.HasHipsUp();
    for (Arm& arm : m_arms)
        if (arm.limb) arm.Swing(isFree && !IsStriking(own, arm.limb.end->Name()), seconds);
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
