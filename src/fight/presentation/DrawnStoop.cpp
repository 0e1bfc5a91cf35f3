#include "fight/presentation/DrawnStoop.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"

#include <algorithm>
#include <cmath>

namespace {

/// Whether a hand of the attacker closes on the opponent soon, and none has done so yet.
bool IsAboutToSeize(const PlayedClip& attacker)
{
    if (!attacker.IsAttacker()) return false;
    constexpr float soon = 0.5f; // seconds
    const float now = attacker.place * attacker.clip.Length();
    float first = attacker.clip.Length();
    for (const ClipTouches::Grip& grip : attacker.clip.touches->grips)
        if (!grip.partnerSpot.empty()) first = std::min(first, grip.begin);
    return now < first && first < now + soon;
}

/// Whether a blow of the attacker lands now, or has just landed.
bool IsHitting(const PlayedClip& attacker)
{
    constexpr float before = 0.2f, after = 0.3f; // seconds
    const float now = attacker.place * attacker.clip.Length();
    return std::ranges::any_of(
        attacker.clip.blows, [&](const ClipBlow& blow) { return blow.time - before < now && now < blow.time + after; });
}

/// Radians by which the joint leans forwards.
float ForwardLean(const SceneObject& joint, Vec3 ahead)
{
    const Vec3 up = joint.Up();
    return std::clamp(std::atan2(glm::dot(up, ahead), up.y), 0.0f, Pi / 2.0f);
}

}

void DrawnStoop::BelongTo(SceneObject& figure)
{
    if (m_body.figure == &figure) return;
    *this = {};
    m_body = BodyJoints(figure);
}

void DrawnStoop::Slow::Shrink(float to, std::optional<float> lag, float seconds)
{
    const float before = clip + more;
    const float size = SmoothDamp(before, lag ? std::min(to, before) : before, speed, lag.value_or(0.05f), seconds);
    more = std::max(size - to, 0.0f);
    if (more <= 0.0f) speed = 0.0f;
    clip = to;
}

void DrawnStoop::Slow::End(float to, float lag, float seconds)
{
    more *= std::exp(-seconds / lag);
    speed = 0.0f;
    clip = to;
}

void DrawnStoop::Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds)
{
    if (!m_body) return;
    const Vec3 ahead = m_body.figure->Forward(), across = m_body.figure->Right();
    const float trunk = ForwardLean(*m_body.chest, ahead), head = ForwardLean(*m_body.head, ahead),
                depth = own.hipHeight - m_body.hips->Position().y + m_body.figure->Position().y;
    const bool isOnFeet = own.HasHipsUp() && m_body.hips->Up().y > 0.0f; // and not on the head
    if (own.IsVictim() && isOnFeet && own.CarriedShare() <= 0.0f && !IsHitting(opponent)) {
        constexpr float pulled = 0.13f, last = 0.17f; // seconds by which the trunk and the head straighten later
        const bool isKept = IsAboutToSeize(opponent);
        const auto lag = [&](float late) { return isKept ? std::nullopt : std::optional(late); };
        m_trunk.Shrink(trunk, lag(pulled), seconds);
        m_depth.Shrink(depth, lag(pulled), seconds);
        m_head.Shrink(head, lag(last), seconds);
    } else {
        constexpr float struck = 0.04f, lifted = 0.1f;
        const float lag = IsHitting(opponent) ? struck : lifted;
        m_trunk.End(trunk, lag, seconds);
        m_depth.End(depth, lag, seconds);
        m_head.End(head, lag, seconds);
    }
    constexpr float least = 0.01f;
    if (std::max({m_trunk.more, m_depth.more, m_head.more}) < least) return;
    constexpr float back = 0.15f; // metres that the hips go back, so that the fighter doesn't fall over
    LeanBy(*m_body.figure, -ahead * (back * std::sin(m_trunk.more)) - Vec3(0.0f, m_depth.more, 0.0f));
    const Footing footing(*m_body.figure);
    constexpr float inHips = 0.5f; // part of the bend
    TurnAbout(*m_body.hips, across, inHips * m_trunk.more);
    footing.Stand();
    TurnAbout(*m_body.chest, across, (1.0f - inHips) * m_trunk.more);
    const float hanging = std::max(m_head.more - m_trunk.more, 0.0f);
    for (SceneObject* joint : {m_body.neck.Get(), m_body.head.Get()}) TurnAbout(*joint, across, hanging / 2.0f);
}
