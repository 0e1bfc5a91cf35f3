#include "fight/presentation/DrawnSwing.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Holds.h"

#include <cmath>
#include <utility>

void DrawnSwing::Draw(const PlayedClip& own, float seconds)
{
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
    const Vec3 now = limb.end->Position();
    if (seconds > 0.0f) Follow(now, isLoose, seconds); // otherwise the game is paused
    constexpr float farthest = 0.14f, least = 0.001f;  // metres by which the hand swings at most, and that can be seen
    const float size = glm::length(offset);
    if (size > least) limb.Reach(now + offset * (farthest * std::tanh(size / farthest) / size));
}

void DrawnSwing::Arm::Follow(Vec3 now, bool isLoose, float seconds)
{
    // how often the hand would swing in a second, and how soon it stops: 1 is at once; metres in one frame by which
    // only a figure moves that was put elsewhere
    constexpr float swings = 6.0f, damping = 0.75f, elsewhere = 0.6f;
    const Vec3 way = now - std::exchange(place, now);
    if (glm::length(way) > elsewhere) {
        speed = offset = swing = Vec3(0.0f);
        return;
    }
    const Vec3 gained = way / seconds - std::exchange(speed, way / seconds);
    if (isLoose) swing -= gained;
    offset = SwingTo(offset, Vec3(0.0f), swing, swings, damping, seconds);
}
