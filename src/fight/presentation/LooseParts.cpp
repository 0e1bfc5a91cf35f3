#include "fight/presentation/LooseParts.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <glm/gtx/quaternion.hpp>

#include <algorithm>
#include <cmath>

const std::vector<LooseParts::Kind>& LooseParts::Kinds()
{
    static const std::vector<Kind> kinds{
        {.joint = "Hair", .swings = 2.6f, .damping = 0.22f, .farthest = 24.0f, .side = 0.0f},
        {.joint = "HatTip", .swings = 2.8f, .damping = 0.2f, .farthest = 22.0f, .side = 0.0f},
        {.joint = "Beard", .swings = 2.2f, .damping = 0.25f, .farthest = 30.0f, .side = 0.0f},
        {.joint = "Braid", .swings = 1.0f, .damping = 0.3f, .farthest = 50.0f, .side = -1.0f, .isLong = true},
        {.joint = "Belly", .swings = 3.6f, .damping = 0.16f, .farthest = 13.0f, .side = 0.0f},
        {.joint = "KiltFrontL", .swings = 1.4f, .damping = 0.35f, .farthest = 45.0f, .side = 1.0f},
        {.joint = "KiltFrontR", .swings = 1.4f, .damping = 0.35f, .farthest = 45.0f, .side = 1.0f},
        {.joint = "KiltBackL", .swings = 1.4f, .damping = 0.35f, .farthest = 45.0f, .side = -1.0f},
        {.joint = "KiltBackR", .swings = 1.4f, .damping = 0.35f, .farthest = 45.0f, .side = -1.0f}};
    return kinds;
}

void LooseParts::Describe(Fields& f) { SKIPPED(f, m_parts, m_poses, m_picture); }

void LooseParts::OnCreated()
{
    SceneObject* hips = Object().FindDeep("Hips");
    for (const Kind& kind : Kinds())
        if (SceneObject* joint = Object().FindDeep(kind.joint); joint && joint->ChildCount() > 0)
            m_parts.push_back({.kind = &kind, .joint = *joint, .hips = hips, .rest = joint->Child(0).LocalPosition()});
}

void LooseParts::OnActivated()
{
    if (m_parts.empty()) return;
    m_picture = ForPicture(PictureStage::LOOSE_PARTS, [this] { Draw(); }, [this] { m_poses.PutBack(); });
}

void LooseParts::OnDeactivated()
{
    m_poses.PutBack();
    m_picture = {};
    for (Part& part : m_parts) part.isMoving = false;
}

void LooseParts::Draw()
{
    for (Part& part : m_parts) {
        if (!part.joint) continue;
        m_poses.Remember(*part.joint);
        part.Swing(Time::Delta());
    }
    m_poses.Settle();
}

void LooseParts::Part::Swing(float seconds)
{
    // metres; a part that moves farther in one frame belongs to a figure that was put elsewhere
    constexpr float leap = 0.5f;
    constexpr float gravity = 9.81f;
    const Vec3 fixed = joint->Position(), still = joint->ToWorld(rest);
    if (!std::exchange(isMoving, true) || glm::distance(end, still) > leap) {
        end = still;
        speed = Vec3(0.0f);
    }
    // The part's shape already shows how it hangs on a standing figure. So gravity only moves it if the figure bends,
    // by the difference between both directions.
    const Vec3 up(0.0f, 1.0f, 0.0f), weight = gravity * (joint->Rotation() * up - up);
    const float pace = kind->swings * 2.0f * Pi;
    end = SwingTo(end, still + weight / (pace * pace), speed, kind->swings, kind->damping, seconds);
    // the end goes round the place where the part hangs, not past it, or it would suddenly be on the other side
    const float length = glm::distance(still, fixed), now = glm::distance(end, fixed);
    if (now < length && now > 0.0f) end = fixed + (end - fixed) * (length / now);
    Vec3 way = glm::inverse(joint->Rotation()) * (end - fixed);
    constexpr float back = 0.15f; // metres from the hips to what lies on the back
    const float body = kind->isLong && hips ? std::max(joint->ToLocal(hips->Position()).z - back, rest.z) : rest.z;
    if (kind->side != 0.0f) way.z = kind->side * std::max(kind->side * way.z, kind->side * body);
    const Vec3 from = glm::normalize(rest);
    const Quat whole = glm::rotation(from, glm::normalize(way));
    const float angle = glm::angle(whole), farthest = Radians(kind->farthest);
    // Nears the limit softly, so that nothing stops with a jerk.
    const float share = angle > 1e-4f ? farthest * std::tanh(angle / farthest) / angle : 1.0f;
    joint->SetLocalRotation(joint->LocalRotation() * glm::slerp(Quat(1.0f, 0.0f, 0.0f, 0.0f), whole, share));
}
