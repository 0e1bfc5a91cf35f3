#include "fight/presentation/DrawnSlump.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"

#include <algorithm>
#include <cmath>
#include <limits>

void DrawnSlump::Begin()
{
    m_hips = m_head = std::numeric_limits<float>::max();
    m_due = m_bend = m_bending = 0.0f;
}

void DrawnSlump::TakeBlow()
{
    constexpr float deeper = 0.05f; // metres
    if (m_share > 0.0f) m_due = deeper;
}

/// Whether the fighter stands, stoops or kneels, with a foot on the mat: neither lying nor on a ladder.
static bool IsOnMat(const PlayedClip& own, float hips)
{
    constexpr float lying = 0.4f; // part of the height that the hips have at rest
    return hips > lying * own.hipHeight && !Footing(own.figure).legs.empty();
}

void DrawnSlump::Draw(const PlayedClip& own, bool isWornDown, float seconds)
{
    if (m_body.figure != &own.figure) {
        *this = {};
        m_body = BodyJoints(own.figure);
    }
    if (!m_body) return;
    const auto heightOf = [&](const SceneObject& joint) { return joint.Position().y - own.figure.Position().y; };
    const float hips = heightOf(*m_body.hips), head = heightOf(*m_body.head);
    isWornDown = isWornDown && IsOnMat(own, hips);
    constexpr float secondsToCome = 0.1f, secondsToLeave = 0.35f;
    if (isWornDown && m_share <= 0.0f) Begin();
    m_share =
        isWornDown ? Towards(m_share, 1.0f, seconds / secondsToCome) : Towards(m_share, 0.0f, seconds / secondsToLeave);
    if (m_share <= 0.0f) return;
    if (isWornDown) Sink(own, hips, head, seconds);
    KeepHipsDown(hips - m_hips);
    constexpr float lag = 0.06f; // seconds
    if (isWornDown) m_bend = SmoothDamp(m_bend, BendFor(head), m_bending, lag, seconds);
    Bend();
}

void DrawnSlump::KeepBalance(float seconds)
{
    // metres from the ankles to the weight, which is half way up the trunk, at least; by which the body is moved at
    // most, and by which it isn't worth it; seconds in which it comes
    constexpr float onHeels = 0.04f, farthest = 0.35f, least = 0.002f, lag = 0.05f;
    if (!m_body) return;
    const Footing footing(*m_body.figure);
    float behind = 0.0f;
    if (footing.legs.size() == m_body.legs.size() && m_share > 0.0f) {
        const Vec3 weight = glm::mix(m_body.hips->Position(), m_body.neck->Position(), 0.5f),
                   feet = glm::mix(footing.legs[0].place, footing.legs[1].place, 0.5f);
        behind = std::clamp(glm::dot(feet - weight, m_body.figure->Forward()) + onHeels, 0.0f, farthest);
    }
    m_over = SmoothDamp(m_over, behind * glm::smoothstep(0.0f, 1.0f, m_share), m_coming, lag, seconds);
    if (m_over > least) LeanBy(*m_body.figure, m_body.figure->Forward() * m_over);
}

/// Lets hips and head come no higher than they are now. After a blow, they must come lower.
void DrawnSlump::Sink(const PlayedClip& own, float hips, float head, float seconds)
{
    // The body isn't kept lower than this, or the opponent's blows and hands couldn't get there. Both are parts of the
    // height that the hips have at rest.
    constexpr float lowestHips = 0.64f, lowestHead = 0.95f;
    constexpr float speed = 0.4f; // metres a second in which a blow drives the body lower
    const float driven = std::min(m_due, speed * seconds);
    m_due -= driven;
    m_hips = std::max(std::min(m_hips, hips) - driven, lowestHips * own.hipHeight);
    // not if a blow has thrown the body back
    if (Lean() > 0.0f) m_head = std::max(std::min(m_head, head) - driven, lowestHead * own.hipHeight);
}

/// How far the trunk leans forwards, in radians; negative if it leans back.
float DrawnSlump::Lean() const
{
    // the hips' own direction, since a fighter can be whirled round
    const Vec3 trunk = m_body.head->Position() - m_body.hips->Position(),
               ahead = glm::cross(m_body.hips->Right(), Vec3(0.0f, 1.0f, 0.0f));
    return std::atan2(glm::dot(trunk, ahead), trunk.y);
}

void DrawnSlump::KeepHipsDown(float above) const
{
    constexpr float farthest = 0.3f; // metres
    if (above <= 0.0f) return;
    LeanBy(*m_body.figure, Vec3(0.0f, -std::min(above, farthest) * glm::smoothstep(0.0f, 1.0f, m_share), 0.0f));
}

/// How far the body must bend at the hips, in radians, until the head is as high as in the clip (`height`), or as low
/// as it must stay.
float DrawnSlump::BendFor(float height) const
{
    const float length = glm::distance(m_body.head->Position(), m_body.hips->Position());
    const float hips = m_body.hips->Position().y - m_body.figure->Position().y;
    const auto leanFor = [&](float head) { return std::acos(std::clamp((head - hips) / length, -1.0f, 1.0f)); };
    const float now = Lean(), least = leanFor(m_head);
    constexpr float bent = 0.3f; // radians; a body that hasn't been bent so far may lean back after a blow
    const float missing =
        now < 0.0f ? (least - now) * glm::smoothstep(0.0f, bent, least) : leanFor(std::min(height, m_head)) - now;
    // more would hide the face, and bring the neck away from the opponent's hand
    constexpr float forwards = 0.35f, back = 0.6f; // radians
    return std::clamp(missing, -back, forwards);
}

/// Bends the body at the hips, while the face still looks ahead.
void DrawnSlump::Bend() const
{
    constexpr float looking = 0.6f; // the part of the bend by which the neck turns back
    const float bend = m_bend * glm::smoothstep(0.0f, 1.0f, m_share);
    const Vec3 across = m_body.hips->Right();
    const Footing footing(*m_body.figure);
    TurnAbout(*m_body.hips, across, bend);
    TurnAbout(*m_body.neck, across, -looking * bend);
    footing.Stand();
}
