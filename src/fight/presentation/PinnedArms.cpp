#include "fight/presentation/PinnedArms.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <cmath>

namespace {

/// Where the end of a bone comes to lie that begins at `from` and is now at `to`, if it sinks to this height.
Vec3 Sunk(Vec3 from, Vec3 to, float height)
{
    const Vec3 bone = to - from;
    const float length = glm::length(bone), rise = std::clamp(height - from.y, -length, length);
    const float level = glm::length(Vec2(bone.x, bone.z)), reach = std::sqrt(length * length - rise * rise);
    constexpr float least = 0.01f; // metres; a bone that points straight up sinks to no side
    return level < least ? to : from + Vec3(bone.x * reach / level, rise, bone.z * reach / level);
}

}

void PinnedArms::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_chest = figure.FindDeep("Chest");
    for (const std::string side : {"L", "R"}) {
        Arm& arm = m_arms[side == "R"];
        arm.limb = Limb(figure, "Hand" + side);
        for (const SkinSpots::Flesh& flesh : SkinSpots::FleshOf(figure)) {
            if (flesh.joint != "Forearm" + side) continue;
            if (arm.elbow == 0.0f) arm.elbow = flesh.radius;
            arm.wrist = flesh.radius;
        }
    }
}

void PinnedArms::Bend(const PlayedClip& own, const PlayedClip& opponent, float floorHeight, float seconds)
{
    constexpr float secondsToLie = 0.25f;
    for (Arm& arm : m_arms) {
        if (!arm.limb || !m_chest) continue;
        arm.lying = Towards(arm.lying, ShareOf(arm, own, opponent, floorHeight), seconds / secondsToLie);
        if (arm.lying > 0.0f) arm.Lay(floorHeight);
    }
}

/// How much of the arm's weight nothing else carries, from 0 to 1.
float PinnedArms::ShareOf(const Arm& arm, const PlayedClip& own, const PlayedClip& opponent, float floorHeight) const
{
    const bool isPinned = own.IsVictim() && HurtBy(opponent).empty() &&
                          (IsHolding(opponent) || IsUnder(own.figure, opponent.figure, 0.0f));
    if (!isPinned) return 0.0f;
    // metres above the mat: chests of lying fighters and of others; hands that lie and hands that are raised on purpose
    constexpr float lying = 0.25f, lifted = 0.35f, low = 0.42f, high = 0.55f;
    const float onBack = glm::smoothstep(0.5f, 0.8f, m_chest->Forward().y) *
                         (1.0f - glm::smoothstep(lying, lifted, m_chest->Position().y - floorHeight));
    const float raised = glm::smoothstep(low, high, arm.limb.end->Position().y - floorHeight);
    // a hand that presses on the upper arm doesn't keep the arm off the mat
    Limb below = arm.limb;
    below.upper = below.lower;
    const float busy = std::max(FirmnessOf(arm.limb.end->Name(), own), FirmnessOn(below, own, opponent));
    return onBack * (1.0f - raised) * (1.0f - busy);
}

void PinnedArms::Arm::Lay(float floorHeight) const
{
    constexpr float length = 0.15f, fingers = 0.03f; // metres: of a hand, and from the middle of its tip to the mat
    const HandAxes axes(*limb.end);
    const auto sink = [&](SceneObject& joint, Vec3 tip, float thickness) {
        PointTo(joint, tip, glm::mix(tip, Sunk(joint.Position(), tip, floorHeight + thickness), lying));
    };
    sink(*limb.upper, limb.lower->Position(), elbow);
    sink(*limb.lower, limb.end->Position(), wrist);
    sink(*limb.end, limb.end->ToWorld(axes.along * length), fingers);
    // turns the palm or the back of the hand to the mat, whichever is nearer
    const Quat facing = limb.end->Rotation();
    const Vec3 palm = facing * axes.palm, along = facing * axes.along, up(0.0f, palm.y < 0.0f ? -1.0f : 1.0f, 0.0f);
    const float angle = std::atan2(glm::dot(glm::cross(palm, up), along), glm::dot(palm, up));
    TurnAbout(*limb.end, along, angle * lying);
}
