#include "fight/presentation/Recoil.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"

#include <algorithm>
#include <cmath>
#include <utility>

float Recoil::Jolt::ShareAfter(float delay) const
{
    // seconds in which the body gives way to the blow; then how slowly the muscles bring it back, in seconds: unlike a
    // punching ball, a body doesn't swing on beyond its usual place
    constexpr float riseSeconds = 0.07f, returnSeconds = 0.11f;
    // how much the body trembles during the pause, and how fast: in radians a second
    constexpr float trembling = 0.14f, tremor = 105.0f;
    constexpr float pressSeconds = 0.03f; // in which the blow presses the body in
    if (passed < pause)
        return std::min(passed / pressSeconds, 1.0f) * (pressed + trembling * std::cos(passed * tremor));
    const float since = passed - pause - delay, begun = pause > 0.0f ? pressed : 0.0f;
    if (since <= 0.0f) return begun;
    if (since < riseSeconds) return std::lerp(begun, 1.0f, std::sin(since / riseSeconds * Pi / 2.0f));
    const float back = std::max(since - riseSeconds - held, 0.0f) / returnSeconds;
    return std::exp(-back) * (1.0f + back);
}

void Recoil::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_hips = figure.FindDeep("Hips");
    const auto add = [&](const char* name, float looseness, const char* hand = nullptr) {
        if (SceneObject* joint = figure.FindDeep(name))
            m_bones.push_back({*joint, hand ? figure.FindDeep(hand) : nullptr, looseness});
    };
    add("Spine", 0.5f);
    add("Chest", 0.5f);
    add("Neck", 0.7f);
    add("Head", 0.8f);
    add("ArmL", 0.25f, "HandL");
    add("ArmR", 0.25f, "HandR");
}

void Recoil::BeginRecoil(Vec3 place, Vec3 push, float pause, bool isHeld)
{
    if (!m_figure || !m_hips) return;
    constexpr float slowness = 0.09f; // seconds in which the jolt runs through a metre of the body
    constexpr float widest = 0.6f;    // radians that a shoulder turns at most
    constexpr float ofTrunk = 0.22f;  // radians that another joint turns at most
    constexpr float twist = 4.0f;     // how much more easily bodies turn about themselves than they bend
    // factor on how far joints above the blow bend; for joints below it, the factor is 1
    constexpr float inertia = 0.5f;
    const float force = glm::length(push);
    Jolt jolt;
    for (const Bone& bone : m_bones) {
        // Joints below the blow bend with it. The body above the blow stays behind, and so bends towards the striker.
        const Vec3 joint = bone.joint->Position(), gap = place - joint;
        Vec3 axis = glm::cross(bone.hand ? joint - bone.hand->Position() : gap, push) * bone.looseness;
        if (!bone.hand) axis *= gap.y < 0.0f ? Vec3(inertia) : Vec3(1.0f, twist, 1.0f);
        jolt.turns.push_back(
            {.axis = Towards(Vec3(0.0f), axis, bone.hand ? widest : ofTrunk), .delay = glm::length(gap) * slowness});
    }
    // metres that the hips are pushed at most, and metres from the hips beyond which a blow hardly pushes them
    constexpr float farthest = 0.16f, nearby = 0.7f;
    // Height in metres, measured from the hips. A blow that lands lower than this hits a leg and pushes it away.
    constexpr float thigh = -0.15f;
    const Vec3 gap = place - m_hips->Position();
    jolt.shift = push * (farthest * std::max(1.0f - glm::length(gap) / nearby, 0.2f));
    if (gap.y < thigh) {
        constexpr float sweep = 0.16f, sinking = 0.06f; // metres that the leg is pushed, and metres that the hips sink
        jolt.side = glm::dot(gap, m_figure->Right()) > 0.0f ? "R" : "L";
        jolt.sweep = push * sweep;
        jolt.shift = Vec3(0.0f, -sinking * force, 0.0f);
    }
    constexpr float heldSeconds = 0.08f, usuallyPressed = 0.6f;
    jolt.held = heldSeconds * force;
    jolt.pause = pause;
    jolt.pressed = isHeld ? 0.0f : usuallyPressed;
    m_jolts.push_back(std::move(jolt));
}

void Recoil::Bend(float seconds)
{
    constexpr float lastSeconds = 1.15f;
    for (Jolt& jolt : m_jolts) jolt.passed += seconds;
    std::erase_if(m_jolts, [](const Jolt& jolt) { return jolt.passed > lastSeconds; });
    if (m_jolts.empty() || !m_figure || !m_hips) return;
    Footing footing(*m_figure);
    Vec3 shift(0.0f);
    for (const Jolt& jolt : m_jolts) {
        const float share = jolt.ShareAfter(0.0f);
        shift += jolt.shift * share;
        for (Footing::Leg& leg : footing.legs)
            if (leg.side == jolt.side) leg.place += jolt.sweep * std::max(share, 0.0f);
    }
    m_hips->SetPosition(m_hips->Position() + shift);
    footing.Stand();
    for (size_t i = 0; i < m_bones.size(); ++i) {
        Vec3 turn(0.0f);
        for (const Jolt& jolt : m_jolts) turn += jolt.turns[i].axis * jolt.ShareAfter(jolt.turns[i].delay);
        // radians that are too few to be drawn, and those that a joint turns at most after several blows
        constexpr float least = 0.001f, most = 0.6f;
        const float angle = std::min(glm::length(turn), most);
        if (angle > least)
            m_bones[i].joint->SetRotation(glm::angleAxis(angle, glm::normalize(turn)) * m_bones[i].joint->Rotation());
    }
}
