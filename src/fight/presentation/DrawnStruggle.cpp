#include "fight/presentation/DrawnStruggle.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/Holds.h"

#include <algorithm>
#include <iterator>

namespace {

/// Seconds since the victim has left the mat; negative before that. A long time before if the victim isn't lifted.
float SinceLift(const PlayedClip& victim)
{
    constexpr float never = -1000.0f;
    // The feet leave the mat while the hips begin to follow the attacker's size.
    const std::vector<Vec2>& sizes = victim.clip.ownSize;
    const auto carried = std::ranges::find_if(sizes, [](Vec2 size) { return size.y < 1.0f; });
    if (carried == sizes.begin() || carried == sizes.end()) return never;
    return victim.place * victim.clip.Length() - (std::prev(carried)->x + carried->x) / 2.0f;
}

}

void DrawnStruggle::BelongTo(SceneObject& figure)
{
    if (m_body.figure == &figure) return;
    *this = {};
    m_body = BodyJoints(figure);
}

void DrawnStruggle::Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds)
{
    if (!m_body) return;
    const bool isThrown = own.IsVictim();
    const float lifted = SinceLift(isThrown ? own : opponent);
    // seconds before and after the lift in which the knees bend, and in which they are straight again
    constexpr float begins = 0.3f, isDown = 0.12f, rises = 0.06f, isOver = 0.1f;
    const float depth = glm::smoothstep(-begins, -isDown, lifted) * (1.0f - glm::smoothstep(-rises, isOver, lifted));
    const bool isLying = isThrown && !own.HasHipsUp();
    if (depth > 0.0f && !isLying) Dip(depth);
    // givesUp, hangs: seconds after the lift; from the latter on, the feet reach for the mat again
    constexpr float secondsToSeize = 0.12f, givesUp = 0.4f, hangs = 0.15f;
    const float step = seconds / secondsToSeize;
    const bool isUpright = isThrown && IsUpright(own.hipHeight);
    m_drawnUp = Towards(m_drawnUp, isUpright && lifted > -rises && lifted < hangs ? 1.0f : 0.0f, step);
    if (m_drawnUp > 0.0f) DrawUpLegs(own, opponent);
    Resist(own, opponent, isUpright && lifted < givesUp && IsHolding(opponent), step);
}

/// Whether the fighter stands, or is held upright.
bool DrawnStruggle::IsUpright(float hipHeight) const
{
    constexpr float leastUp = 0.1f, lowest = 0.5f; // lowest: height of the hips as a part of their usual height
    return m_body.chest->Up().y > leastUp &&
           m_body.hips->Position().y - m_body.figure->Position().y > lowest * hipHeight;
}

/// Bends the knees, while hands and feet stay where they are.
void DrawnStruggle::Dip(float depth) const
{
    constexpr float deepest = 0.14f; // metres
    const std::array hands{m_body.arms[0].end->Position(), m_body.arms[1].end->Position()};
    LeanBy(*m_body.figure, Vec3(0.0f, -deepest * depth, 0.0f));
    for (size_t i = 0; i < hands.size(); ++i) m_body.arms[i].Reach(hands[i]);
}

/// Bends the knees of a fighter who is lifted, one more than the other, unless the lifter holds the legs.
void DrawnStruggle::DrawUpLegs(const PlayedClip& own, const PlayedClip& lifter) const
{
    constexpr std::array high{0.3f, 0.16f}; // parts of the leg's length
    constexpr float back = 0.1f;            // metres
    for (size_t i = 0; i < m_body.legs.size(); ++i) {
        const Vec3 foot = m_body.legs[i].end->Position();
        const Vec3 up = (m_body.legs[i].upper->Position() - foot) * high[i];
        const float share = m_drawnUp * (1.0f - FirmnessOn(m_body.legs[i], own, lifter));
        m_body.legs[i].Reach(foot + (up - m_body.figure->Forward() * back) * share);
    }
}

/// Brings the free hands to the arm that leads the fighter by the neck, and to the attacker's shoulders. `step` is how
/// much firmer or looser a hand can hold than in the last frame.
void DrawnStruggle::Resist(const PlayedClip& own, const PlayedClip& attacker, bool isSeized, float step)
{
    const Vec3 ahead = glm::cross(m_body.chest->Right(), Vec3(0.0f, 1.0f, 0.0f));
    for (size_t i = 0; i < m_body.arms.size(); ++i) {
        if (!isSeized && m_holding[i] <= 0.0f) continue;
        const Limb& arm = m_body.arms[i];
        const Limb facing(attacker.figure, i == 0 ? "HandR" : "HandL");
        if (!arm || !facing) continue;
        const Vec3 root = arm.upper->Position(), shoulder = facing.upper->Position();
        constexpr float behind = 0.2f; // metres; hands don't reach for an attacker who is farther behind the back
        const float inFront = glm::smoothstep(-behind, 0.0f, glm::dot(shoulder - root, ahead));
        const float leading = attacker.lead.hand == facing.end->Name() ? attacker.lead.firmness : 0.0f;
        Vec3 held = glm::mix(glm::mix(shoulder, facing.lower->Position(), 0.15f),
                             glm::mix(facing.lower->Position(), facing.end->Position(), 0.6f), leading);
        // metres: from the bone that is held to the wrist, and how far hands rise above the shoulder
        constexpr float palm = 0.09f, highest = 0.1f;
        held.y = std::min(held.y, root.y + highest);
        const Vec3 wrist = held + Towards(Vec3(0.0f), root - held, palm);
        // parts of the arm's length: from where on hands give up reaching for the attacker
        constexpr float stretched = 1.0f, outOfReach = 1.2f;
        const float far = glm::distance(root, wrist) / arm.Length();
        const float free =
            (1.0f - FirmnessOf(arm.end->Name(), own)) * (1.0f - glm::smoothstep(stretched, outOfReach, far));
        m_holding[i] = Towards(m_holding[i], isSeized ? inFront * arm.IsInFront(wrist) * free : 0.0f, step);
        if (m_holding[i] <= 0.0f) continue;
        arm.Reach(arm.RoundShoulder(glm::mix(arm.end->Position(), wrist, m_holding[i]), wrist));
    }
}
