#include "fight/presentation/DrawnFall.h"

#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SkinOutline.h"

#include <algorithm>
#include <cmath>
#include <utility>

void DrawnFall::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_hips = figure.FindDeep("Hips");
    m_chest = figure.FindDeep("Chest");
    const SkinnedMesh* mesh = figure.GetInChildren<SkinnedMesh>();
    if (!mesh || !m_hips || !m_chest) return;
    for (const char* name : {"Hips", "Spine", "Chest", "ShoulderL", "ShoulderR"})
        if (SceneObject* joint = figure.FindDeep(name))
            m_trunk.push_back(
                {*joint, SkinOutline(*joint, *mesh, [&](const SceneObject& bone) { return &bone == joint; })});
}

float DrawnFall::LowestSkin() const
{
    float lowest = m_hips->Position().y;
    for (const Part& part : m_trunk) {
        const Vec3 up = glm::inverse(part.joint->Rotation()) * Vec3(0.0f, 1.0f, 0.0f);
        const float height = part.joint->Position().y;
        for (const Vec3& point : part.outline) lowest = std::min(lowest, height + glm::dot(point, up));
    }
    return lowest;
}

void DrawnFall::Bend(const PlayedClip& own, float carried, float seconds)
{
    m_hasLanded = false;
    if (m_trunk.empty() || seconds <= 0.0f) return;
    const float lowest = LowestSkin(), toMat = WayToMat(own, lowest) * (1.0f - carried);
    if (toMat != 0.0f) LeanBy(*m_figure, Vec3(0.0f, toMat, 0.0f));
    const float height = m_hips->Position().y, sunk = std::exchange(m_height, height) - height;
    const bool isNew = std::exchange(m_clip, &own.clip) != &own.clip; // the clip may begin in another place
    const float before = std::exchange(m_clipPlace, own.place);
    // the fall stands still and is slow together with the clip
    if (!isNew && own.place < 1.0f) seconds = std::max(own.place - before, 0.0f) * own.clip.Length();
    constexpr float newest = 0.5f;
    if (isNew)
        m_sinking = 0.0f;
    else if (seconds > 0.0f)
        m_sinking = std::lerp(m_sinking, sunk / seconds, newest);
    constexpr float lying = 0.02f; // metres above the mat up to which the trunk lies on it
    const bool wasUp = std::exchange(m_isUp, lowest + toMat > lying);
    m_hasLanded = wasUp && !m_isUp && m_sinking > slowest;
    Bounce(own.heft, seconds);
    if (m_bounce > 0.0f) m_hips->SetPosition(m_hips->Position() + Vec3(0.0f, m_bounce, 0.0f));
}

bool DrawnFall::IsFalling() const
{
    constexpr float steepest = 0.6f; // how steep the trunk of a falling body is, from 0 to 1; others only duck
    return m_isUp && m_sinking > slowest && m_chest->Up().y < steepest;
}

void DrawnFall::Bounce(float heft, float seconds)
{
    constexpr float light = 0.75f, heavy = 0.05f; // the part of their speed with which bodies rise again from the mat
    constexpr float fastest = 2.6f;               // metres a second; harder falls don't bounce higher than this one
    if (m_hasLanded) m_rising = std::min(m_sinking, fastest) * std::lerp(light, heavy, heft);
    constexpr float gravity = 9.81f, second = 0.35f, least = 0.3f;
    m_rising -= gravity * seconds;
    m_bounce += m_rising * seconds;
    if (m_bounce > 0.0f) return;
    m_bounce = 0.0f;
    m_rising = m_rising < -least ? -m_rising * second : 0.0f;
}

float DrawnFall::WayToMat(const PlayedClip& own, float lowest) const
{
    if (lowest < 0.0f) return -lowest;
    // An attacker may lie on the opponent instead of the mat.
    if (own.IsAttacker()) return 0.0f;
    // metres from which on the skin is drawn down to the mat, and from which on it touches the mat
    constexpr float highest = 0.35f, near = 0.08f;
    // how steep the trunk is, from 0 to 1, if it sits instead of lying, and if it lies
    constexpr float sitting = 0.6f, lying = 0.4f;
    const float lies = 1.0f - glm::smoothstep(lying, sitting, std::abs(m_chest->Up().y));
    return -lowest * lies * (1.0f - glm::smoothstep(near, highest, lowest));
}
